/** The computer players' own view of their yearly income. The colonies' real income differs; decisions rest on this. */

import { ТОРГ_БАЗА } from '../content';
import {
  buildingEff,
  moraleEfficiency,
  долиАдминистрации,
  множительВыручки,
  множительДохода,
} from '../economy';
import { playerColonies } from '../state';
import type { Colony, Player } from '../state/party-records';

const TAX_PER_PERSON = 2.5;

export function estimateColonyMoney(colony: Colony): number {
  const tax = colony.pop * (colony.tax / 100) * TAX_PER_PERSON * множительДохода(colony);
  const rate = ТОРГ_БАЗА + buildingEff(colony, 'tradeMult');
  const sales = (colony.lastInd ?? 0) * rate * множительВыручки(colony);
  return (tax + sales) * moraleEfficiency(colony.morale);
}

/** Income of all colonies before administration. */
export function grossEstimate(player: Player): number {
  return playerColonies(player.id).reduce((sum, { colony }) => sum + estimateColonyMoney(colony!), 0);
}

export function чистыйДоходДержавы(player: Player): number {
  return grossEstimate(player) * (1 - долиАдминистрации(player));
}
