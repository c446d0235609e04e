/**
 * The attack on a colony that has defending ships. Mines, dome, trophies and capture are the same whether the tick
 * battle or the round battle decides the fight.
 */
import { countedText, msg, tИмя } from '../../lang';
import { colonyDefBonus } from '../economy';
import { addMessage, G, getPlayer } from '../state';
import type { Player, Star } from '../state/party-records';
import { достижБой } from '../threats';
import { canFightOn, livingShips, датьОпыт, очиститьЭффектыБоя } from './battle-damage';
import { фазаЖурнала } from './battle-journal';
import type { BattleReport, BattleSide } from './battle-records';
import { type BattleOpening, openBattle, reportBattle, завершитьСнимкиБоя } from './battle-report';
import { domeField, fightRounds, preemptiveVolleys, type RoundBattle, shipsUnderDome } from './battle-rounds';
import {
  raidKey,
  removeFallen,
  resultSlots,
  rewardWinners,
  takeTrophy,
  платаЗаПиратов,
} from './battle-spoils';
import { type TickBattleSummary, бойТиками, минныйЗалпТиками } from './battle-ticks';
import { isArmed } from './battle-volley';
import type { CombatSide } from './boy-tikami/combat-design';
import { captureColony } from './capture';
import { rememberDefeat } from './defeat-memory';
import type { Ship } from './fleet-records';

const SIEGE_EXPERIENCE = 1;

interface ColonyBattle extends RoundBattle {
  star: Star;
  attacker: Player;
  defender: Player;
  defence: number;
}

interface Losses {
  attackers: Ship[];
  defenders: Ship[];
}

/** Both lists hold living ships: the attackers of one power, the defenders of the star's owner. */
export function runBattle(star: Star, attackerShips: readonly Ship[], defenderShips: readonly Ship[]): void {
  const attacker = getPlayer(attackerShips[0]?.ownerId);
  const defender = getPlayer(star.ownerId ?? defenderShips[0]?.ownerId);
  if (!attacker || !defender) return;
  const participants = [...attackerShips, ...defenderShips];
  очиститьЭффектыБоя(participants);
  if (!attacker.isPirate && !defender.isPirate && attacker !== defender) G.последняяДракаДержав = G.turn;

  const opening = openBattle(star, attacker, defender, attackerShips, defenderShips);
  const battle: ColonyBattle = {
    star,
    attackers: [...attackerShips],
    defenders: [...defenderShips],
    attacker,
    defender,
    journal: opening.journal,
    defence: star.colony ? colonyDefBonus(star.colony) : 0,
  };
  фазаЖурнала(battle.journal, 'opening');
  const mines = setOffMines(battle);
  const dome = raiseDome(battle, opening);
  preemptiveVolleys(battle);
  const ticks = fight(battle);

  const fallen = removeFallen();
  const losses: Losses = {
    attackers: fallen.filter((ship) => ship.ownerId === attacker.id),
    defenders: fallen.filter((ship) => ship.ownerId !== attacker.id),
  };
  очиститьЭффектыБоя(participants);
  const platforms = ticks?.батареи ?? [];
  const fallenPlatforms = platforms.filter(({ hp }) => hp <= 0).length;
  const lost = [losses.attackers.length, losses.defenders.length + fallenPlatforms] as const;
  const { outcome, rewarded, resultText, captured } = settle(battle, losses, lost, ticks?.winner ?? null);
  addMessage(resultText, { pid: attacker.id, starId: star.id });
  завершитьСнимкиБоя([...opening.attackerShips, ...opening.defenderShips], participants);
  rewardWinners(rewarded);

  for (const platform of platforms) {
    const hpAfter = Math.max(0, platform.hp);
    opening.defenderShips.push({ ...platform, hp: platform.maxHp, hpAfter, destroyed: hpAfter <= 0 });
  }
  reportBattle(opening, {
    destroyedAtt: lost[0],
    destroyedDef: lost[1],
    defHasSatDefense: battle.defence > 0 && !platforms.length,
    ...tickFields(ticks),
    mines,
    ...dome,
    capturedColonizers: captured,
    outcome,
    resultText,
  });
}

/** Returns how many mines to show. */
function setOffMines(battle: ColonyBattle): number {
  const mines = минныйЗалпТиками(battle.star.colony, battle.defender, battle.attackers, battle.journal);
  if (mines) battle.attackers = livingShips(battle.attackers);
  return mines;
}

