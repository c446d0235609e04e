/** Surfaces of stars and worlds on the GPU, one texture for each picture as long as the context lives. */
import { устройствоСейчас } from '../../client/device';
import { fetchFile, untilItComes } from '../../client/fetched-files';
import { withLine } from '../../client/line';
import { путьКартинки } from '../../client/picture-path';
import { контекст2D } from '../../render3d';
import type { PlanetKind } from '../../rules/content';
import { host } from '../../rules/host';
import { _к3, JOURNAL_SOURCE } from './map-gpu-state';
import type { MapTexture } from './map-records';
import { cubeOfMap } from './surface-cube';

/** The world kinds that have a surface picture. */
export const _К3_ВИДЫ_МИРОВ: ReadonlySet<string> = new Set<PlanetKind>([
  'terran',
  'jungle',
  'ocean',
  'rocky',
  'lava',
  'crust',
  'metal',
  'crystal',
  'violet',
  'ruins',
  'ice',
  'toxic',
  'bastion',
  'desert',
  'gas',
  'gasblue',
  'storm',
  'tidal',
]);

const WIDE = 1024;
const NARROW = 512;

/** Answers at once, and with the same record each time; it becomes ready when the picture has come. */
export function _к3Текстура(path: string): MapTexture {
  return _к3.текстуры[path] ?? load(path);
}

function load(path: string): MapTexture {
  const record: MapTexture = { т: null, готова: false, беда: false };
  const table = _к3.текстуры;
  table[path] = record;
  pictureAt(путьКартинки(path)).then(
    (picture) => {
      // The context it was asked for may be gone meanwhile.
      if (table === _к3.текстуры) upload(record, picture, path);
    },
    () => {
      record.беда = true;
    },
  );
  return record;
}

async function pictureAt(address: string): Promise<ImageBitmap | HTMLImageElement> {
  // While the link is broken, others may try it.
  const fetchIt = (cache: RequestCache) => withLine(unpackedPicture(address, cache));
  const unpacked = await untilItComes(address, fetchIt).catch(() => null);
  // A page opened from a folder may show its files, but not fetch them.
  return unpacked ?? withLine(shownPicture(address));
}

/** Unpacked beside the page where the browser can do that, so that no frame waits for it. */
async function unpackedPicture(address: string, cache: RequestCache): Promise<ImageBitmap | null> {
  // Ships are waited for, surfaces are not.
  const file = await fetchFile(address, { cache, priority: 'low' });
  const packed = await file?.blob();
  return packed ? createImageBitmap(packed).catch(() => null) : null;
}

function shownPicture(address: string): Promise<HTMLImageElement> {
  return new Promise((arrived, failed) => {
    const picture = new Image();
    picture.onload = () => arrived(picture);
    picture.onerror = failed;
    picture.src = address;
  });
}

function upload(record: MapTexture, picture: ImageBitmap | HTMLImageElement, path: string): void {
  const canvas = document.createElement('canvas');
  canvas.width = устройствоСейчас() === 'pc' ? WIDE : NARROW;
  canvas.height = canvas.width / 2;
  try {
    контекст2D(canvas).drawImage(picture, 0, 0, canvas.width, canvas.height);
    record.т = cubeOfMap(canvas);
    record.готова = true;
  } catch (error) {
    record.беда = true;
    host.зап?.(JOURNAL_SOURCE, `развёртка ${path}: ${(error as Error).message}`);
  }
}
