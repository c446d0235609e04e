/** Stars stand above and below the galaxy plane, in the picture alone: every distance of the game is flat. */
import type { Star } from '../../rules/state';
import { _к3 } from './map-gpu-state';
import type { KeptHeight } from './map-records';

/** About a third of the room between neighbouring stars. */
const _К3_РАЗМАХ_ВЫСОТЫ = 60;

const HASH_START = 2_166_136_261;
const HASH_FACTOR = 16_777_619;
const STEPS = 10_007;

const ON_PLANE: KeptHeight = { name: '', height: 0 };

/** The same on every screen. Ids recur in every party, so a kept height counts only for its name. */
export function _к3Высота(star: Pick<Star, 'id' | 'name'> | null | undefined): number {
  return heightOf(star).height;
}

function heightOf(star: Pick<Star, 'id' | 'name'> | null | undefined): KeptHeight {
  if (star?.id == null) return ON_PLANE;
  const name = star.name ?? '';
  const known = _к3.высоты.get(star.id);
  if (known?.name === name) return known;
  let hash = HASH_START;
  const text = `${star.id}|${name}`;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), HASH_FACTOR);
  const height = (((hash >>> 0) % STEPS) / STEPS) * 2 * _К3_РАЗМАХ_ВЫСОТЫ - _К3_РАЗМАХ_ВЫСОТЫ;
  const kept = { name, height };
  _к3.высоты.set(star.id, kept);
  return kept;
}
