/**
 * Puts a compressed copy beside each file: an installed game downloads its ship models that way, and the
 * server sends the rest so to browsers.
 */
import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { placeFile } from './place-file';

const pack = promisify(gzip);

export async function packFiles(folder: string, paths: readonly string[]): Promise<string[]> {
  return Promise.all(
    paths.map(async (path) => {
      const source = join(folder, path);
      const [plain, packed] = await Promise.all([stat(source), stat(`${source}.gz`).catch(() => null)]);
      if (!packed || +packed.mtime !== +plain.mtime) {
        const content = await pack(await readFile(source), { level: 9 });
        // Of the file's own age, it is out of date as soon as another build has put a newer one there.
        await placeFile(folder, `${path}.gz`, content, plain.mtime);
      }
      return `${path}.gz`;
    }),
  );
}
