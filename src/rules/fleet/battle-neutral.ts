/** The clash of two fleets where no colony takes part: at a free star, or head-on between the stars. */
import { msg } from '../../lang';
import { addMessage, G, getPlayer, человекНаМесте } from '../state';
import type { Player, Seat, Star } from '../state/party-records';
import { достижБой } from '../threats';
import { очиститьЭффектыБоя } from './battle-damage';
import { фазаЖурнала } from './battle-journal';
import type { BattleSide } from './battle-records';
import { openBattle, reportBattle, завершитьСнимкиБоя } from './battle-report';
import { fightRounds, preemptiveVolleys, type RoundBattle } from './battle-rounds';
import {
  removeFallen,
  resultSlots,
  rewardWinners,
  всеБезоружные,
  окружитьКолонизаторы,
  платаЗаПиратов,
} from './battle-spoils';
import { announceSettlers, tryColonize } from './colonisation';
import type { Ship } from './fleet-records';

/**
 * The first seat defends, the second attacks; `byOwner` lists their ships here. The callers see to it that the two
 * are at war.
 */
export function runNeutralClash(
  star: Star,
  ownerIds: readonly Seat[],
  byOwner: Readonly<Record<Seat, readonly Ship[]>>,
): void {
  // Seat 0 of the list becomes the defender, seat 1 the attacker. The ship lists are copied
  // because the round battle needs lists of its own, and a seat without an entry counts as having
  // no ships.
  const [defender, attacker] = [getPlayer(ownerIds[0]), getPlayer(ownerIds[1])];
  const defenders = [...(byOwner[ownerIds[0]] ?? [])];
  const attackers = [...(byOwner[ownerIds[1]] ?? [])];
  if (!defender || !attacker) return;
  // This list is fixed before the first volley. The lists in `battle` are replaced as ships fall,
  // so the clean-up and the snapshots at the end need this one to reach the fallen as well.
  const participants = [...attackers, ...defenders];
  очиститьЭффектыБоя(participants);

  // Exactly one side is unarmed, so there is no battle and no report: the unarmed ships are handed
  // over with the id of the armed side's owner. Two armed fleets, or two unarmed ones, go on
  // below.
  if (всеБезоружные(attackers) !== всеБезоружные(defenders)) {
    const [meek, winner] = всеБезоружные(defenders) ? [defenders, attacker] : [attackers, defender];
    окружитьКолонизаторы(star, meek, winner.id);
    return;
  }

  // Must come before any shot, since the snapshots copy the hit points the ships have at this
  // moment. The journal is null when neither side has a human seat.
  const opening = openBattle(star, attacker, defender, attackers, defenders);
  const battle: RoundBattle = { attackers, defenders, attacker, defender, journal: opening.journal };
  фазаЖурнала(opening.journal, 'opening');
  preemptiveVolleys(battle);
  fightRounds(battle);

  const fallen = removeFallen();
  const lostAttackers = fallen.filter((ship) => ship.ownerId === attacker.id);
  const lostDefenders = fallen.filter((ship) => ship.ownerId === defender.id);
  // `settle` reads who is left in `battle`, so it has to follow the rounds.
  const { outcome, winner, rewarded, resultText } = settle(
    battle,
    star,
    attacker,
    defender,
    lostAttackers,
    lostDefenders,
  );
  addMessage(resultText, { pid: attacker.id, starId: star.id });
  // Matches snapshots to ships by id and reads their hit points, so they show the fleets as the
  // volleys left them, before the winners are rewarded.
  завершитьСнимкиБоя([...opening.attackerShips, ...opening.defenderShips], participants);
  rewardWinners(rewarded);
  reportBattle(opening, {
    destroyedAtt: lostAttackers.length,
    destroyedDef: lostDefenders.length,
    defHasSatDefense: false,
    outcome,
    resultText,
  });
  платаЗаПиратов([...lostAttackers, ...lostDefenders], winner.id, star);
  очиститьЭффектыБоя(participants);
  // A draw counts as the defender's success, so in that case the defender's remaining ships are
  // the ones looked at for settlers.
  settleFreeStar(star, winner, outcome === 'attacker' ? battle.attackers : battle.defenders);
}

/**
 * Judges by the lists that the rounds left behind. With 3 attackers and 0 defenders the attacker
 * wins; with 0 and 0 the first test fails, the second holds and the defender wins; with 3 and 2 it
 * is a draw.
 */
function settle(
  battle: RoundBattle,
  star: Star,
  attacker: Player,
  defender: Player,
  lostAttackers: Ship[],
  lostDefenders: Ship[],
): { outcome: BattleSide; winner: Player; rewarded: readonly Ship[]; resultText: string } {
  const losses = [lostAttackers.length, lostDefenders.length] as const;
  if (!battle.defenders.length && battle.attackers.length) {
    достижБой(attacker.id, lostDefenders, defender);
    const key = G.__встречныйБой ? 'battle.wonInVoid' : 'battle.wonNeutral';
    const resultText = msg(key, resultSlots(attacker, defender, star, ...losses));
    return { outcome: 'attacker', winner: attacker, rewarded: battle.attackers, resultText };
  }
  if (!battle.attackers.length) {
    достижБой(defender.id, lostAttackers, attacker);
    const key = G.__встречныйБой ? 'battle.heldInVoid' : 'battle.heldNeutral';
    const resultText = msg(key, resultSlots(defender, attacker, star, ...losses));
    return { outcome: 'defender', winner: defender, rewarded: battle.defenders, resultText };
  }
  // Both sides still have ships. The outcome is booked for the defender, yet nobody is rewarded.
  // Two lost attackers and one lost defender end the line with "(2 / 1)".
  const resultText = `${msg('log.skirmishDraw', { где: star.name })} (${losses.join(' / ')})`;
  return { outcome: 'defender', winner: defender, rewarded: [], resultText };
}

/**
 * The winner's settlers found a colony at once; a human is told and founds it himself; raiders settle nowhere. After
 * a battle on the way most ships fly on, and only those that stay are worth telling of.
 */
function settleFreeStar(star: Star, winner: Player, survivors: readonly Ship[]): void {
  // One settler ship is enough, the first in the list that is still alive. A star that already has
  // an owner is left as it is.
  const colonizer = survivors.find((ship) => ship.colonizer && ship.hp > 0);
  if (!colonizer || star.ownerId !== null) return;
  if (человекНаМесте(winner.id)) {
    if (!G.__встречныйБой) announceSettlers(star, winner.id);
  } else if (winner.isAI) {
    tryColonize(colonizer, star, winner);
  }
}
