/** Ship designs that every power starts with, one for each hull. */
import { добратьТяги } from '../fleet';
import type { Blueprint, BlueprintParts } from '../fleet/records';
import type { DesignPreset, DesignRole, HullType, RaceId } from './rows';
import { ARMORS, ENGINES, HULLS, корпусДоступен } from './ship-parts';
import { WEAPONS, весОружия, оружиеДоступно } from './weapons';

/** A preset's place in this list is also the column of its name in `ИМЕНА_ЧЕРТЕЖЕЙ`. */
export const ЗАГОТОВКИ_ЧЕРТЕЖЕЙ: readonly DesignPreset[] = [
  { ключ: 'scout', hullId: 0, роль: 'разведка' },
  { ключ: 'frigate', hullId: 1, роль: 'бой' },
  { ключ: 'cruiser', hullId: 2, роль: 'бой' },
  { ключ: 'battle', hullId: 3, роль: 'бой' },
  { ключ: 'giant', hullId: 4, роль: 'бой' },
  { ключ: 'raider', hullId: 6, роль: 'налёт' },
  { ключ: 'dread', hullId: 7, роль: 'бой' },
  { ключ: 'colony', hullId: 5, роль: 'колония' },
  { ключ: 'destroy', hullId: 8, роль: 'бой' },
];

/**
 * Columns follow the order of `ЗАГОТОВКИ_ЧЕРТЕЖЕЙ`, not hull ids: hull 6 has column 5 and the
 * colonizer hull 5 has column 7. A preset that is added or moved needs the same change in every
 * row, or the later names shift to the wrong hulls.
 */
export const ИМЕНА_ЧЕРТЕЖЕЙ: Readonly<Record<RaceId | 'pirate' | 'swarm', readonly string[]>> = {
  terran: [
    'РАЗВЕДЧИК',
    'ФРЕГАТ',
    'КРЕЙСЕР',
    'ЛИНКОР',
    'ЛЕВИАФАН',
    'ПЕРЕХВАТЧИК',
    'ДРЕДНОУТ',
    'КОЛОНИЗАТОР',
    'ЭСМИНЕЦ',
  ],
  zevran: [
    'ДОЗОРНЫЙ',
    'ЩИТ КЛАНА',
    'КЛИНОК',
    'БАСТИОН',
    'ТВЕРДЫНЯ',
    'НАБЕГ',
    'МОЛОТ РОДА',
    'КОВЧЕГ КЛАНА',
    'СЕКИРА',
  ],
  sylph: ['ПУШИНКА', 'ПАРУС', 'ВЕТРОРЕЗ', 'ОБЛАЧНЫЙ', 'ВЫСОТНЫЙ', 'СТРИЖ', 'ГРОЗОВОЙ', 'СЕМЯ', 'ВИХРЬ'],
  krogan: [
    'БУР',
    'РУДОВОЗ',
    'ПРОХОДЧИК',
    'ДОМНА',
    'КОЛОСС',
    'ОТБОЙНИК',
    'НАКОВАЛЬНЯ',
    'ПЕРЕСЕЛЕНЕЦ',
    'КАЙЛО',
  ],
  aquarid: ['МАЛЁК', 'ТЕЧЕНИЕ', 'ПРИЛИВ', 'ГЛУБИННЫЙ', 'ЛЕВИАФАН', 'СКАТ', 'БЕЗДНА', 'ИКРИНКА', 'БАРРАКУДА'],
  noctis: [
    'ДОЗОР',
    'РЕДУТ',
    'ЗАСЛОН',
    'КРЕПОСТЬ',
    'ЦИТАДЕЛЬ',
    'ВЫЛАЗКА',
    'НЕСОКРУШИМЫЙ',
    'ФОРПОСТ',
    'КАРАУЛ',
  ],
  vex: ['ЗОНД', 'УЗЕЛ', 'КОНТУР', 'МАТРИЦА', 'ЯДРО', 'ИМПУЛЬС', 'ПЕРВОПРИЧИНА', 'РОЙ', 'ВЕКТОР'],
  harund: [
    'ВЕСТНИК',
    'КАРАВАН',
    'ФАКТОРИЯ',
    'ГИЛЬДИЯ',
    'МОНОПОЛИЯ',
    'НАЛЁТЧИК',
    'КАРТЕЛЬ',
    'ПЕРЕСЕЛЕНЕЦ',
    'КОНВОИР',
  ],
  pirate: [
    'ШАКАЛ',
    'МСТИТЕЛЬ',
    'МАРОДЁР',
    'ФЛАГМАН',
    'ГРОМИЛА',
    'ПОДРЕЗ',
    'ЧЁРНЫЙ ВАЛ',
    'ЛОГОВО',
    'ПОДЖИГАТЕЛЬ',
  ],
  swarm: ['ОСКОЛОК', 'ЖАЛО', 'ПОЖИРАТЕЛЬ', 'РАЗОРИТЕЛЬ', 'ГНЕЗДОВИК', 'ТЕНЬ', 'ПОГЛОТИТЕЛЬ', 'ЗЕВ', 'ЖНЕЦ'],
};

