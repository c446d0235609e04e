/*
 * Checks that a player with idle science gets exactly one of two hints on the practice page,
 * chosen by whether anyone works in science.
 */
import { expect, test } from 'vitest';
import { markupText, t } from '../../lang';
import { openSmallParty } from '../../rules/economy/small-party.fixture';
import { G } from '../../rules/state';
import { renderDevPage } from './practice-page';

test.each([
  ['scientists are advised to raise the theory share', 2, 'sci.noneUnlocked'],
  ['no scientists are told so', 0, 'sci.zeroNoScientists'],
])('with nothing to research, powers with %s', (_, sci, advice) => {
  // Industry gives up what science takes, so both cases have ten at work.
  openSmallParty([{ alloc: { farm: 6, ind: 4 - sci, sci, mine: 0 } }]);
  const [player] = G.players;
  player.sciIdle = true;
  const page = markupText(renderDevPage(player));
  const given = ['sci.noneUnlocked', 'sci.zeroNoScientists'].filter((key) => page.includes(t(key)));
  // Comparing the whole list also fails when both hints appear together.
  expect(given).toEqual([advice]);
});
