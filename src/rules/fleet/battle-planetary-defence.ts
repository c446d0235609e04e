/** The attack on a colony that has no ships, only its militia and defence buildings. */
import { msg, tИмя } from '../../lang';
import { colonyDefBonus } from '../economy';
import { addMessage, getPlayer } from '../state';
import type { Player, Seat, Star } from '../state/party-records';
import { достижБой } from '../threats';
import { очиститьЭффектыБоя } from './battle-damage';
import { спутникиОбороны } from './battle-looks';
import type { DefenceSnapshot } from './battle-records';
import { openBattle, reportBattle, завершитьСнимкиБоя } from './battle-report';
import { batteryHp, duelWithBattery } from './battle-rounds';
import { raidKey, removeFallen, rewardWinners } from './battle-spoils';
import { rememberDefeat } from './defeat-memory';
import type { Ship } from './fleet-records';

/** True when the attackers won; the caller then captures or raids the colony. */
export function fightPlanetaryDefense(star: Star, attackerShips: readonly Ship[], attOwner: Seat): boolean {
  const attacker = getPlayer(attOwner);
  const defender = getPlayer(star.ownerId);
  const colony = star.colony;
  // Without both powers and a colony nothing is fought, and the caller gets the same answer as for
  // a repelled attack.
  if (!attacker || !defender || !colony) return false;
  очиститьЭффектыБоя(attackerShips);

  const defence = colonyDefBonus(colony);
  const full = batteryHp(defence);
  // One battery stands for the whole defence. It borrows the look of the first piece, and the
  // later fields must override it: a defence of 100 is drawn as three pieces of 100 hit points,
  // while the battery has all 300.
  const battery: DefenceSnapshot = {
    ...спутникиОбороны(defence, defender, colony)[0],
    id: `defence:${star.id}`,
    ownerId: defender.id,
    hp: full,
    maxHp: full,
  };
  const opening = openBattle(star, attacker, defender, attackerShips, []);
  // The duel lowers `battery.hp` in place, and the lines below read the result from there.
  const survivors = duelWithBattery(attackerShips, attacker, defence, battery, opening.journal);

  const losses = removeFallen(attacker.id);
  const batteryFell = battery.hp <= 0;
  // The battery still fires in the round that silences it, so both sides can perish together; the
  // colony then holds. It also holds when the rounds run out first.
  const won = batteryFell && survivors.length > 0;
  достижБой(won ? attacker.id : defender.id, losses, attacker);
  const resultText = won ? victoryLine(star, attacker, losses.length) : mourn(star, attacker, losses.length);
  addMessage(resultText, { pid: attacker.id, starId: star.id });
  завершитьСнимкиБоя(opening.attackerShips, attackerShips);
  if (won) rewardWinners(survivors);
  очиститьЭффектыБоя(attackerShips);

  // The battery is entered by hand, because completing the snapshots skips pieces marked `sat`.
  // Its `hp` is set back to full, since the duel has used it up, and `hpAfter` keeps the end. This
  // must precede the report, which takes the list over.
  opening.defenderShips = [{ ...battery, hp: full, hpAfter: battery.hp, destroyed: batteryFell }];
  reportBattle(opening, {
    destroyedAtt: losses.length,
    destroyedDef: batteryFell ? 1 : 0,
    defHasSatDefense: true,
    outcome: won ? 'attacker' : 'defender',
    resultText,
  });
  return won;
}

function victoryLine(star: Star, attacker: Player, lost: number): string {
  const key = raidKey(attacker, 'defence') ?? 'battle.tookUndefended';
  return msg(key, { кто: tИмя(attacker.name), где: star.name, потА: lost });
}

/**
 * Besides giving the text it records the defeat, so call it once for each lost attack.
 */
function mourn(star: Star, attacker: Player, lost: number): string {
  rememberDefeat(attacker, star);
  return msg('log.laserDefence', { где: star.name, кто: tИмя(attacker.name), n: lost });
}
