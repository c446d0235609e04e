/** A ship that leaves the field leaves two halves, which drift apart and fade. */
import type { ModelHandle } from '../../render3d';
import { between } from '../chance';
import type { BattleUnit } from '../records';
import type { WreckHalf } from './view-records';
import type { BattleViewState } from './view-state';

export const WRECK_DRIFTS = 8200;

/** Forgets the ships that the frame has not seen. */
export function leaveWrecks({ следим, living, остовы, frame, now }: BattleViewState): void {
  if (следим.size > living.length) {
    for (const { unit, модель, h, seen } of следим.values()) {
      if (seen === frame) continue;
      следим.delete(unit);
      if (модель) breakApart(остовы, unit, модель, h, now);
    }
  }
  for (let i = остовы.length - 1; i >= 0; i--) {
    if (now - остовы[i].т0 > WRECK_DRIFTS) остовы.splice(i, 1);
  }
}

/** The bow is thrown ahead and the stern back, give or take. */
function breakApart(wrecks: WreckHalf[], unit: BattleUnit, модель: ModelHandle, h: number, т0: number): void {
  const { cx: x, cy: y, курс, крен, size } = unit;
  const way = (курс * Math.PI) / 180 + between(-0.7, 0.7);
  const far = between(40, 110);
  const dx = Math.cos(way) * far;
  const dy = Math.sin(way) * far;
  const common = { модель, x, y, h, size, т0, курс, крен };
  wrecks.push(
    { ...common, dx, dy, вр: between(-200, 200), isBow: true },
    { ...common, dx: -0.7 * dx, dy: -0.7 * dy, вр: between(-150, 150), isBow: false },
  );
}
