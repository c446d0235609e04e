/*
 * Plays two headless games, reads the money figures off the ship and colonizer cards, and checks
 * that starting the same job takes that sum from the owner. Each design in each colony gets its
 * own copy of the party, so one order cannot change the next card.
 */
import { expect, test } from 'vitest';
import { playParty } from '../../../test/headless';
import { markupText } from '../../lang';
import { startQueue } from '../../rules/economy';
import { G, humanPlayer, playerColonies, withG } from '../../rules/state';
import { colonizerCards, shipCards, sortedDesigns } from './design-cards';
import { colonyView, ownColonyAt } from './own-colony';

/**
 * No match counts as 0: the purchase chip is absent when nothing has to be bought.
 */
const figure = (markup: string, pattern: RegExp) => Number(markup.match(pattern)?.[1] ?? 0);

test.each([
  ['krogan', 0, 1],
  ['terran', 120, 2],
])('a ship of the %s after %i years costs what its card says', (race, years, seed) => {
  playParty({ seed, years, race, size: 'medium', opponents: 3, victory: 'economy', playOn: true });
  const party = G;
  let ordered = 0;
  for (const { id } of playerColonies(0)) {
    for (const isColonizer of [false, true]) {
      for (const design of sortedDesigns(humanPlayer(), isColonizer)) {
        withG(structuredClone(party), () => {
          const own = ownColonyAt(id)!;
          own.owner.money = 100_000;
          own.colony.queue = null;
          own.colony.queued = [];
          own.colony.alloc.ind ||= 1;
          const card = markupText((isColonizer ? colonizerCards : shipCards)(colonyView(own), [design]));
          const promised = figure(card, /💰 (\d+)/) + figure(card, /📦 закупка ₡(\d+)/);
          if (!startQueue(own.colony, isColonizer ? 'colonizer' : 'ship', null, design.id)) return;
          ordered++;
          expect(100_000 - own.owner.money).toBeCloseTo(promised, 6);
        });
      }
    }
  }
  // Refused jobs are skipped above, so without this a run that ordered nothing would pass.
  expect(ordered).toBeGreaterThan(0);
});
