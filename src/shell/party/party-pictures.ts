/** The pictures that a party shows: those behind its map, and the stars in its lists. */
import { fetchAnew } from '../../client/fetched-files';
import { путьКартинки } from '../../client/picture-path';
import { neighbours } from '../../client/rooms';
import { starSurfaces } from '../../rules/state';

/** The map can't be shown without these. */
const GAME_ASSETS = ['space-bg.jpg', 'bg/bg1.png', 'bg/bg2.png'] as const;
const LISTED_STARS = ['o', 'b', 'a', 'f', 'g', 'k', 'm'].map((star) => `stars/star-${star}.png`);

let gameAssetsReady = false;

/** Also when a surface picture failed: the road then tries once more to have it. */
export function texturesMissing(): boolean {
  return !gameAssetsReady || surfacePictures().some((picture) => !picture.complete || !picture.naturalWidth);
}

/** Ends when every picture has arrived or failed, so that a missing one can't hang the loading. */
export async function ensureStarTextures(onProgress: (done: number, total: number) => void): Promise<void> {
  // All at once: the platform fetches them side by side, and waiting in portions took three times as long.
  const requested = GAME_ASSETS.map(request);
  const awaited = [...requested, ...surfacePictures()].filter((picture) => !picture.complete);
  let done = 0;
  await Promise.all(
    awaited.map(async (picture) => {
      await arrivalOf(picture);
      done++;
      onProgress(done, awaited.length);
    }),
  );
  gameAssetsReady = true;
}

export function requestListedStars(): void {
  for (const path of LISTED_STARS) void arrivalOf(request(path));
}

function request(path: string): HTMLImageElement {
  const picture = new Image();
  picture.decoding = 'async';
  picture.src = путьКартинки(path);
  return picture;
}

function surfacePictures(): HTMLImageElement[] {
  const held = [...Object.values(starSurfaces), ...Object.values(neighbours.planetSurfaces ?? {})];
  return held.filter((picture) => picture instanceof HTMLImageElement);
}

function arrivalOf(picture: HTMLImageElement): Promise<void> {
  return new Promise((done) => {
    if (picture.complete) return done();
    picture.addEventListener('load', () => done(), { once: true });
    picture.addEventListener('error', () => fetchAnew(picture.src).then(done), { once: true });
  });
}
