/** Fleets at a star, and those of others that left it or are coming. */
import { countedText, html, type Markup, msg, NO_MARKUP, t, tИмя } from '../../lang';
import { yearsText } from '../../rules/economy';
import { groupByOwner, groupShips, type Ship, yearsToArrive } from '../../rules/fleet';
import { G, getPlayer, getStar, type Seat, type Star, shipsAt, моёМесто } from '../../rules/state';
import { флотыСкрытыОт } from '../../rules/threats';
import { infoLine } from './info-line';

/**
 * The player's own ships in flight are dropped before the split, so the two travel lists hold
 * foreign ones only. A ship on its way from here appears under departures, one bound for here
 * under arrivals.
 */
export function fleetIntel(star: Star): Markup {
  const me = моёМесто();
  const foreign = G.ships.filter((ship) => ship.travel && ship.ownerId !== me);
  const leaving = foreign.filter(({ travel }) => travel?.fromId === star.id);
  const coming = foreign.filter(({ travel }) => travel?.toId === star.id);
  // Hiding covers the ships in orbit alone; those leaving and coming are listed either way.
  return html`${флотыСкрытыОт(star, me) ? NO_MARKUP : inOrbit(star)}${departures(leaving)}${arrivals(coming)}`;
}

/**
 * The player's own ships are counted here too, under a label of their own, and each owner gets one
 * line with the number of ships in the owner's colour.
 */
function inOrbit(star: Star): Markup {
  const lines = byOwner(shipsAt(star.id)).map(([seat, ships]) => {
    const owner = getPlayer(seat);
    const label =
      seat === моёМесто() ? t('star.yourFleet') : msg('star.theirFleet', { кто: tИмя(owner?.name) });
    return infoLine(label, html`<span style="color:${owner?.color}">${ships.length}</span>`);
  });
  return html`${lines}`;
}

function departures(ships: readonly Ship[]): Markup {
  if (!ships.length) return NO_MARKUP;
  // Owner and destination together make the key. Three ships of one owner, two bound for one star
  // and one for another, give two lines. All ships of a group therefore share the target read from
  // its first one.
  const groups = groupShips(ships, ({ ownerId, travel }) => `${ownerId} ${travel?.toId}`);
  const lines = [...groups.values()].map((group) => {
    const target = getStar(group[0].travel?.toId);
    // The target's name appears only if this seat has explored it. The mark and the red tone for
    // the player's own star do not depend on that.
    const isKnown = target?.explored[моёМесто()];
    const isMine = target?.ownerId === моёМесто();
    const name = isKnown ? target?.name : t('star.unknownDest');
    return infoLine(
      `→ ${name}${isMine ? ` ${t('star.youMark')}` : ''}`,
      shipsAndYears(group),
      isMine ? 'red' : 'dim',
    );
  });
  return html`<h3 class="st-heading">${t('map.fleetsLeft')}</h3>${lines}`;
}

function arrivals(ships: readonly Ship[]): Markup {
  if (!ships.length) return NO_MARKUP;
  // Grouped by owner alone, since the destination is this star for all of them.
  const lines = byOwner(ships).map(([seat, group]) => {
    const owner = getPlayer(seat);
    return infoLine(
      html`<span style="color:${owner?.color}">${tИмя(owner?.name)}</span>`,
      shipsAndYears(group),
    );
  });
  return html`<h3 class="st-heading">${t('map.incoming')}</h3>${lines}`;
}

function byOwner(ships: readonly Ship[]): [Seat, Ship[]][] {
  // Sorted by seat number, so the lines keep their order when the ships change places in the
  // party's list.
  return [...groupByOwner(ships)].sort(([a], [b]) => a - b);
}

/**
 * The slowest ship gives the years: two ships that need 2 and 5 years read as two ships in 5. The
 * list must not be empty, as Math.max of nothing is −Infinity; departures and arrivals return
 * early for that reason.
 */
function shipsAndYears(ships: readonly Ship[]): string {
  return msg('star.shipsEta', {
    n: ships.length,
    корслово: countedText('fv.ship', ships.length),
    лет: yearsText(Math.max(...ships.map(yearsToArrive))),
  });
}
