/**
 * The bridge between the party's ships and the tick battle. A battle runs in passes; whoever is left after a pass
 * that ran out of time fights on, and fires harder. The same party gives the same battle on every machine, whether
 * or not it is recorded.
 */
import { admiralEff } from '../content';
import { colonyDefBonus } from '../economy';
import { host } from '../host';
import { clamp, G, getPlayer, settings, артефактДержавы } from '../state';
import type { Colony, Player, Star } from '../state/party-records';
import { applyDamage, livingShips } from './battle-damage';
import { спутникиОбороны } from './battle-looks';
import { ТИК_ШКАЛА_ПРОЧНОСТИ, платформыОбороны } from './battle-platforms';
import type { BattleJournal, BattleTape, DefenceSnapshot, FighterName } from './battle-records';
import { TRAINING_PER_EXPERIENCE, лентаБоя } from './battle-report';
import { domeField, mineFieldDamage, shipsUnderDome } from './battle-rounds';
import { type FighterLink, leftInGame, TICKS_PER_ROUND, записьТиковогоБоя } from './battle-tick-recording';
import { CombatBlueprintAdapter } from './boy-tikami/blueprint-adapter';
import type { CombatDesign, CombatSide } from './boy-tikami/combat-design';
import type { CombatResult } from './boy-tikami/combat-records';
import { SpatialCombat } from './boy-tikami/spatial-combat';
import type { Ship } from './fleet-records';
import { shipAttackMult } from './ships';

/** Ticks of a pass. Lower it to see long battles run in several passes. */
export let ТИК_ЗАХОД = 600;
export function setTickPass(ticks: number): void {
  ТИК_ЗАХОД = ticks;
}

const ПРЕДЕЛ_ЗАХОДОВ = 60;
/** How many times harder everybody fires after a pass that ran out of time. */
const НАПОР = 1.8;

/** How many mines the battle screen shows going off. */
const FEWEST_MINES = 3;
const MOST_MINES = 9;

const SEED_LIMIT = 2147483647;
const PASS_SEED_STEP = 7919;
const SIDE_IDS = 100000;
const FIRST_PLATFORM = 900000;

/** What the engine accepts. */
const MOST_HP = 100000;
const MOST_ARMOUR = 500;
const LEAST_FACTOR = 100;
const MOST_FACTOR = 10000;

/** How far a bonus on a ship's hit points can go. */
const LEAST_BOOST = 0.2;
const MOST_BOOST = 5;

export interface TickBattleOptions {
  /** False: the colony's mines have gone off already. */
  мины?: boolean;
  /** The colony's defence, if the caller knows it. */
  оборона?: number;
  раундОтсчёта?: number;
}

export interface TickBattleSummary extends CombatResult {
  outcome: 'win' | 'mutual';
  /** Time ran out for good, and the weaker side was counted as lost. */
  последняяЧерта: boolean;
  заходов: number;
  лента: BattleTape | null;
  мин: number;
  платформ: number;
  батареи: DefenceSnapshot[];
  участники: FighterName[];
  щит: number;
}

export function тиковыйБойВключён(): boolean {
  return Boolean(settings?.бойТиками ?? G?.бойТиками);
}

/** The engine's code files may be missing in an installed copy. */
export function тиковыйБойДоступен(): boolean {
  return тиковыйБойВключён() && Boolean(SpatialCombat) && Boolean(CombatBlueprintAdapter);
}

/** The seed of the next pass at a star; every call counts one further. */
export function посевБоя(star: Star | null | undefined): number {
  const battle = G ? (G.__номерБоя ?? 0) + 1 : 0;
  if (G) G.__номерБоя = battle;
  const text = `${star?.id ?? ''}|${G?.turn ?? 0}|${battle}`;
  let hash = 2166136261;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16777619);
  return (hash >>> 0) % SEED_LIMIT || 1;
}

/** Sets off the colony's mine field; returns how many mines to show. */
export function минныйЗалпТиками(
  colony: Colony | null | undefined,
  owner: Player | null | undefined,
  attackers: readonly Ship[],
  journal?: BattleJournal | null,
): number {
  const damage = mineFieldDamage(colony, owner);
  if (!(damage > 0) || !attackers.length) return 0;
  applyDamage(attackers, damage, journal);
  return Math.max(FEWEST_MINES, Math.min(MOST_MINES, 2 * attackers.length));
}

/**
 * Fights the battle and leaves the ships with what hit points remain. Null when the engine can't take it; then
 * nothing has happened but, if asked for, the mines.
 */
