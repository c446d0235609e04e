/*
 * Checks that translateMadeNames renames stars, powers, star kinds and battle reports in place
 * when the language changes, and that loading a save leaves names alone. The language is global
 * state, so each test switches it through speak and the hook afterwards restores Russian.
 */
import { afterEach, expect, test } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { applyDataLanguage, setLang } from '../../lang';
import { STAR_NAMES } from '../content';
import type { BattleReport } from '../fleet';
import { host } from '../host';
import { G } from '../state';
import { translateMadeNames } from './made-names';
import { newGame } from './new-party';
import { loadGame } from './saves';

function speak(language: string): void {
  setLang(language);
  applyDataLanguage();
}

afterEach(() => speak('ru'));

test('names that the game gave to a network party follow the player’s language; typed ones stay', () => {
  speak('ru');
  newGame({ size: 'huge', opponents: 3, seed: 3, corpName: 'СЕВЕР II' });
  // Gives a race name a number, to show that the name is translated and the suffix kept.
  G.players[2].name += ' II';
  const [{ id: starId, name: starName }] = G.galaxy.stars;
  const [{ name: defenderName }, { name: attackerName }] = G.players;
  // The report holds copies of the names, so it follows the language only if it is rewritten
  // itself.
  const report = { starId, starName, attackerId: 1, attackerName, defenderId: 0, defenderName };
  G.battleReports = [report as BattleReport];
  const names = () => [...G.galaxy.stars, ...G.players].map(({ name }) => name);
  const russian = names();
  // The detour through Ukrainian shows that names are recognised from a language other than
  // Russian as well.
  speak('uk');
  translateMadeNames(G);
  speak('en');
  translateMadeNames(G);
  const english = names();
  expect(english.filter((name) => STAR_NAMES.includes(name))).toEqual([]);
  // A huge galaxy has more stars than the name list, so the last one bears a numbered spare name.
  expect(english[G.galaxy.stars.length - 1]).toMatch(/^SYSTEM \d+$/);
  // The typed name also ends in a numeral, but what precedes it is no name of the player's race,
  // so it stays whole.
  expect(G.players[0].name).toBe('СЕВЕР II');
  expect(report).toMatchObject({ starName: english[0], attackerName: G.players[1].name, defenderName });
  expect(G.players[1].name).toMatch(/^[A-Z]+$/);
  expect(G.players[2].name).toMatch(/^[A-Z]+ II$/);
  speak('ru');
  translateMadeNames(G);
  expect(names()).toEqual(russian);
});

test('a star’s kind is worded as in a party begun in that language, also where its class was changed', () => {
  const kinds = () => G.galaxy.stars.map(({ lore }) => lore.tempName);
  const options = { size: 'medium', opponents: 3, seed: 2 };
  speak('en');
  newGame(options);
  const english = kinds();
  speak('ru');
  newGame(options);
  // The same options and seed give the same stars, so the translated kinds can be compared one by
  // one with the party begun in English.
  speak('en');
  translateMadeNames(G);
  expect(kinds()).toEqual(english);
  expect(english[1]).toBe('Blue giant');
});

test('a stored party keeps its names in another language', () => {
  host.store = memoryStore();
  const begun = newGame({ size: 'huge', opponents: 3, seed: 3 });
  speak('en');
  // Nothing here saves explicitly: loadGame reads what newGame has put into the memory store.
  const [before, after] = [begun, loadGame()!].map(({ galaxy, players }) =>
    [...galaxy.stars, ...players].map(({ name }) => name),
  );
  expect(after).toEqual(before);
});
