import { execFile } from 'node:child_process';
import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { expect, it } from 'vitest';

const execute = promisify(execFile);

/** Stands in for npm: notes how it was called, and installs both packages unless it ends with none of them in place. */
const NPM = `#!/bin/sh
echo "$@" >> "$TEST_FOLDER/calls"
[ ! -e "$TEST_FOLDER/full" ] || { rm "$TEST_FOLDER/full"; echo "npm warn tar ENOSPC" >&2; exit; }
[ ! -e "$TEST_FOLDER/broken" ] || { rm -rf node_modules/*; exit 1; }
mkdir -p node_modules/played
[ ! -e "$TEST_FOLDER/slow" ] || sleep 1
mkdir -p node_modules/builds
`;

it.runIf(process.platform === 'linux')(
  'installs whatever is missing or meant for something else, once for all starts, and keeps what is there until it has that',
  async () => {
    const folder = await mkdtemp(join(tmpdir(), 'install-'));
    const write = (name: string, text: string) => writeFile(join(folder, name), text, { mode: 0o755 });
    const remove = (name: string) => rm(join(folder, name), { recursive: true, force: true });
    const needs = (node: string) =>
      write(
        'package.json',
        `{ "engines": { "node": "${node}" }, "dependencies": { "played": "1" }, "devDependencies": { "builds": "1" } }`,
      );
    await mkdir(join(folder, 'programs'));
    await write('programs/npm', NPM);
    await needs('^20.19 || >=22.12');
    await write('package-lock.json', '{}');
    const env = {
      ...process.env,
      TEST_FOLDER: folder,
      PATH: `${join(folder, 'programs')}:${process.env.PATH}`,
    };
    const start = () =>
      execute(process.execPath, [resolve('build/run.mjs'), 'packages'], { cwd: folder, env }).catch(
        ({ stderr }) => ({ stderr }),
      );
    const install = async (starts = 1) => {
      await write('calls', '');
      const [{ stderr }] = await Promise.all(Array.from({ length: starts }, start));
      return (await readFile(join(folder, 'calls'), 'utf8')).trim() || stderr;
    };
    const anew = 'ci --include=dev';
    // Neither may it change the list of packages, which the next update brings.
    const more = 'install --no-save --include=dev';
    expect(await install()).toBe(anew);
    expect(await install()).toBe('');
    await remove('node_modules/builds');
    expect(await install()).toBe(more);
    const mark = join(folder, 'node_modules/.installed-for');
    await writeFile(mark, (await readFile(mark, 'utf8')).replace(process.version, 'v20.1.0'));
    expect(await install()).toBe(more);
    await write('broken', '');
    await write('package-lock.json', '{ "newer": true }');
    expect(await install()).toBe(more);
    await write('package-lock.json', '{}');
    expect(await install()).toBe('');
    // So it is after an installation by hand, and after one that was cut short.
    await rm(mark);
    expect(await install()).toBe(anew);
    expect(await readdir(join(folder, 'node_modules'))).toEqual(['builds', 'played']);
    await remove('broken');
    await write('slow', '');
    expect(await install(3)).toBe(anew);
    // On a disk that has no room for a copy it works in place.
    await write('full', '');
    await write('package-lock.json', '{ "newer": true }');
    expect(await install()).toBe(`${more}\n${more}`);
    expect(await install()).toBe('');
    await needs('^18.0 || >=99.1');
    expect(await install()).toContain(process.version);
    await remove('.');
  },
);
