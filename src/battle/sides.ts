/** The two sides of a battle: who goes on the field, in what formation, and who waits in reserve. */
import type { DeviceClass } from '../client/device';
import type { BattleField } from './field';
import { battleClass } from './hulls';
import type { BattleClass, BattleSide, FormationSlot, Snapshot } from './records';

/** As many ships a side as the device draws without faltering. */
const SHOWN_LIMIT: Readonly<Record<DeviceClass, number>> = { pc: 18, tablet: 14, phone: 10 };
const ROW = 7;
/** Ships that follow a tape fill more of the field than those of a formation. */
const TAPE_SCALE = 1.35;
const EDGE = 22;
const DEPTH_OF_CLASS: Readonly<Record<BattleClass, number>> = { лёгкий: 0.28, средний: 0.14, тяжёлый: 0.22 };

export interface SideOptions {
  readonly field: BattleField;
  readonly device: DeviceClass;
  readonly byTape: boolean;
}

export function makeSide(
  ships: readonly Snapshot[],
  side: BattleSide['side'],
  raceId: string | null | undefined,
  { field, device, byTape }: SideOptions,
): BattleSide {
  const civil = ships.filter(({ colonizer }) => colonizer);
  const candidates = civil.length < ships.length ? ships.filter(({ colonizer }) => !colonizer) : [...ships];
  candidates.sort((a, b) => (b.hullId ?? 0) - (a.hullId ?? 0));
  const shown = Math.min(SHOWN_LIMIT[device], candidates.length);
  const queue = candidates.slice(0, shown);
  const scale = sideScale(shown, field) * (byTape ? TAPE_SCALE : 1);
  return {
    side,
    slots: buildSlots(side, scale, queue.map(battleClass), field),
    scale,
    reserve: candidates.slice(shown),
    queue,
    civil,
    losses: 0,
    total: ships.length,
    raceId: raceId ?? null,
    pirate: false,
    рой: false,
    обороняется: false,
  };
}

function sideScale(shown: number, { FW, FH, АРЕНА }: BattleField): number {
  const rows = Math.min(shown, ROW);
  const byHeight = (FH * 0.95) / ((rows + 1) * 56);
  const roomy = FW < 520 ? 1.25 : Math.max(1, Math.min(2.4, АРЕНА / 600, byHeight));
  const crowd = shown > 8 ? 0.78 : shown > 5 ? 0.92 : 1;
  return crowd * roomy;
}

/** Light ships stand furthest forward and medium ones furthest back; the middle of a row juts out. */
function buildSlots(
  side: BattleSide['side'],
  scale: number,
  classes: readonly BattleClass[],
  { FW, FH, АРЕНА, АРЕНА_ЛЕВО, АРЕНА_ПРАВО }: BattleField,
): FormationSlot[] {
  const left = АРЕНА_ЛЕВО + EDGE;
  const right = АРЕНА_ПРАВО - EDGE;
  return classes.map((shipClass, i) => {
    const row = Math.floor(i / ROW);
    const inRow = Math.min(ROW, classes.length - row * ROW);
    const place = ((i % ROW) + 1) / (inRow + 1);
    const bow = Math.sin(place * Math.PI) * 24 * scale;
    const depth = АРЕНА * DEPTH_OF_CLASS[shipClass] * (FW < 600 ? 0.72 : 1);
    const forward = depth - row * 40 * scale + bow;
    const x = side === 'left' ? left + forward : right - forward;
    return { x: Math.max(left, Math.min(right, x)), y: FH * place, unit: null };
  });
}
