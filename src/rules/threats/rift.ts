/**
 * The rift: late in a party, when the galaxy has gone still, it tears open at the edge of the map. It closes for
 * good when the swarm is dead and a power holds one of its stars.
 */
import { msg } from '../../lang';
import {
  РОЙ_ДЕРЖАВ_МАЛО,
  РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ,
  РОЙ_ЗВЁЗД,
  РОЙ_КРАЙНИЙ_СРОК,
  РОЙ_НЕ_РАНЬШЕ,
  РОЙ_ТИШИНЫ_ЛЕТ,
} from '../content';
import { atWar, groupByOwner, seatsAscending } from '../fleet';
import {
  addMessage,
  dist,
  G,
  getPlayer,
  type MessageContext,
  type NewsKind,
  type Seat,
  type Star,
  shipsAt,
  вестьИгроку,
  людскиеМеста,
} from '../state';
import { достижПлюс } from './achievements';
import { realPlayers } from './pirates';
import { завестиРой, ройКорабли } from './swarm-designs';
import { ройХод } from './swarm-raids';
import { ройВолна } from './swarm-waves';

/** How much the distance from colonies counts beside the distance from the centre. */
const WILDERNESS = 0.6;

/** The yearly step. A rift that opens releases its first wave in the same year. */
export function ройГода(): void {
  if (пораРою()) открытьРазлом();
  ройВолна();
  ройХод();
  проверитьЗакрытиеРазлома();
}

export function звёздыРазлома(): Star[] {
  return G?.galaxy?.stars.filter(({ разлом }) => разлом) ?? [];
}

/** Whether no two living powers are at war. */
export function галактикаУспокоилась(): boolean {
  const living = realPlayers().filter(({ alive }) => alive);
  return !living.some((a, i) => living.slice(i + 1).some((b) => atWar(a.id, b.id)));
}

export function пораРою(): boolean {
  if (G.разломОткрыт || G.разломЗакрыт || G.turn < РОЙ_НЕ_РАНЬШЕ) return false;
  const living = realPlayers().filter(({ alive }) => alive).length;
  if (living <= РОЙ_ДЕРЖАВ_МАЛО && галактикаУспокоилась()) return true;
  if (G.turn - (G.последняяДракаДержав ?? 0) >= РОЙ_ТИШИНЫ_ЛЕТ) return true;
  return G.turn >= РОЙ_КРАЙНИЙ_СРОК;
}

/** The stars of a new rift, far from the centre and from colonies. The first is the nest. */
export function выбратьЗвёздыРазлома(): Star[] {
  const { stars } = G.galaxy;
  const colonies = stars.filter(({ colony }) => colony);
  const free = stars.filter(({ colony }) => !colony);
  const candidates = free.length ? free : stars;
  if (!candidates.length) return [];
  const mean = (axis: 'x' | 'y') => candidates.reduce((sum, star) => sum + star[axis], 0) / candidates.length;
  const centre = { x: mean('x'), y: mean('y') };
  const remoteness = (star: Star) => {
    const wild = colonies.length ? Math.min(...colonies.map((colony) => dist(star, colony))) : 0;
    return dist(star, centre) + WILDERNESS * wild;
  };
  const nest = candidates.reduce((best, star) => (remoteness(star) > remoteness(best) ? star : best));
  const others = candidates.filter((star) => star !== nest).sort((a, b) => dist(nest, a) - dist(nest, b));
  return [nest, ...others.slice(0, РОЙ_ЗВЁЗД - 1)];
}

export function открытьРазлом(): void {
  const stars = выбратьЗвёздыРазлома();
  if (!stars.length) return;
  завестиРой();
  for (const star of stars) star.разлом = true;
  const [nest] = stars;
  nest.гнездо = true;
  G.разломОткрыт = true;
  G.ройСледующаяВолна = G.turn;
  // Explored first: the news must not name a hidden star.
  for (const seat of людскиеМеста()) for (const star of stars) if (star.explored) star.explored[seat] = true;
  tellEveryone(msg('log.riftOpened', { где: nest.name }), 'battle');
}

export function проверитьЗакрытиеРазлома(): void {
  if (!G.разломОткрыт || G.разломЗакрыт || ройКорабли().length) return;
  const stars = звёздыРазлома();
  const closer = findCloser(stars);
  if (closer === null) return;
  G.разломЗакрыт = true;
  G.разломОткрыт = false;
  for (const star of stars) {
    delete star.разлом;
    delete star.гнездо;
  }
  const text = msg('log.riftClosed', { кто: getPlayer(closer)?.name ?? '—' });
  tellEveryone(text, 'good', { starId: stars[0].id });
  достижПлюс('разломов', 1, closer);
}

/** The same text to the log and, as news, to every human seat. */
export function tellEveryone(text: string, kind: NewsKind, context?: MessageContext): void {
  addMessage(text, context);
  for (const seat of людскиеМеста()) вестьИгроку(seat, text, kind);
}

function findCloser(stars: readonly Star[]): Seat | null {
  for (const star of stars) {
    const holders = groupByOwner(shipsAt(star.id).filter(({ colonizer }) => !colonizer));
    for (const seat of seatsAscending(holders)) {
      const player = getPlayer(seat);
      if (player && !player.isPirate && holders.get(seat)!.length >= РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ) return seat;
    }
  }
  return null;
}
