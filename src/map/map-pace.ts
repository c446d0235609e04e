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
/** Up to a zoom nothing goes farther than about a pixel between two pictures. */
const STANDING = [
  { upTo: 1.25, pace: 20 },
  { upTo: 2.5, pace: 30 },
] as const;

let seenYears = 0;

/** Pictures a second. None where the map lies still under a veil. Asked on every frame of the screen. */
export function mapPace(): number {
  const years = летСоСнимка();
  const isUnderWay = _к3.isFleetFlying && years !== seenYears;
  seenYears = years;
  if (!isDecorChosen() || wasAskedLately() || byId('battle-screen')) return ALL;
  const standing = STANDING.find(({ upTo }) => UI.camera.scale <= upTo)?.pace ?? ALL;
  if (isGameVeiled()) return isUnderWay ? Math.min(standing, STANDING[0].pace) : 0;
  return isUnderWay ? ALL : standing;
}
