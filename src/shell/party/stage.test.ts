import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { withoutIcon } from '../../battle/own-side';
import { neighbours } from '../../client/rooms';
import { сетьПисьмо } from '../../net/session/server-messages';
import { СЕТЬ } from '../../net/session-record';
import type { BattleReport } from '../../rules/fleet';
import { host } from '../../rules/host';
import { loadGame, newGame, saveGame } from '../../rules/party';
import { G, type GameState, type Settings, setG, setSettings, settings } from '../../rules/state';
import { noteBattleSeen } from './battle-queue';
import { isAnythingAwaited, showWhatWaits } from './stage';

/** What covers the game, by its selector or id. */
let open: Record<string, object>;
let shown: string[];
let toasts: string[];

beforeEach(() => {
  shown = [];
  toasts = [];
  open = {};
  const look = (name: string) => open[name] ?? null;
  vi.stubGlobal('document', { getElementById: look, querySelector: look });
  vi.stubGlobal('Element', class {});
  setSettings({} as Settings);
  neighbours.showToast = (text) => toasts.push(text);
  neighbours.showGameOverOverlay = () => {
    shown.push('the end');
    neighbours.isInParty = () => false;
  };
  // Closes at once, as a player in a hurry would.
  neighbours.showBattleReport = (report, onClose, options) => {
    shown.push(`${report.resultText}${options?.вУглу ? ' in the corner' : ''}`);
    onClose();
  };
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  for (const name of Object.keys(neighbours)) Reflect.deleteProperty(neighbours, name);
});

/** As the stage looks for as long as the party is open. */
function look(): void {
  for (let i = 0; i < 4; i++) showWhatWaits();
}

function wait(reports: readonly Partial<BattleReport>[], party: Partial<GameState> = {}): void {
  neighbours.isInParty = () => true;
  const colony = { id: 'home', colony: {} };
  const usual = { attackerId: 0, defenderId: 1, destroyedAtt: 0, destroyedDef: 1, starId: null };
  const battleReports = reports.map((report, i) => ({ ...usual, год: 9, resultText: `✦ ${i}`, ...report }));
  const lists = { battleReports, toastQueue: [], встречиЖдут: [] };
  setG({ turn: 10, galaxy: { stars: [colony] }, ...lists, ...party } as unknown as GameState);
}

test('a battle that costs the player ships or touches a colony is shown first and on the full screen', () => {
  wait([{}, { attackerId: 1, defenderId: 0, destroyedDef: 0, starId: 'home' }, { destroyedAtt: 2 }]);
  look();
  expect(shown).toEqual(['✦ 1', '✦ 2', '✦ 0 in the corner']);
});

test('a battle in the corner holds up the next one and the end, and gives way to one that matters', () => {
  open['battle-screen'] = { addEventListener() {} };
  wait([{}], { over: true });
  look();
  expect([shown, G.battleReports.length]).toEqual([[], 1]);
  const [small] = G.battleReports;
  wait([{ destroyedAtt: 2 }], { battleOnScreen: { ...small, resultText: 'again' } });
  showWhatWaits();
  expect([shown, G.battleReports.map(({ resultText }) => resultText)]).toEqual([['✦ 0'], ['again']]);
});

test('all waits until the player is free, and the years with it', () => {
  const news = [{ text: 'of last year', kind: 'war' as const, data: {}, год: 9 }];
  neighbours.flushEventToasts = () => shown.push(...G.toastQueue.splice(0).map(({ text }) => text));
  const ofAnotherSeat = { место: 1, кто: 2, год: 9 };
  wait([{ destroyedAtt: 2 }], { toastQueue: news, встречиЖдут: [ofAnotherSeat] });
  open['.scrim:not(#panel-scrim, .galaxy-intro)'] = {};
  look();
  expect([shown, isAnythingAwaited()]).toEqual([[], true]);
  open = {};
  look();
  expect([shown, isAnythingAwaited()]).toEqual([['✦ 0', 'of last year'], false]);
  G.toastQueue = [{ ...news[0], год: G.turn }];
  look();
  expect([shown.length, isAnythingAwaited()]).toEqual([2, false]);
});

