/**
 * Puts a compressed copy beside each file: an installed game downloads its ship models that way, and the
 * server sends the rest so to browsers.
 */
import { readFile, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';

const pack = promisify(gzip);

export async function packFiles(folder: string, paths: readonly string[]): Promise<string[]> {
  return Promise.all(
    paths.map(async (path) => {
      const source = join(folder, path);
      const [plain, packed] = await Promise.all([stat(source), stat(`${source}.gz`).catch(() => null)]);
      if (!packed || packed.mtimeMs < plain.mtimeMs) {
        await writeFile(`${source}.gz`, await pack(await readFile(source), { level: 9 }));
      }
      return `${path}.gz`;
    }),
  );
}
