/** Measuring a fighter of the tick battle, and arming a hull as heavily as it can bear. */
import { SpaceCombatData } from './combat-data';
import { isqrt, isWholeIn, within } from './integer-math';

export type Stance = 'line' | 'kite' | 'assault';
export type CombatSide = 0 | 1;

export interface CombatDesign {
  id: number;
  side: CombatSide;
  /** The hull's size, which names the hull. */
  size: number;
  plates: number;
  armorId: number;
  engineId: number;
  engineCount: number;
  /** One weapon id for each mount. */
  weapons: number[];
  stance: Stance;
  hp: number;
  armor: number;
  mass: number;
  lift: number;
  /** Field units a tick. */
  speed: number;
  cost: number;
  upkeep: number;
  used: number;
  maxSpace: number;

  /** Callers may add these, all in thousandths: hit points at entry, fire, aim and dodge. */
  currentHpMilli?: number;
  atkMilli?: number;
  aimMilli?: number;
  dodgeMilli?: number;
}

export interface DesignOrder {
  id: number;
  side: CombatSide;
  size: number;
  plates?: number;
  armorId?: number;
  engineId?: number;
  engineCount?: number;
  weapons?: readonly number[];
  stance?: Stance;
}

export interface FitOrder {
  id: number;
  side: CombatSide;
  size: number;
  weapon: number;
  plates?: number;
  armorId?: number;
  engineId?: number;
  stance?: Stance;
  countLimit?: number;
}

/** The weapon rows by id. */
export const combatWeapons = new Map(SpaceCombatData.weapons.map((row) => [row.id, row]));

const PLATE_SPACE = 15;
const PLATE_MASS = 30;
const SETTLERS_MASS = 250;
/** Weapons and plates may weigh this many times the hull's size. */
const FRAME_LOAD = 1.5;
const ARMOUR_PLATES_LIMIT = 12;
/** The roomiest engine adds this much to a hull; the smallest takes 15. */
const ROOMIEST_HULL = 1.65;
const SMALLEST_ENGINE = 15;
const MOST_WEAPONS = 512;

/** Measures a design, or raises why it can't be built. */
export function combatDesign(order: DesignOrder): CombatDesign {
  const design = measureDesign(order);
  if (typeof design === 'string') throw new Error(design);
  return design;
}

/** The design with most mounts of one weapon; the cheaper of equals. */
export function fitDesign(order: FitOrder): CombatDesign {
  const { id, side, size, weapon, stance } = order;
  const { plates = 2, armorId = 1, engineId = 1, countLimit = MOST_WEAPONS } = order;
  const mostEngines = Math.floor((size * ROOMIEST_HULL) / SMALLEST_ENGINE);
  let best: CombatDesign | null = null;
  for (let engineCount = 1; engineCount <= mostEngines; engineCount++) {
    const weapons: number[] = [];
    while (weapons.length < countLimit) {
      weapons.push(weapon);
      const found = measureDesign({
        id,
        side,
        size,
        plates,
        armorId,
        engineId,
        engineCount,
        weapons,
        stance,
      });
      if (typeof found === 'string') break;
      const more = found.weapons.length - (best?.weapons.length ?? 0);
      if (!best || more > 0 || (more === 0 && found.cost < best.cost)) best = found;
    }
  }
  if (!best) throw new Error(`Cannot fit ${JSON.stringify({ size, weapon })}`);
  return best;
}

/** Battle speed: lift against mass and the engine's tier drive it, size holds it back. */
export function combatSpeed(size: number, mass: number, lift: number, tier: number): number {
  const ratio = Math.min(2000, Math.floor((lift * 1000) / Math.max(1, mass)));
  const thrust = isqrt(ratio * 1000);
  const speed = Math.floor((8 * thrust * (100 + 8 * tier) * 800) / (1000 * 100 * (800 + size)) + 0.5);
  return within(speed, 3, 12);
}

/** The design, or the text of the refusal. */
function measureDesign(order: DesignOrder): CombatDesign | string {
  const { id, side, size, stance = 'line' } = order;
  const { plates = 0, armorId = 0, engineId = 0, engineCount = 1, weapons = [] } = order;
  const hulls = SpaceCombatData.hulls.filter((row) => row.size === size);
  const hull = hulls.find((row) => !row.colonizer) ?? hulls[0];
  const engine = SpaceCombatData.engines.find((row) => row.id === engineId);
  const armour = SpaceCombatData.armor.find((row) => row.id === armorId);
  if (!hull || !engine || !armour) return 'Bad design';
  if (!isWholeIn(engineCount, 1, Infinity) || !isWholeIn(plates, 0, Infinity)) return 'Bad design';

  let slots = 0;
  let price = 0;
  for (const weapon of weapons) {
    const row = combatWeapons.get(weapon);
    if (!row) return `Invalid mount ${weapon}`;
    slots += row.space;
    price += row.price;
  }

  const used = engineCount * engine.size + plates * PLATE_SPACE + slots;
  const maxSpace = Math.floor(size * (1 + engine.простор) + 0.5);
  const load = slots + plates * PLATE_MASS;
  const mass = hullMass(size) + load + (hull.colonizer ? SETTLERS_MASS : 0);
  const lift = engineCount * engine.подъём;
  if (used > maxSpace || mass > lift || load > size * FRAME_LOAD) return 'Overloaded design';

  const cost = hull.cost + engineCount * engine.cost + plates * armour.cost + price;
  return {
    id,
    side,
    size,
    plates,
    armorId,
    engineId,
    engineCount,
    weapons: [...weapons],
    stance,
    hp: 6 * size + plates * (12 + 4 * armour.protect),
    armor: plates ? 2 * armour.protect + 3 * Math.min(ARMOUR_PLATES_LIMIT, plates) : 0,
    mass,
    lift,
    speed: combatSpeed(size, mass, lift, engineId),
    cost,
    upkeep: Math.max(1, Math.ceil(cost * 0.015 + size * 0.002 + 0.3)),
    used,
    maxSpace,
  };
}

function hullMass(size: number): number {
  return Math.floor((0.4 * size * isqrt(Math.floor((size * 1000000) / 300))) / 1000 + 0.5);
}