test('whoever was busy for years still sees the battle at his colony', () => {
  wait([{ год: 2 }, { год: 3, attackerId: 1, defenderId: 0, starId: 'home' }, {}]);
  look();
  expect([shown, toasts]).toEqual([['✦ 1', '✦ 2 in the corner'], ['0']]);
});

test('of several battles those left far behind are told in one line, a single one is shown however old', () => {
  wait([{ год: 2 }, { год: 6 }, { год: 7 }]);
  look();
  expect(toasts).toEqual(['1']);
  expect(shown).toEqual(['✦ 2 in the corner']);
  wait([{ год: 2 }]);
  look();
  expect(shown).toHaveLength(2);
});

test('results alone are told by the last one, and the end of the party follows the last battle', () => {
  settings.skipBattles = true;
  wait([{}, {}], { over: true });
  look();
  expect(toasts).toEqual(['1']);
  expect(shown).toEqual(['the end']);
  settings.боиПоказ = 'экран';
  wait([{}], { over: true });
  look();
  expect(shown).toEqual(['the end', '✦ 0', 'the end']);
});

test('the end that a server tells waits until the last battle has been watched', () => {
  vi.useFakeTimers();
  let close = () => {};
  neighbours.showBattleReport = ({ resultText }, onClose) => {
    shown.push(resultText);
    open['battle-screen'] = {};
    close = () => {
      open = {};
      onClose();
    };
  };
  СЕТЬ.адрес = 'http://server';
  wait([{}], { сетеваяИгра: true, players: [{}] } as never);
  look();
  сетьПисьмо({ вид: 'конец' });
  look();
  expect(shown).toEqual(['✦ 0']);
  close();
  look();
  expect(shown).toEqual(['✦ 0', 'the end']);
});

test('a battle that is broken off is shown again, until its outcome has been seen', () => {
  host.store = memoryStore();
  neighbours.showBattleReport = ({ resultText }) => shown.push(resultText);
  neighbours.isInParty = () => true;
  newGame({ size: 'tiny', opponents: 1, seed: 3 });
  G.battleReports = ['first', 'second'].map((resultText) => ({ attackerId: 2, resultText })) as never;
  const playAfterLoading = () => {
    saveGame();
    setG(loadGame());
    showWhatWaits();
  };
  showWhatWaits();
  playAfterLoading();
  expect(shown).toEqual(['first', 'first']);
  noteBattleSeen();
  playAfterLoading();
  expect(shown.at(-1)).toBe('second');
  host.store = undefined;
});

test('without the code that shows battles all else goes on, and the latest wait for a start that brings it', () => {
  const { showBattleReport } = neighbours;
  delete neighbours.showBattleReport;
  neighbours._следующееДостижение = () => shown.push('an achievement');
  const ofOthers = Array(9).fill({ кому: [1] });
  wait([...Array(7).fill({ destroyedAtt: 2 }), ...ofOthers]);
  showWhatWaits();
  expect([shown, isAnythingAwaited()]).toEqual([['an achievement'], false]);
  neighbours.showBattleReport = showBattleReport;
  expect(isAnythingAwaited()).toBe(true);
  showWhatWaits();
  expect([shown[1], G.battleReports.length]).toEqual(['✦ 2', 4]);
});

test('another player’s battles never reach this screen', () => {
  wait([{ кому: [1] }, { кому: [0, 1] }], { сетеваяИгра: true });
  look();
  expect(shown).toEqual(['✦ 1 in the corner']);
  expect(G.battleReports).toEqual([]);
});

test('a result loses its icon and no letter', () => {
  expect(withoutIcon('⚔ Їхній флот відступив')).toBe('Їхній флот відступив');
  expect(withoutIcon('🛡️ The siege held')).toBe('The siege held');
});