/** The orbital bases of the races, one line each. */
export const ОПИСАНИЯ_БАЗ: Readonly<Record<RaceId, string>> = {
  terran: 'Кольцевой док с открытыми стапелями. Строится по чертежу, одинаковому от края до края державы.',
  zevran: 'Клановая крепость: жилые лучи вокруг общего очага. Чужих к причалам не подпускают.',
  sylph: 'Ажурное кольцо, почти невесомое. Держится на месте не массой, а балансом парусов.',
  krogan: 'Крепость-верфь вокруг плавильной колонны. Разрыв в кольце — вход к ремонтным стапелям.',
  aquarid: 'Живой риф: корпус выращен, а не собран. Кормит себя сам и чинится без доков.',
  noctis: 'Глухая сфера в поясах брони. Ни одного окна наружу — только приборы и орудия.',
  vex: 'Ветвистый узел вычислителей. Кораблям здесь рады меньше, чем данным.',
  harund: 'Караван-сарай на орбите: причалы сдаются внаём, склады набиты чужим товаром.',
};

/** Shares of a hull's space by role. */
const ENGINE_SHARES: Readonly<Partial<Record<DesignRole, number>>> = { разведка: 0.24, налёт: 0.24 };
/**
 * Roles that are absent here and in `ENGINE_SHARES` take the two common shares below.
 */
const ARMOR_SHARES: Readonly<Partial<Record<DesignRole, number>>> = { разведка: 0.06, налёт: 0.16 };
const ENGINE_SHARE = 0.2;
const ARMOR_SHARE = 0.28;
/**
 * Sets only how many engines a colonizer gets; the engine itself is chosen with the common share.
 */
const COLONIZER_ENGINE_SHARE = 0.15;
/**
 * As large as the smallest weapon, so one always fits by this count. It matters on small hulls,
 * where the forced single engine and armour plate may take more than their shares.
 */
const LEAST_WEAPON_SPACE = 5;

/** Stock designs are made of parts that need no research. */
const OPEN_LEVEL = 0;

interface PartRow {
  readonly size: number;
  readonly treq?: number;
}

/** The part that gives most in the space, among those up to a theory level; the first row when there is none. */
export function лучшаяДеталь<Part extends PartRow>(
  parts: readonly Part[],
  level: number,
  space: number,
  value: (part: Part) => number,
): Part {
  // Only a strictly greater worth replaces the best, so the earlier row wins a tie. When the space
  // holds no part at all, every worth is 0 and the first row within the level is returned, never
  // nothing.
  let best: Part | undefined;
  let bestWorth = Number.NEGATIVE_INFINITY;
  for (const part of parts) {
    // A row without a theory level counts as open from the start.
    if ((part.treq ?? 0) > level) continue;
    // Only whole parts count. With a space of 60, an engine of size 25 and power 1 fits twice and
    // is worth 2.
    const worth = Math.floor(space / part.size) * value(part);
    if (worth > bestWorth) {
      best = part;
      bestWorth = worth;
    }
  }
  // The table must have at least one row, for the fallback is its first one, whatever level that
  // row asks.
  return best ?? parts[0];
}

