import { spawnSync } from 'node:child_process';
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, it } from 'vitest';

/** Stands in for npm: notes how it was called, and installs both packages. */
const NPM = `#!/bin/sh
echo "$@" >> calls
mkdir -p node_modules/played node_modules/builds
`;

it.runIf(process.platform === 'linux')(
  "installs the build's own tools, also where an earlier install has left them out",
  async () => {
    const folder = await mkdtemp(join(tmpdir(), 'install-'));
    const write = (name: string, text: string) => writeFile(join(folder, name), text, { mode: 0o755 });
    await mkdir(join(folder, 'programs'));
    await write('programs/npm', NPM);
    await write(
      'package.json',
      '{ "dependencies": { "played": "1" }, "devDependencies": { "builds": "1" } }',
    );
    await write('package-lock.json', '{}');
    const install = async () => {
      const env = { ...process.env, PATH: `${join(folder, 'programs')}:${process.env.PATH}` };
      spawnSync(process.execPath, [resolve('build/run.mjs'), 'packages'], { cwd: folder, env });
      return (await readFile(join(folder, 'calls'), 'utf8')).trim().split('\n');
    };
    const first = 'ci --include=dev --prefer-offline';
    expect(await install()).toEqual([first]);
    expect(await install()).toEqual([first]);
    await rm(join(folder, 'node_modules/builds'), { recursive: true });
    expect(await install()).toEqual([first, 'install --include=dev --prefer-offline']);
    await rm(folder, { recursive: true });
  },
);
