/**
 * Walks through the game in the engines of Firefox and Safari: a new party, five years, a battle, a reload that finds
 * the party again. Pictures lie in `dist/engines`: `npm run engines`, or `npm run engines -- webkit 390x664`.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import type { showBattleReport } from '../../src/battle/battle-screen';
import type { отчётСоСвоейСтороны } from '../../src/battle/own-side';
import type { Neighbours } from '../../src/client/rooms';
import { type BattleReport, G, type GameState } from '../../src/rules';
import { serveGame } from '../browser';
import { PHONE, windowName } from '../phones';
import { BATTLES } from '../recorded-battles';
import { type Engine, pause, pressUntil } from './engine';
import { openFirefox } from './firefox';
import { openWebKit } from './webkit';

const ALBUM = 'dist/engines';
const ENGINES = { firefox: openFirefox, webkit: openWebKit } as const;
const WINDOWS = [windowName(PHONE), '1440x900'];
const YEARS = 5;
const BATTLE_RUNS_FOR = 6000;

const WELL = 'well';
/** Without a graphics card WebKit's own drawing crashes now and then, whatever the page draws. */
const DEAD = 'the browser itself has died';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly neighbours: Neighbours;
  readonly showBattleReport: typeof showBattleReport;
  readonly отчётСоСвоейСтороны: typeof отчётСоСвоейСтороны;
  setG(party: GameState): void;
  performEndTurn(): void;
};

const words = process.argv.slice(2);
const named = <Name extends string>(among: readonly Name[]) => {
  const chosen = among.filter((name) => words.includes(name));
  return chosen.length ? chosen : among;
};
await mkdir(ALBUM, { recursive: true });
for (const name of named(Object.keys(ENGINES) as (keyof typeof ENGINES)[])) {
  for (const size of named(WINDOWS)) {
    let end = await walkIn(name, size);
    if (end === DEAD) {
      console.log(`${name} ${size}: ${end}, so once more`);
      end = await walkIn(name, size);
    }
    if (end !== WELL) process.exitCode = 1;
    console.log(`${name} ${size}: ${end}`);
  }
}

/** Answers how it has ended. */
async function walkIn(name: keyof typeof ENGINES, size: string): Promise<string> {
  const [width, height] = size.split('x').map(Number);
  const album = `${ALBUM}/${name}-${size}`;
  const engine = await ENGINES[name]({ width, height });
  try {
    await walk(engine, album);
    return WELL;
  } catch (error) {
    if (await engine.hasDied?.()) return DEAD;
    await take(engine, `${album}-fault`);
    return (error as Error).message;
  } finally {
    await engine.close();
  }
}

async function walk(engine: Engine, album: string): Promise<void> {
  const server = await serveGame();
  try {
    await engine.open(server.address);
    await pressUntil(engine, '#gi-go', '#screen-menu:not(.hidden)');
    await take(engine, `${album}-menu`);
    await pressUntil(engine, '#btn-newgame', '#btn-launch');
    await take(engine, `${album}-setup`);
    await pressUntil(engine, '#btn-launch', '#brief-go');
    await pressUntil(engine, '#brief-go', '#pr-go');
    await pressUntil(engine, '#pr-go', '#star-tooltip:not(.hidden)');
    await take(engine, `${album}-map`);
    await engine.run(passYears, YEARS);
    const year = await engine.run(() => ЗВ.G.turn);
    if (year <= YEARS) throw new Error(`only ${year} years have passed`);
    await take(engine, `${album}-years`);

    await engine.open(server.address);
    await pressUntil(engine, '#gi-go', '#screen-menu:not(.hidden)');
    await pressUntil(engine, '#btn-continue', '.save-open');
    await pressUntil(engine, '.save-open', '#screen-game:not(.hidden)');
    const again = await engine.run(() => ЗВ.G.turn);
    if (again < year) throw new Error(`year ${year} was saved, and ${again} came back`);

    const report = BATTLES.siege();
    await engine.run(showBattle, G, report);
    await pause(BATTLE_RUNS_FOR);
    await take(engine, `${album}-battle`);
  } finally {
    server.close();
  }
}

function passYears(years: number): void {
  for (let year = 0; year < years; year++) ЗВ.performEndTurn();
}

function showBattle(party: GameState, report: BattleReport): void {
  ЗВ.setG(party);
  ЗВ.showBattleReport(ЗВ.отчётСоСвоейСтороны(report), undefined, { вУглу: false });
}

async function take(engine: Engine, name: string): Promise<void> {
  await writeFile(`${name}.png`, await engine.picture());
}
