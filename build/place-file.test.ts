import { mkdir, mkdtemp, readdir, readFile, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { expect, it } from 'vitest';
import { packFiles } from './pack-files';
import { placeFile } from './place-file';

it('writes only what has changed, and leaves nothing beside the folder when it fails', async () => {
  const dist = await mkdtemp(join(tmpdir(), 'place-'));
  const game = join(dist, 'game');
  const long = new Date(0);
  await placeFile(game, 'rules.js', 'one');
  await utimes(join(game, 'rules.js'), long, long);
  await placeFile(game, 'rules.js', 'one');
  expect((await stat(join(game, 'rules.js'))).mtime).toEqual(long);
  await placeFile(game, 'rules.js', 'two');
  expect(await readFile(join(game, 'rules.js'), 'utf8')).toBe('two');
  await mkdir(join(game, 'taken'));
  await writeFile(join(game, 'taken/inside'), '');
  await expect(placeFile(game, 'taken', 'three')).rejects.toThrow();
  expect(await readdir(dist)).toEqual(['game']);
  await rm(dist, { recursive: true });
});

it('packs a file again only after it has changed', async () => {
  const game = await mkdtemp(join(tmpdir(), 'pack-'));
  const packed = join(game, 'rules.js.gz');
  await placeFile(game, 'rules.js', 'one');
  await packFiles(game, ['rules.js']);
  const { mtime } = await stat(packed);
  await writeFile(packed, 'as it was');
  await utimes(packed, mtime, mtime);
  await packFiles(game, ['rules.js']);
  expect(await readFile(packed, 'utf8')).toBe('as it was');
  // The clock may have been ahead during the last build.
  await placeFile(game, 'rules.js', 'two', new Date(Date.now() - 1000));
  await packFiles(game, ['rules.js']);
  expect(gunzipSync(await readFile(packed)).toString()).toBe('two');
  await rm(game, { recursive: true });
});
