/**
 * The names of stars and powers that the game itself gave, in the player's language. A party keeps names as texts, so
 * one begun in another language has them rewritten. What a player has typed stays.
 */
import { msg, presentNames, russianNames } from '../../lang';
import { STAR_NAMES } from '../content';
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
