// What `npm start` and `npm test` do on any machine: install what is missing, then the work itself.
// Plain JavaScript on Node alone, because it runs before anything is installed.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const TASKS = {
  packages: [],
  start: [
    ['npm', 'run', 'build'],
    ['node', 'build/tool.mjs', 'server/serve.ts'],
  ],
  test: [
    ['npm', 'run', 'types'],
    ['npm', 'run', 'lint'],
    ['npm', 'run', 'unit'],
    ['npm', 'run', 'build'],
    ['npm', 'run', 'browser'],
  ],
};

const task = process.argv[2];
installPackages();
if (task === 'test') installBrowser();
for (const [command, ...rest] of TASKS[task]) run(command, ...rest);

function installPackages() {
  const mark = 'node_modules/.installed-lock';
  const lock = readFileSync('package-lock.json', 'utf8');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock && hasAllPackages()) return;
  // What is there already is kept: other programs may be running on it. The build's own tools belong to the game
  // also where npm is told to leave them out, as by NODE_ENV=production.
  run('npm', existsSync('node_modules') ? 'install' : 'ci', '--include=dev', '--prefer-offline');
  writeFileSync(mark, lock);
}

/** An install by hand can have taken some away. */
function hasAllPackages() {
  const { dependencies, devDependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  return Object.keys({ ...dependencies, ...devDependencies }).every((name) =>
    existsSync(join('node_modules', name)),
  );
}

function installBrowser() {
  if (process.env.CHROMIUM || onPath('chromium')) return;
  if (!onPath('apt-get')) {
    console.error('The browser tests need Chromium: install it, or name its program in CHROMIUM.');
    process.exit(1);
  }
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  run(...asRoot, 'apt-get', 'update');
  run(...asRoot, 'apt-get', 'install', '-y', '--no-install-recommends', 'chromium', 'fonts-dejavu-core');
}

function onPath(program) {
  return (process.env.PATH ?? '').split(delimiter).some((folder) => existsSync(join(folder, program)));
}

function run(command, ...rest) {
  console.log(`> ${[command, ...rest].join(' ')}`);
  const { status } = spawnSync(command, rest, { stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}
