/** How often the map is worth a new picture: a phone's battery pays for each, whether anything has moved or not. */
import { UI } from '../client/interface-state';
import { byId } from '../client/page-elements';
import { isGameVeiled } from '../client/windows';
import { летСоСнимка } from '../client/year-time';
import { isDecorChosen } from './decor-level';
import { _к3 } from './gpu/map-gpu-state';
import { wasAskedLately } from './render-map';

/** Every frame of the screen. */
const ALL = Number.POSITIVE_INFINITY;
/** Enough for what turns and circles round the stars, up to a zoom at which it would move by jerks. */
const SLOW = { pace: 20, upTo: 1.25 };
const MIDDLE = { pace: 30, upTo: 2.5 };

let seenYears = 0;

/** Pictures a second. None where the map lies still under a veil. Asked on every frame of the screen. */
export function mapPace(): number {
  const years = летСоСнимка();
  const isUnderWay = _к3.isFleetFlying && years !== seenYears;
  seenYears = years;
  if (!isDecorChosen() || wasAskedLately() || byId('battle-screen')) return ALL;
  if (isGameVeiled()) return isUnderWay ? SLOW.pace : 0;
  return isUnderWay ? ALL : standingPace(UI.camera.scale);
}

function standingPace(zoom: number): number {
  if (zoom <= SLOW.upTo) return SLOW.pace;
  return zoom <= MIDDLE.upTo ? MIDDLE.pace : ALL;
}
