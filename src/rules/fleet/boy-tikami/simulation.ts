/**
 * The tick battle: two sides of measured designs fight on a field until one is gone or time runs out. It is a pure
 * function of its inputs in whole numbers, so it ends the same on every machine; it reads nothing of the party.
 *
 * The first battle of a session runs before its code is compiled, and there `for … of` allocates for every item: the
 * loops that run each tick count by index.
 */
import { SpaceCombatData } from './combat-data';
import { type CombatDesign, combatWeapons } from './combat-design';
import type {
  Combat,
  CombatFighter,
  CombatFrame,
  CombatMount,
  CombatOptions,
  CombatResult,
} from './combat-records';
import { fireMounts } from './firing';
import { landHits } from './hits';
import { isWholeIn } from './integer-math';
import { desiredRange, moveFighters, placeSides } from './positions';
import { flyProjectiles, interceptMissiles, landProjectiles } from './projectiles';
import { SCHEDULE_LENGTH } from './shots';

const MOST_SHIPS = 512;
const MOST_MOUNTS = 16384;
const MOST_HP = 100000;
const MOST_ARMOUR = 500;
const MOST_SPEED = 12;
const STANCES = ['line', 'kite', 'assault'];
const FRAME_INTERVAL = 5;

/** Fights the battle, or raises what is wrong with its input before the first tick. */
export function simulateCombat(designs: readonly CombatDesign[], options: CombatOptions = {}): CombatResult {
  const { seed = 1, log = false, spread = true, maxTicks = SpaceCombatData.maxTicks } = options;
  if (!isWholeIn(seed, 0, 0xffffffff) || !isWholeIn(maxTicks, 1, SpaceCombatData.maxTicks)) {
    throw new Error('Bad options');
  }
  const combat = prepareCombat(designs, seed, log, spread);
  const { result, living } = combat;
  const guards = combat.fighters.filter((fighter) =>
    fighter.mounts.some((mount) => mount.weapon.pdRange > 0),
  );

  for (let t = 0; t <= maxTicks && !isOver(combat); t++) {
    combat.t = t;
    result.lastTick = t;
    flyProjectiles(combat);
    interceptMissiles(combat, guards);
    landProjectiles(combat);
    landHits(combat);
    moveFighters(combat);
    fireMounts(combat);
    if (log && t % FRAME_INTERVAL === 0) result.frames.push(frameOf(combat));
  }

  if (isUndecided(combat)) {
    result.outcome = 'timeout';
  } else if (living[0].length || living[1].length) {
    result.outcome = 'win';
    result.winner = living[0].length ? 0 : 1;
  }
  result.survivors = combat.fighters.map(({ id, side, hp, x, y }) => ({ id, side, hp, x, y }));
  return result;
}

function prepareCombat(
  designs: readonly CombatDesign[],
  seed: number,
  log: boolean,
  spread: boolean,
): Combat {
  if (!Array.isArray(designs) || designs.length > MOST_SHIPS) throw new Error('Max 512 ships');
  const ids = new Set<number>();
  const fighters = designs.map((design) => {
    if (!isFit(design) || ids.has(design.id)) throw new Error('Invalid ship');
    ids.add(design.id);
    return fighterOf(design);
  });
  fighters.sort((a, b) => a.id - b.id);
  if (fighters.reduce((sum, fighter) => sum + fighter.mounts.length, 0) > MOST_MOUNTS) {
    throw new Error('Max 16384 mounts');
  }
  const living: Combat['living'] = [
    fighters.filter((fighter) => fighter.side === 0),
    fighters.filter((fighter) => fighter.side === 1),
  ];
  placeSides(living);
  return {
    seed,
    log,
    spread,
    t: 0,
    fighters,
    living,
    projectiles: [],
    schedule: Array.from({ length: SCHEDULE_LENGTH }, () => []),
    scheduled: 0,
    due: [],
    near: [],
    spare: [],
    lastShot: 0,
    result: {
      version: SpaceCombatData.version,
      seed,
      winner: null,
      outcome: 'mutual',
      lastTick: 0,
      firstFire: null,
      shots: 0,
      impacts: 0,
      pdKills: 0,
      survivors: [],
      events: [],
      frames: [],
    },
  };
}

function isFit(design: CombatDesign): boolean {
  const factors = [design.atkMilli, design.aimMilli, design.dodgeMilli];
  return (
    isWholeIn(design.id, 0, 0x7fffffff) &&
    isWholeIn(design.side, 0, 1) &&
    STANCES.includes(design.stance) &&
    isWholeIn(design.speed, 0, MOST_SPEED) &&
    isWholeIn(design.hp, 1, MOST_HP) &&
    isWholeIn(design.armor, 0, MOST_ARMOUR) &&
    factors.every((factor) => factor == null || isWholeIn(factor, 100, 10000))
  );
}

function fighterOf(design: CombatDesign): CombatFighter {
  const { id, side, size, speed, armor, stance, weapons } = design;
  const maxHp = design.hp * 1000;
  const hp = design.currentHpMilli ?? maxHp;
  if (!isWholeIn(hp, 1, maxHp)) throw new Error('Invalid current HP');
  const mounts = weapons.map((weapon, index) => mountOf(weapon, index, weapons.length));
  return {
    id,
    side,
    size,
    speed,
    armor,
    stance,
    maxHp,
    fire: design.atkMilli ?? 1000,
    aim: design.aimMilli ?? 1000,
    dodge: design.dodgeMilli ?? 1000,
    desired: desiredRange(design),
    mounts,
    hp,
    x: 0,
    y: 0,
    next: { x: 0, y: 0 },
    moved: false,
    target: null,
    corrosion: [],
    taken: 0,
    corroded: 0,
  };
}

function mountOf(weaponId: number, index: number, count: number): CombatMount {
  const weapon = combatWeapons.get(weaponId);
  if (!weapon) throw new Error('Bad gun');
  const phase = Math.floor((weapon.cooldown * index) / count);
  return { weapon, index, phase, ready: 0, armed: false, seq: 0, lastTarget: null, streak: 0 };
}

/** A side is gone and nothing is on its way any more. */
function isOver({ living, projectiles, scheduled }: Combat): boolean {
  return (!living[0].length || !living[1].length) && !projectiles.length && !scheduled;
}

/** At the end of time: both sides stand, or something may still hit. */
function isUndecided({ living, projectiles, scheduled }: Combat): boolean {
  if (living[0].length && living[1].length) return true;
  return scheduled > 0 || projectiles.some((shot) => shot.dst.hp > 0);
}

function frameOf({ t, living }: Combat): CombatFrame {
  const ships = [...living[0], ...living[1]]
    .sort((a, b) => a.id - b.id)
    .map(({ id, x, y, hp }) => ({ id, x, y, hp }));
  return { t, ships };
}
