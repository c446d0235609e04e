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
import { noteBattleSeen, playBattleQueue } from './battle-queue';

let shown: string[];
let toasts: string[];

beforeEach(() => {
  shown = [];
  toasts = [];
  vi.stubGlobal('document', { getElementById: () => null, querySelector: () => null });
  setSettings({} as Settings);
  neighbours.showToast = (text) => toasts.push(text);
  neighbours.showGameOverOverlay = () => shown.push('the end');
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

function wait(reports: readonly Partial<BattleReport>[], party: Partial<GameState> = {}): void {
  const colony = { id: 'home', colony: {} };
  const usual = { attackerId: 0, defenderId: 1, destroyedAtt: 0, destroyedDef: 1, starId: null };
  const battleReports = reports.map((report, i) => ({ ...usual, год: 9, resultText: `✦ ${i}`, ...report }));
  setG({ turn: 10, galaxy: { stars: [colony] }, battleReports, ...party } as unknown as GameState);
}

test('a battle that costs the player ships or touches a colony is shown first and on the full screen', () => {
  wait([{}, { attackerId: 1, defenderId: 0, destroyedDef: 0, starId: 'home' }, { destroyedAtt: 2 }]);
  playBattleQueue();
  expect(shown).toEqual(['✦ 1', '✦ 2', '✦ 0 in the corner']);
});

test('a battle on screen holds up even one that matters, and the end', () => {
  vi.stubGlobal('document', { getElementById: () => ({}), querySelector: () => null });
  wait([{}, { destroyedAtt: 2 }], { over: true });
  playBattleQueue();
  expect([shown, G.battleReports.length]).toEqual([[], 2]);
});

test('a battle in the corner begins under the news', () => {
  vi.stubGlobal('document', { getElementById: () => null, querySelector: () => ({}) });
  wait([{}]);
  playBattleQueue();
  expect(shown).toEqual(['✦ 0 in the corner']);
});

test('of several battles those left far behind are told in one line, a single one is shown however old', () => {
  wait([{ год: 2 }, { год: 6 }, { год: 7 }]);
  playBattleQueue();
  expect(toasts).toEqual(['1']);
  expect(shown).toEqual(['✦ 2 in the corner']);
  wait([{ год: 2 }]);
  playBattleQueue();
  expect(shown).toHaveLength(2);
});

test('results alone are told by the last one, and the end of the party follows the last battle', () => {
  settings.skipBattles = true;
  wait([{}, {}], { over: true });
  playBattleQueue();
  expect(toasts).toEqual(['1']);
  expect(shown).toEqual(['the end']);
  settings.боиПоказ = 'экран';
  wait([{}], { over: true });
  playBattleQueue();
  expect(shown).toEqual(['the end', '✦ 0', 'the end']);
});

test('the end that a server tells waits until the last battle has been watched', () => {
  vi.useFakeTimers();
  neighbours.playBattleQueue = playBattleQueue;
  let close = () => {};
  neighbours.showBattleReport = ({ resultText }, onClose) => {
    shown.push(resultText);
    vi.stubGlobal('document', { getElementById: (id: string) => (id === 'battle-screen' ? {} : null) });
    close = () => {
      vi.stubGlobal('document', { getElementById: () => null, querySelector: () => null });
      onClose();
    };
  };
  СЕТЬ.адрес = 'http://server';
  neighbours.isInParty = () => true;
  wait([{}], { сетеваяИгра: true, players: [{}] } as never);
  playBattleQueue();
  сетьПисьмо({ вид: 'конец' });
  expect(shown).toEqual(['✦ 0']);
  close();
  expect(shown).toEqual(['✦ 0', 'the end']);
});

test('a battle that is broken off is shown again, until its outcome has been seen', () => {
  host.store = memoryStore();
  neighbours.showBattleReport = ({ resultText }) => shown.push(resultText);
  newGame({ size: 'tiny', opponents: 1, seed: 3 });
  G.battleReports = ['first', 'second'].map((resultText) => ({ attackerId: 2, resultText })) as never;
  const playAfterLoading = () => {
    saveGame();
    setG(loadGame());
    playBattleQueue();
  };
  playBattleQueue();
  playAfterLoading();
  expect(shown).toEqual(['first', 'first']);
  noteBattleSeen();
  playAfterLoading();
  expect(shown.at(-1)).toBe('second');
  host.store = undefined;
});

test('another player’s battles never reach this screen', () => {
  wait([{ кому: [1] }, { кому: [0, 1] }], { сетеваяИгра: true });
  playBattleQueue();
  expect(shown).toEqual(['✦ 1 in the corner']);
  expect(G.battleReports).toEqual([]);
});

test('a result loses its icon and no letter', () => {
  expect(withoutIcon('⚔ Їхній флот відступив')).toBe('Їхній флот відступив');
  expect(withoutIcon('🛡️ The siege held')).toBe('The siege held');
});
