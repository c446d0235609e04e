/**
 * How a room calls one that is built after it, or that may be missing: each room puts its functions in when the
 * client starts, and callers ask with `?.`. An absent code file then means that its part of the game does nothing.
 */
import { t } from '../../lang';

import type { AccountRoom } from './account-room';
import type { BattleRoom, BattleViewRoom } from './battle-room';

import type { DiagnosticsRoom } from './diagnostics-room';
import type { HudRoom } from './hud-room';
import type { MapRoom } from './map-room';
import type { NetRoom } from './net-room';
import type { PanelRoom } from './panel-room';
import type { ShellRoom } from './shell-room';
import type { SoundRoom } from './sound-room';
import type { ViewerRoom } from './viewer-room';

export type Neighbours = Partial<
  MapRoom &
    HudRoom &
    PanelRoom &
    BattleRoom &
    BattleViewRoom &
    ViewerRoom &
    NetRoom &
    AccountRoom &
    SoundRoom &
    ShellRoom &
    DiagnosticsRoom
>;

export const neighbours: Neighbours = {};

/** For a control that leads into another room: where that room is missing, the player is told. */
export function openRoom(open: (() => void) | undefined): void {
  if (open) open();
  else neighbours.showToast?.(t('toast.partMissing'));
}
