/** Compresses the ship models: their compressed copies are what an installed game downloads. */
import { readFile, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';

const pack = promisify(gzip);

export async function packModels(folder: string, models: readonly string[]): Promise<string[]> {
  return Promise.all(
    models.map(async (path) => {
      const source = join(folder, path);
      const [plain, packed] = await Promise.all([stat(source), stat(`${source}.gz`).catch(() => null)]);
      if (!packed || packed.mtimeMs < plain.mtimeMs) {
        await writeFile(`${source}.gz`, await pack(await readFile(source), { level: 9 }));
      }
      return `${path}.gz`;
    }),
  );
}
