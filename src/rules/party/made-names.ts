/**
 * The names that the game itself gave to the stars and powers of a network party, in the player's language: the
 * server keeps them as texts in one language for all. What a player has typed stays.
 */
import { msg, presentNames, russianNames } from '../../lang';
import { STAR_NAMES } from '../content';
import { starKindOf } from '../state';
import type { GameState, Seat } from '../state/party-records';

/** What stars are called once the list of names is used up. */
const SPARE_STAR = /^(?:СИСТЕМА|SYSTEM) (\d+)$/;
/** Powers of one race are told apart by a number. */
const NUMBERED = /^(.*?)( (?:[IVX]+|\d+))?$/s;

export function translateMadeNames({ galaxy, players, battleReports = [] }: GameState): void {
  const starNames = presentNames('star', [...STAR_NAMES.entries()]);
  for (const star of galaxy.stars) {
    const [, n] = SPARE_STAR.exec(star.name) ?? [];
    star.name = n ? msg('star.spareName', { n }) : (starNames.get(star.name) ?? star.name);
    star.lore.tempName = starKindOf(star);
  }

  const races = russianNames('RACES');
  for (const player of players) {
    const raceNames = presentNames(
      'race',
      races.filter(([id]) => id === player.race),
    );
    const [, name, number = ''] = NUMBERED.exec(player.name) ?? [];
    const present = raceNames.get(name);
    if (present) player.name = present + number;
  }

  // Battles that are still to be shown name the place and both sides.
  for (const report of battleReports) {
    const nameOf = (seat: Seat) => players.find(({ id }) => id === seat)?.name;
    report.starName = galaxy.stars.find(({ id }) => id === report.starId)?.name ?? report.starName;
    report.attackerName = nameOf(report.attackerId) ?? report.attackerName;
    report.defenderName = nameOf(report.defenderId) ?? report.defenderName;
  }
}