/** Shares the colony's dome among its ships for this battle. */
function raiseDome(
  battle: ColonyBattle,
  opening: BattleOpening,
): Pick<BattleReport, 'shieldMax' | 'shieldShips'> {
  const total = domeField(battle.star.colony, battle.defender);
  const covered = total > 0 ? shipsUnderDome(battle.defenders) : [];
  const share = total / covered.length;
  // Ships without a share carry 0, which tells that the dome is dealt out.
  for (const ship of battle.defenders) ship.shield = 0;
  for (const ship of covered) {
    ship.shield = share;
    ship.shieldMax = share;
  }
  const shields = new Map(battle.defenders.map((ship) => [ship.id, ship.shield]));
  for (const snapshot of opening.defenderShips) snapshot.shield = shields.get(snapshot.id);
  return { shieldMax: total, shieldShips: covered.length };
}

/** The tick battle where it can take this fight, else rounds with the planet's guns. */
function fight(battle: ColonyBattle): TickBattleSummary | null {
  const { star, attackers, defenders, journal, defence } = battle;
  // Nobody shoots at unarmed ships in the tick battle: alone they would besiege the colony for ever.
  const isHarmless = attackers.length > 0 && !attackers.some(isArmed);
  const ticks = isHarmless
    ? null
    : бойТиками(star, attackers, defenders, journal, { мины: false, оборона: defence });
  if (!ticks) {
    fightRounds(battle);
    return null;
  }
  battle.attackers = livingShips(attackers);
  battle.defenders = livingShips(defenders);
  return ticks;
}

function settle(
  battle: ColonyBattle,
  losses: Losses,
  /** Attackers and defenders, with the colony's platforms. */
  lost: readonly [number, number],
  engineWinner: CombatSide | null,
): { outcome: BattleSide; rewarded: readonly Ship[]; resultText: string; captured: number } {
  const { star, attacker, defender, attackers, defenders } = battle;
  const all = [...losses.attackers, ...losses.defenders];
  const attackersStand = canFightOn(attackers);
  // Unarmed hulls sit out the tick battle: one that is left neither takes a colony from its platforms nor holds one.
  const defendersStand = engineWinner === null ? canFightOn(defenders) : engineWinner === 1;

  if (attackersStand && !defendersStand) {
    платаЗаПиратов(all, attacker.id, star);
    const captured = captureColonizers(defenders, attacker, defender, star);
    if (star.colony) captureColony(star, attacker);
    достижБой(attacker.id, losses.defenders, defender);
    const key = raidKey(attacker, 'fleet') ?? 'battle.tookColony';
    return {
      outcome: 'attacker',
      rewarded: attackers,
      resultText: msg(key, resultSlots(attacker, defender, star, ...lost)),
      captured,
    };
  }

  const slots = resultSlots(defender, attacker, star, ...lost);
  if (!attackersStand) {
    платаЗаПиратов(all, defender.id, star);
    const captured = captureColonizers(attackers, defender, attacker, star);
    достижБой(defender.id, losses.attackers, attacker);
    rememberDefeat(attacker, star);
    return { outcome: 'defender', rewarded: defenders, resultText: msg('battle.repelled', slots), captured };
  }

  датьОпыт(defenders, SIEGE_EXPERIENCE);
  return { outcome: 'defender', rewarded: [], resultText: msg('battle.siegeHeld', slots), captured: 0 };
}

/** The loser's settlers pass to the winner where they stand; returns how many. Pirates take none. */
function captureColonizers(losers: readonly Ship[], winner: Player, loser: Player, star: Star): number {
  if (winner.isPirate) return 0;
  const taken = losers.filter((ship) => ship.colonizer && ship.hp > 0);
  if (!taken.length) return 0;
  for (const ship of taken) takeTrophy(ship, winner.id);
  const count = taken.length;
  const slots = { кто: tИмя(winner.name), n: count, у: tИмя(loser.name) };
  addMessage(countedText('log.colonizersCaptured', count, slots), { pid: winner.id, starId: star.id });
  return count;
}

function tickFields(
  ticks: TickBattleSummary | null,
): Pick<BattleReport, 'участники' | 'тики' | 'исходДвижка' | 'заходов'> {
  return {
    участники: ticks?.участники ?? null,
    тики: ticks?.лента ?? null,
    исходДвижка: ticks?.outcome ?? null,
    заходов: ticks?.заходов ?? null,
  };
}