export function бойТиками(
  star: Star | null | undefined,
  attackerShips: readonly Ship[],
  defenderShips: readonly Ship[],
  journal?: BattleJournal | null,
  options: TickBattleOptions = {},
): TickBattleSummary | null {
  if (!тиковыйБойДоступен()) return null;
  if (![...attackerShips, ...defenderShips].every(isAccepted)) return null;

  const colony = star?.colony ?? null;
  const owner = getPlayer(colony ? colony.ownerId : defenderShips[0]?.ownerId);
  const mines = options.мины === false ? 0 : минныйЗалпТиками(colony, owner, attackerShips, journal);
  const attackers = mines ? livingShips(attackerShips) : attackerShips;

  const dome = domeShares(colony, owner, defenderShips);
  const links = new Map<number, FighterLink>();
  const fighters = [
    ...enlist(attackers, 0, new Map(), links),
    ...enlist(defenderShips, 1, dome.shares, links),
  ];
  if (!fighters.length) return null;
  const участники = [...links.values()].map((link) => link.наш.id);

  const defence = options.оборона ?? (colony ? colonyDefBonus(colony) : 0);
  const platforms = платформыОбороны(defence, FIRST_PLATFORM);
  const батареи = platforms.length ? enlistPlatforms(platforms, defence, star, owner, links) : [];

  const fought = fightPasses([...fighters, ...platforms], star, links, journal, options.раундОтсчёта ?? 0);
  if (!fought) return null;
  writeBack(fought.left, links, defenderShips);
  return { ...fought.summary, мин: mines, платформ: platforms.length, батареи, участники, щит: dome.total };
}

/** One unfit ship keeps the whole battle from the engine, so that no ship is left out unseen. */
function isAccepted(ship: Ship): boolean {
  return !ship.blueprintSnapshot || ship.hp <= 0 || designOf(ship, 0, 0) !== null;
}

function designOf(ship: Ship, id: number, side: CombatSide): CombatDesign | null {
  try {
    return CombatBlueprintAdapter.fromShip(ship, { id, side, stance: 'line' });
  } catch {
    return null;
  }
}

/** What is left of the dome if it was dealt out, be it nothing; else it is dealt out now, without marking the ships. */
function domeShares(
  colony: Colony | null,
  owner: Player | null,
  defenders: readonly Ship[],
): { total: number; shares: Map<Ship, number> } {
  if (defenders.some((ship) => ship.shield !== undefined)) {
    const shares = new Map(defenders.map((ship) => [ship, ship.shield ?? 0]));
    return { total: defenders.reduce((sum, ship) => sum + (ship.shield ?? 0), 0), shares };
  }
  const total = domeField(colony, owner);
  const covered = total > 0 ? shipsUnderDome(defenders) : [];
  return { total, shares: new Map(covered.map((ship) => [ship, total / covered.length])) };
}

/** The armed ships of a side as fighters. */
function enlist(
  ships: readonly Ship[],
  side: CombatSide,
  dome: ReadonlyMap<Ship, number>,
  links: Map<number, FighterLink>,
): CombatDesign[] {
  const fighters: CombatDesign[] = [];
  ships.forEach((ship, i) => {
    const blueprint = ship.blueprintSnapshot;
    if (!blueprint || ship.hp <= 0 || ship.colonizer || blueprint.colonizer || !(blueprint.weaponCount > 0))
      return;
    const fighter = designOf(ship, side * SIDE_IDS + i + 1, side);
    if (!fighter) return;
    const hull = trainedFighter(fighter, ship);
    const shield = Math.round((dome.get(ship) ?? 0) * ТИК_ШКАЛА_ПРОЧНОСТИ);
    const hp = hull.hp + shield;
    const currentHpMilli = hull.currentHpMilli + shield * 1000;
    fighters.push({ ...hull, hp, currentHpMilli });
    links.set(hull.id, {
      наш: ship,
      корпус: hull.hp,
      щит: shield,
      hullAtStart: hull.currentHpMilli,
      вошёл: currentHpMilli,
    });
  });
  return fighters;
}

/** Adds what the crew, the admiral and the power bring to the bare design. */
function trainedFighter(fighter: CombatDesign, ship: Ship): CombatDesign & { currentHpMilli: number } {
  const designHp = ship.stats?.hp > 0 ? ship.stats.hp : ship.maxHp;
  const boost = clamp(ship.maxHp / Math.max(1, designHp), LEAST_BOOST, MOST_BOOST);
  const hp = clamp(Math.round(fighter.hp * boost), 1, MOST_HP);
  const health = Math.min(1, ship.hp / Math.max(1, ship.maxHp));
  const entered = { ...fighter, hp, currentHpMilli: Math.max(1, Math.floor(hp * 1000 * health)) };
  const owner = getPlayer(ship.ownerId);
  if (!owner) return entered;
  const training = 1 + (ship.exp || 0) * TRAINING_PER_EXPERIENCE;
  const armour = Math.round(fighter.armor * (1 + артефактДержавы(owner, 'fleetDefMult')));
  return {
    ...entered,
    atkMilli: milli(shipAttackMult(ship, owner)),
    aimMilli: milli(training + admiralEff(ship, 'attack')),
    dodgeMilli: milli(training + admiralEff(ship, 'speed')),
    armor: clamp(armour, 0, MOST_ARMOUR),
  };
}

