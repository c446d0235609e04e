/** Gives the battle screen its 3D view, and the map the picture of the corner battle. */
import { neighbours } from '../../client/rooms';
import type { BattleViewRoom } from '../../client/rooms/battle-room';
import { type BattleView, battleView } from '../view-api';
import {
  _б3КадрВУглу,
  landingPlace,
  pointOnScreen,
  бой3DвПолныйЭкран,
  бой3Dзакончить,
  бой3Dначать,
} from './battle-view';

export function wireBattleView(): void {
  Object.assign(battleView, {
    бой3Dначать,
    бой3DвПолныйЭкран,
    бой3Dзакончить,
    landingPlace,
    pointOnScreen,
  } satisfies BattleView);
  Object.assign(neighbours, { _б3КадрВУглу } satisfies BattleViewRoom);
}
