// What every `npm run` command does on any machine: install what is missing, then the work itself.
// Plain JavaScript on Node alone, because it runs before anything is installed.
import { spawnSync } from 'node:child_process';
import { once } from 'node:events';
import {
  cpSync,
  existsSync,
  mkdirSync,
  readFileSync,
  realpathSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { connect, createServer } from 'node:net';
import { delimiter, join } from 'node:path';
import { isatty } from 'node:tty';

const BUILD = program('build/build.ts');
const TYPES = ['tsc', '--noEmit', '-p', '.'];
const LINT = [['biome', 'check', '.'], program('build/check-modules.ts')];
const UNIT_TESTS = ['vitest', 'run', '--project', 'unit'];
const BROWSER_TESTS = ['vitest', 'run', '--project', 'browser'];

/** The steps of each command. The last one is given the arguments. */
const TASKS = {
  packages: [],
  start: [BUILD, program('server/serve.ts')],
  test: [installBrowser, installDatabase, TYPES, ...LINT, UNIT_TESTS, BUILD, BROWSER_TESTS],
  build: [BUILD],
  dev: [program('build/dev.ts')],
  types: [TYPES],
  lint: LINT,
  format: [['biome', 'check', '--write', '.']],
  unit: [installDatabase, UNIT_TESTS],
  browser: [installBrowser, BUILD, BROWSER_TESTS],
  party: [program('test/party.ts')],
  soak: [program('test/soak.ts')],
  'soak-rooms': [BUILD, program('test/soak-rooms.ts')],
  'soak-servers': [installDatabase, installProxy, BUILD, program('test/soak-servers.ts')],
  bench: [installBrowser, BUILD, program('test/bench.ts')],
  visits: [installBrowser, BUILD, program('test/visits.ts')],
  play: [installBrowser, BUILD, program('test/play.ts')],
  engines: [installEngines, BUILD, program('test/engines/walk.ts')],
  shots: [installBrowser, BUILD, program('test/shots.ts')],
  battles: [installBrowser, BUILD, program('test/battle-shots.ts')],
  art: [program('art/make.ts')],
  gallery: [
    installBrowser,
    program('art/make.ts'),
    BUILD,
    ...['worlds', 'pictures', 'ships'].map((subject) => program(`art/gallery-${subject}.ts`)),
  ],
};

const PACKAGES = 'node_modules';
/** Lies among the packages and tells what they were installed for. */
const MARK = join(PACKAGES, '.installed-for');
/** Holds the copies of the packages on which npm works. */
const COPIES = '.cache/packages';

const [, , task, ...rest] = process.argv;
// It may end while packages are installed or the game is built.
const parent = process.ppid;
await installPackages();
const last = TASKS[task].at(-1);
for (const step of TASKS[task]) {
  if (typeof step === 'function') step();
  else if (step !== last) run(...step);
  else await finish(...step, ...rest);
}

function program(path) {
  return ['node', 'build/tool.mjs', path];
}

/** A program that stays, such as the server, runs in this one's place, so that whoever ends the one ends the other. */
async function finish(command, ...words) {
  if (command !== 'node') return run(command, ...words);
  if (process.env.npm_command) endWithParent();
  process.argv = [process.argv[0], ...words];
  await import('./tool.mjs');
}

/** Between npm and this program stands a shell, which ends without a word to us. */
function endWithParent() {
  const look = () => process.ppid !== parent && process.kill(process.pid, 'SIGTERM');
  look();
  const looks = setInterval(look, 500).unref();
  // With `nohup` the program outlives its terminal, but npm doesn't.
  if (![0, 1, 2].some(isatty)) process.on('SIGHUP', () => clearInterval(looks));
}

async function installPackages() {
  const { engines, dependencies, devDependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  refuseNode(engines.node);
  // Some packages differ from system to system, and from one Node to the next.
  const wanted = [process.platform, process.arch, process.version, readFileSync('package-lock.json')].join(
    '\n',
  );
  // An install by hand can have taken some away.
  const names = Object.keys({ ...dependencies, ...devDependencies });
  const isInstalled = () =>
    existsSync(MARK) &&
    readFileSync(MARK, 'utf8') === wanted &&
    names.every((name) => existsSync(join(PACKAGES, name)));
  if (isInstalled() && !existsSync(COPIES)) return;
  const turn = await takeTurn();
  removeCopies();
  // In place, npm has more room, and the most where it begins anew.
  const install = () => installAside(wanted) ?? runNpm('.', wanted) ?? runNpm('.', wanted) ?? 1;
  const status = isInstalled() ? 0 : install();
  // Also after a failure: of two starts that find a dead door, one may remove what the other has just opened.
  turn.close();
  if (status !== 0) process.exit(status);
}

/**
 * npm works on a copy: however it ends, the packages in place stay whole for programs that run on them, and for the
 * version before. Answers nothing where the disk has no room for both, or they lie on one of their own.
 */
function installAside(wanted) {
  const copy = join(COPIES, String(process.pid));
  try {
    for (const name of ['package.json', 'package-lock.json', '.npmrc', PACKAGES]) {
      if (!existsSync(name)) continue;
      // Through a link, npm would empty the folder that it leads to.
      cpSync(realpathSync(name), join(copy, name), {
        recursive: true,
        verbatimSymlinks: true,
        // Without one, some versions of Node end on a full disk, with no failure to catch.
        filter: () => true,
      });
    }
    const status = runNpm(copy, wanted);
    if (status !== 0) return status;
    if (existsSync(PACKAGES)) renameSync(PACKAGES, join(copy, 'before'));
    renameSync(join(copy, PACKAGES), PACKAGES);
    return 0;
  } catch {
    return null;
  } finally {
    removeCopies();
  }
}

function removeCopies() {
  try {
    rmSync(COPIES, { recursive: true, force: true });
  } catch {
    // An npm outlives a start that was ended by Ctrl+C, and may still be writing there.
  }
}

/** Answers nothing on a full disk. */
function runNpm(folder, wanted) {
  const mark = join(folder, MARK);
  // npm takes half a package for a whole one, so after an installation that was cut short, which leaves no mark, it
  // begins anew.
  const isWhole = existsSync(mark);
  rmSync(mark, { force: true });
  // The build's own tools belong to the game also where npm is told to leave them out, as by NODE_ENV=production.
  const { status, stderr } = attempt(
    ['npm', ...(isWhole ? ['install', '--no-save'] : ['ci']), '--include=dev'],
    { cwd: folder, stdio: ['inherit', 'inherit', 'pipe'], maxBuffer: Infinity },
  );
  process.stderr.write(stderr ?? '');
  // Of that npm only warns, and leaves half a package for a whole one.
  if (stderr?.includes('ENOSPC')) return null;
  if (status === 0) writeFileSync(mark, wanted);
  return status ?? 1;
}

/** Two installations at once take each other's packages away. A socket ends with its program, however that ends. */
async function takeTurn() {
  const door = '.cache/installing';
  mkdirSync('.cache', { recursive: true });
  for (;;) {
    const turn = createServer().listen(door);
    const failure = await once(turn, 'listening').then(
      () => null,
      ({ code }) => code,
    );
    // Some disks know no sockets.
    if (failure !== 'EADDRINUSE') return turn;
    if (!(await hasWaited(door))) rmSync(door, { force: true });
  }
}

/** For whoever is behind the door; false when nobody is. */
function hasWaited(door) {
  return new Promise((answer) => {
    let isThere = false;
    const other = connect(door, () => {
      isThere = true;
      console.log('Waiting for another installation');
    });
    other.on('error', () => {}).on('close', () => answer(isThere));
  });
}

/** `allowed` is such as "^20.19 || >=22.12". The bundler doesn't start on others. */
function refuseNode(allowed) {
  const [major, minor] = process.versions.node.split('.').map(Number);
  const isAllowed = allowed.split('||').some((range) => {
    const [, sign, first, from] = /(\^|>=)(\d+)\.(\d+)/.exec(range);
    return major === Number(first) ? minor >= Number(from) : sign === '>=' && major > Number(first);
  });
  if (isAllowed) return;
  console.error(`This Node, ${process.version}, can't build the game. Install a newer one: ${allowed}`);
  process.exit(1);
}

function installBrowser() {
  if (!process.env.CHROMIUM && !onPath('chromium')) install('chromium', 'fonts-dejavu-core');
}

function installEngines() {
  if (!onPath('firefox-esr')) install('firefox-esr');
  if (!onPath('WebKitWebDriver')) install('webkit2gtk-driver', 'gir1.2-webkit2-4.1', 'python3-gi');
  if (!onPath('xvfb-run')) install('xvfb', 'xauth', 'libgl1-mesa-dri');
}

/** Debian keeps its programs in a folder of their own. */
function installDatabase() {
  if (!existsSync('/usr/lib/postgresql') && !onPath('initdb')) install('postgresql');
}

function installProxy() {
  if (!onPath('nginx') && !existsSync('/usr/sbin/nginx')) install('nginx-light');
}

function install(...packages) {
  if (!onPath('apt-get')) {
    console.error(`This needs ${packages[0]}: install it. The browser can also be named in CHROMIUM.`);
    process.exit(1);
  }
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  run(...asRoot, 'apt-get', 'update');
  run(...asRoot, 'apt-get', 'install', '-y', '--no-install-recommends', ...packages);
}

function onPath(program) {
  return (process.env.PATH ?? '').split(delimiter).some((folder) => existsSync(join(folder, program)));
}

function run(...words) {
  const { status } = attempt(words);
  if (status !== 0) process.exit(status ?? 1);
}

function attempt([command, ...rest], options = { stdio: 'inherit' }) {
  console.log(`> ${[command, ...rest].join(' ')}`);
  return spawnSync(command, rest, options);
}