/** The parts of a stock design: shares of space by role, then made to fly. */
export function собратьЧертёж(
  hull: HullType,
  role: DesignRole,
  raceId: string | null | undefined,
): Omit<BlueprintParts, 'hullId'> {
  // The shares are fractions of the whole hull. They are budgets for choosing and counting parts;
  // weapons later get what the whole parts really leave.
  const engineSpace = hull.size * (ENGINE_SHARES[role] ?? ENGINE_SHARE);
  const armorSpace = hull.size * (ARMOR_SHARES[role] ?? ARMOR_SHARE);
  // At level 0 only the first engine and the first armour pass, so the choice changes only if the
  // tables gain other rows without a research demand.
  const engine = лучшаяДеталь(ENGINES, OPEN_LEVEL, engineSpace, ({ power }) => power);
  const armor = лучшаяДеталь(ARMORS, OPEN_LEVEL, armorSpace, ({ protect }) => protect);
  // A colonizer leaves here with engines alone and skips the thrust step below. For the hull of
  // size 500 that is 75 / 25 = 3 engines. The armour and weapon ids still name real rows, but
  // their counts are 0.
  if (role === 'колония') {
    const engineCount = Math.max(1, Math.floor((hull.size * COLONIZER_ENGINE_SHARE) / engine.size));
    return {
      engineId: engine.id,
      engineCount,
      armorId: armor.id,
      armorCount: 0,
      weaponId: 0,
      weaponCount: 0,
    };
  }

  const engineCount = Math.max(1, Math.floor(engineSpace / engine.size));
  // Only a scout may go without armour: its share of a hull of size 50 is 3, less than one plate
  // of 15.
  const armorCount = Math.max(role === 'разведка' ? 0 : 1, Math.floor(armorSpace / armor.size));
  // Traced for the hull of size 300 in a battle role: 60 of engine space gives 2 engines, 84 of
  // armour space gives 5 plates, together 125. The 175 left holds 35 lasers of size 5, before the
  // thrust step.
  const taken = engineCount * engine.size + armorCount * armor.size;
  const weaponSpace = Math.max(LEAST_WEAPON_SPACE, hull.size - taken);
  // Weapons of other races are dropped before the choice, since `лучшаяДеталь` looks only at
  // level, size and worth.
  const allowed = WEAPONS.filter(({ id }) => оружиеДоступно(id, raceId));
  const weapon = лучшаяДеталь(
    allowed,
    OPEN_LEVEL,
    weaponSpace,
    (row) => row.power * (row.rate || 1) * весОружия(row),
  );
  // The hull id goes in because the call takes a full set of parts, and is taken out again because
  // the result type leaves it to the caller.
  const { hullId: _, ...parts } = добратьТяги({
    hullId: hull.id,
    engineId: engine.id,
    engineCount,
    armorId: armor.id,
    armorCount,
    weaponId: weapon.id,
    weaponCount: Math.max(1, Math.floor(weaponSpace / weapon.size)),
  });
  return parts;
}

/** The designs a power of this race, or the pirates, start with. */
export function defaultBlueprints(raceId: string | null | undefined): Blueprint[] {
  const names = stockNames(raceId);
  // An unavailable hull yields an empty list, which `flatMap` drops. The index still counts
  // presets, so the names of the following designs stay in step.
  return ЗАГОТОВКИ_ЧЕРТЕЖЕЙ.flatMap(({ ключ, hullId, роль }, i) => {
    const hull = HULLS.find(({ id }) => id === hullId);
    if (!hull || !корпусДоступен(hullId, raceId)) return [];
    return {
      id: `bp_${ключ}`,
      name: names[i] ?? names[0],
      hullId,
      ...собратьЧертёж(hull, роль, raceId),
      colonizer: роль === 'колония',
      locked: false,
    };
  });
}

/** The stock name of a hull's design, or the hull's own. */
export function stockDesignName(key: string | null | undefined, hull: HullType): string {
  // A hull without a preset gives -1; no name stands there, and the hull's own name is used.
  const column = ЗАГОТОВКИ_ЧЕРТЕЖЕЙ.findIndex(({ hullId }) => hullId === hull.id);
  return stockNames(key)[column] ?? hull.name;
}

function stockNames(key: string | null | undefined): readonly string[] {
  // Checks own keys only, so a word such as `toString` is not taken for a race through the
  // prototype. Null and unknown keys get the terran names.
  const known = key != null && Object.hasOwn(ИМЕНА_ЧЕРТЕЖЕЙ, key);
  return ИМЕНА_ЧЕРТЕЖЕЙ[known ? (key as RaceId) : 'terran'];
}