function enlistPlatforms(
  platforms: readonly CombatDesign[],
  defence: number,
  star: Star | null | undefined,
  owner: Player | null,
  links: Map<number, FighterLink>,
): DefenceSnapshot[] {
  const looks = спутникиОбороны(defence, owner, star?.colony);
  return platforms.map((platform, i) => {
    const maxHp = Math.max(1, Math.round(platform.hp / ТИК_ШКАЛА_ПРОЧНОСТИ));
    const entry: DefenceSnapshot = {
      ...looks[i],
      id: `defence:${star?.id ?? 'x'}:${i}`,
      ownerId: owner?.id ?? null,
      weaponId: platform.weapons[0] ?? 0,
      shield: 0,
      hp: maxHp,
      maxHp,
    };
    const full = platform.hp * 1000;
    links.set(platform.id, { наш: entry, корпус: platform.hp, щит: 0, hullAtStart: full, вошёл: full });
    return entry;
  });
}

type Passes = {
  summary: Omit<TickBattleSummary, 'мин' | 'платформ' | 'батареи' | 'участники' | 'щит'>;
  /** Hit points left to every fighter, in thousandths. */
  left: Map<number, number>;
};

function fightPasses(
  fighters: CombatDesign[],
  star: Star | null | undefined,
  links: Map<number, FighterLink>,
  journal: BattleJournal | null | undefined,
  firstRound: number,
): Passes | null {
  const tape = journal ? лентаБоя() : null;
  const left = new Map<number, number>();
  let current = fighters;
  let round = firstRound;
  let tick = 0;
  let closeIn = false;
  for (let pass = 0; ; pass++) {
    const seed = (посевБоя(star) + pass * PASS_SEED_STEP) % 2 ** 32;
    const result = simulatePass(current, seed, Boolean(journal));
    // Only the first pass can be refused: the later ones hold fighters that were accepted.
    if (!result) return null;
    for (const { id, hp } of result.survivors) left.set(id, hp);
    записьТиковогоБоя(result, links, journal, round, tape, tick);
    round += Math.max(1, Math.ceil(result.lastTick / TICKS_PER_ROUND));
    tick += result.lastTick + 1;

    const ended = { заходов: pass + 1, лента: tape, lastTick: round * TICKS_PER_ROUND };
    if (result.outcome !== 'timeout') {
      return { summary: { ...result, outcome: result.outcome, ...ended, последняяЧерта: false }, left };
    }
    closeIn ||= result.impacts === 0;
    current = current.filter(({ id }) => left.get(id)! > 0).map((fighter) => fightOn(fighter, left, closeIn));
    for (const [id, hp] of left) links.get(id)!.вошёл = Math.max(1, hp);
    const bothStand = current.some(({ side }) => side === 0) && current.some(({ side }) => side === 1);
    if (bothStand && pass + 1 < ПРЕДЕЛ_ЗАХОДОВ) continue;

    const winner = drawFinalLine(current, left);
    host.зап?.('бой', `последняя черта: заходов ${pass + 1}`);
    return { summary: { ...result, outcome: 'win', winner, ...ended, последняяЧерта: true }, left };
  }
}

function simulatePass(fighters: CombatDesign[], seed: number, log: boolean): CombatResult | null {
  try {
    return SpatialCombat.simulate(fighters, { seed, log, maxTicks: ТИК_ЗАХОД });
  } catch {
    return null;
  }
}

function fightOn(fighter: CombatDesign, left: ReadonlyMap<number, number>, closeIn: boolean): CombatDesign {
  return {
    ...fighter,
    currentHpMilli: left.get(fighter.id),
    atkMilli: clamp(Math.round((fighter.atkMilli ?? 1000) * НАПОР), LEAST_FACTOR, MOST_FACTOR),
    stance: closeIn && fighter.speed > 0 ? 'assault' : fighter.stance,
  };
}

/** No battle ends as a draw on time: the weaker side is lost, the attackers on equal strength. */
function drawFinalLine(fighters: readonly CombatDesign[], left: Map<number, number>): CombatSide {
  const strength = [0, 0];
  for (const { id, side } of fighters) strength[side] += left.get(id)!;
  const weaker = strength[0] <= strength[1] ? 0 : 1;
  for (const { id, side } of fighters) if (side === weaker) left.set(id, 0);
  return weaker === 0 ? 1 : 0;
}

function writeBack(
  left: ReadonlyMap<number, number>,
  links: ReadonlyMap<number, FighterLink>,
  defenders: readonly Ship[],
): void {
  for (const [id, link] of links) link.наш.hp = leftInGame(link, left.get(id) ?? 0).hp;
  for (const ship of defenders) if (ship.shield) ship.shield = 0;
}

/** A factor in thousandths, as far as the engine accepts it. */
function milli(factor: number): number {
  return clamp(Math.round(factor * 1000), LEAST_FACTOR, MOST_FACTOR);
}
