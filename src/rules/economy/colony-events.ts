/** Chance events that strike or bless single colonies, once a year, after the fleets have moved. */
import { caps, msg, small, t } from '../../lang';
import { COLONY_EVENTS, type ColonyEvent } from '../content';
import type { Colony, Star } from '../state';
import { addMessage, changeMorale, G, random, trimAllocToPop, вестьИгроку } from '../state';
import type { NewsSign } from '../state/party-records';
import { colonyPopCap } from './colony-figures';

export const COLONY_EVENTS_FROM = 25;
/** Found ore veins raise a colony's industry by no more than this. */
export const MAX_ORE_BONUS = 0.3;

/**
 * An event id without an entry here sends its news with an undefined sign.
 */
const SIGNS: Readonly<Record<string, NewsSign>> = {
  ore: 'crust',
  boom: 'people',
  fest: 'mood',
  plague: 'people',
  strike: 'crust',
  quake: 'nova',
};

/**
 * Events are rolled and applied one after another for a colony, so several may hit it in one year,
 * and a later one meets the colony as an earlier one left it.
 */
export function processColonyEvents(): void {
  if (G.turn < COLONY_EVENTS_FROM) return;
  for (const star of G.galaxy.stars) {
    if (!star.colony || star.ownerId == null) continue;
    for (const event of COLONY_EVENTS) if (strikes(event, star.colony)) befall(event, star, star.colony);
  }
}

function strikes(event: ColonyEvent, colony: Colony): boolean {
  if (event.когда && !event.когда(colony)) return false;
  // Drawn before the ore cap is looked at, so ore at its cap still uses up a random number, while
  // an event refused by its own condition uses none. A chance of 0.02 with a factor of 2 strikes
  // on draws up to 0.04.
  if (random() > event.chance * Math.max(0, event.чаще?.(colony) ?? 1)) return false;
  return event.id !== 'ore' || (colony.oreBonus || 0) < MAX_ORE_BONUS;
}

function befall(event: ColonyEvent, star: Star, colony: Colony): void {
  // Runs before the text is built, because what it returns, if anything, replaces the event's own
  // text.
  const instead = event.apply(colony, { colonyPopCap, changeMorale, trimAllocToPop });
  const { good, name } = event;
  const text = instead ? t(instead) : event.text;
  const mark = good ? '✦' : '⚠';
  const context = { pid: colony.ownerId, starId: star.id, internal: true };
  const line = msg('log.happening', { где: star.name, что: small(name), итог: text });
  addMessage(`${mark} ${line}.`, context);
  const news = msg('log.happening', { где: star.name, что: name, итог: caps(text) });
  вестьИгроку(colony.ownerId, news, good ? 'colony' : 'mutiny', { sign: SIGNS[event.id] });
}
