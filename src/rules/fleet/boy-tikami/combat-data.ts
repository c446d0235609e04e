/**
 * The figures of the spatial tick battle. Hulls, engines, armour and weapons carry the ids of the game's own tables,
 * but the figures differ on purpose: the two sets are balanced apart. Hit points here are about ten times the game's.
 */

export type CombatEffect =
  'none' | 'adaptive' | 'shards' | 'pierce' | 'lead' | 'spores' | 'pd' | 'execute' | 'corrode';

/**
 * A row of the weapon table. `power` and `cooldown` are stored as literals, not computed on load,
 * so a change to `p0`, `rate` or `range` has to be carried into them by hand. Row 7 shows both
 * roundings: 76 × 1200 / 1080 = 84.4 is stored as 84, to the nearest, while 236 / 5 = 47.2 becomes
 * 48, upwards.
 */
export interface CombatWeapon {
  /**
   * Not an index into the table: ids run from 0 to 16 and then jump to 100, so the row at index 17
   * has id 100. Blueprints carry this id over from the game's own tables, so renumbering a row
   * would arm existing designs with another gun.
   */
  readonly id: number;
  readonly name: string;
  /**
   * Null exactly in the rows whose effect is 'none', ids 0 to 16. Each race has two rows, a light
   * and a heavy one, and both share one effect.
   */
  readonly race: string | null;
  /** The battle habit of the race's weapons. */
  readonly effect: CombatEffect;
  /** Beams and flak hit on the next tick; missiles and plasma fly. */
  readonly type: 'beam' | 'flak' | 'missile' | 'plasma';
  /** Strength before reach is paid for: `power` = p0 × 1200 / (600 + range). */
  readonly p0: number;
  /** Pace: `cooldown` = (160 + p0) / rate, rounded up. */
  readonly rate: number;
  /** Damage of one hit. */
  readonly power: number;
  /** Ticks between two shots of one mount. */
  readonly cooldown: number;
  /**
   * Longer reach is paid for in strength. Row 14 has p0 22 and range 260, which gives 22 × 1200 /
   * 860 = 30.7, stored as 31; at range 600 the same p0 would give just 22. Set it against
   * `startSeparation` too: of all rows, only the missiles 5, 9, 11 and 109 have a range of 1200 or
   * more.
   */
  readonly range: number;
  /** Units a tick of what flies; 0 for beams and flak. */
  readonly speed: number;
  /** Room in the hull, and weight. */
  readonly space: number;
  /**
   * The race weapons are level on price and room: each light one costs 28 and takes 10, each heavy
   * one costs 90 and takes 24. They differ in reach, type and effect instead, so a new price for
   * one row breaks that parity.
   */
  readonly price: number;
  /**
   * On the scale of hull sizes, not hull ids. Every value in the table equals the size of some
   * hull, from 50 up to 1000, so resizing a hull calls for a look at this column as well.
   */
  readonly minHull: number;
  /** What a flying missile stands against point defence. */
  readonly missileHP: number;
  /**
   * Above 0 only in the two 'pd' rows, 110 and 111, and shorter there than the gun's own range:
   * 220 against 450, and 260 against 550.
   */
  readonly pdRange: number;
  /**
   * On the small scale of `missileHP`, which runs from 1 to 4 for missiles, and not on that of
   * `power`. Two hits of 2 add up to the toughest missile's 4, and a single hit of 4 equals it.
   */
  readonly pdDamage: number;
  /**
   * Kept apart from `cooldown` and much shorter: 12 against 39 in row 110, 10 against 37 in row
   * 111.
   */
  readonly pdCooldown: number;
}

/**
 * A row of the engine table. A later engine is not better in every column: row 1 is the smallest
 * at 15, and row 5 takes less room than row 4, 45 against 50, while lifting more.
 */
export interface CombatEngine {
  /** Also the tier that counts for speed. */
  readonly id: number;
  readonly name: string;
  /**
   * Room taken by one engine, so the gain shows in lift per unit of room: row 0 gives 170 / 25 =
   * 6.8 and row 5 gives 1000 / 45 = 22.2.
   */
  readonly size: number;
  readonly cost: number;
  /**
   * Grows much faster than the id, from 1 in row 0 to 38 in row 5, so the two cannot stand in for
   * each other in a formula.
   */
  readonly power: number;
  /**
   * A figure for one engine: two of row 5 come to 2000 and three to 3000. The blueprint rules
   * multiply the game's own field of this name by the engine count in the same way and refuse a
   * design whose mass exceeds the result.
   */
  readonly подъём: number;
  /** Share of extra room that the hull gains. */
  readonly простор: number;
  readonly treq: number;
  /**
   * Not a fixed offset from `treq`. It is the higher of the two for every engine after row 0, is
   * never higher for a hull, and goes either way for armour, so both columns have to be kept by
   * hand.
   */
  readonly legacyTreq: number;
}

/**
 * A row of the hull table. Sizes must stay unique, because a combat design carries the size and
 * not the id; two hulls of one size could no longer be told apart.
 */
export interface CombatHull {
  /**
   * Says nothing about rank: ids 0 to 4 grow in size, but 5 is 500, 6 is 220, 7 is 1600 and 8 is
   * 420. Compare sizes when the larger hull is wanted.
   */
  readonly id: number;
  readonly name: string;
  /** Designs name their hull by its size. */
  readonly size: number;
  readonly cost: number;
  /**
   * True for row 5 alone.
   */
  readonly colonizer: boolean;
  /**
   * A share added to speed, present only in row 6, where 0.35 stands for a factor of 1.35.
   * Elsewhere it is undefined, so a reader needs a default of 0 or the arithmetic turns into NaN.
   */
  readonly speedBonus?: number;
  readonly treq: number;
  readonly legacyTreq: number;
}

/**
 * A row of the armour table, with figures for a single plate.
 */
export interface CombatArmour {
  readonly id: number;
  readonly name: string;
  /**
   * 15 in every row, so a better plate never costs extra room; the choice between rows comes down
   * to cost and protection.
   */
  readonly size: number;
  readonly cost: number;
  /**
   * Rises faster than cost: row 0 pays 7 / 2 = 3.5 for a point of protection, row 6 pays 65 / 40 =
   * 1.6.
   */
  readonly protect: number;
  readonly treq: number;
  readonly legacyTreq: number;
}

/**
 * Everything a battle reads as fixed figures. The readonly marks bind at compile time only; the
 * object is not frozen, and a write through a cast would reach every user of the shared constant.
 */
export interface CombatData {
  readonly version: string;
  /** Weight of a target's width and agility when a projectile arrives, and the least chance to hit in thousandths. */
  readonly evasion?: { readonly width: number; readonly agility: number; readonly floor: number };
  /** Length of a tick when a battle is played back, in milliseconds. */
  readonly tickMs: number;
  readonly width: number;
  readonly height: number;
  /**
   * Half the field's width in the present data. A missile at 60 units a tick needs 20 ticks to
   * cross this gap of 1200, plasma at 180 just under 7.
   */
  readonly startSeparation: number;
  /**
   * With ticks of 100 ms, 2400 of them play back in 240 seconds. A gun with a cooldown of 42 has
   * room for about 57 shots in that time. That the field is also 2400 wide is a separate figure.
   */
  readonly maxTicks: number;
  /**
   * Search by id, never by position, because of the gap between 16 and 100.
   */
  readonly weapons: readonly CombatWeapon[];
  readonly engines: readonly CombatEngine[];
  /**
   * Position and id agree here, as they do for engines and armour. The adapter still searches by
   * id, so new rows need a free id rather than a certain place.
   */
  readonly hulls: readonly CombatHull[];
  readonly armor: readonly CombatArmour[];
}

// biome-ignore format: tables are read by column
export const SpaceCombatData: CombatData = {
  version: 'spatial-combat-2.1',
  evasion: { width: 6, agility: 5, floor: 250 },
  tickMs: 100,
  width: 2400,
  height: 1600,
  startSeparation: 1200,
  maxTicks: 2400,
  weapons: [
    { id: 0, name: 'ЛАЗЕР', race: null, effect: 'none', type: 'beam', p0: 8, rate: 4, power: 8, cooldown: 42, range: 600, speed: 0, space: 5, price: 3, minHull: 50, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 1, name: 'ТЯЖЛАЗЕР', race: null, effect: 'none', type: 'beam', p0: 32, rate: 5, power: 29, cooldown: 39, range: 720, speed: 0, space: 10, price: 18, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 2, name: 'АТОМРАКЕТЫ', race: null, effect: 'none', type: 'missile', p0: 24, rate: 4, power: 16, cooldown: 46, range: 1150, speed: 60, space: 8, price: 8, minHull: 120, missileHP: 1, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 3, name: 'ИОНПУШКА', race: null, effect: 'none', type: 'beam', p0: 10, rate: 4, power: 11, cooldown: 43, range: 520, speed: 0, space: 5, price: 5, minHull: 50, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 4, name: 'ТИОНПУШКА', race: null, effect: 'none', type: 'beam', p0: 44, rate: 5, power: 45, cooldown: 41, range: 580, speed: 0, space: 12, price: 26, minHull: 220, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 5, name: 'ТЕРМОРАКЕТЫ', race: null, effect: 'none', type: 'missile', p0: 44, rate: 5, power: 29, cooldown: 41, range: 1250, speed: 60, space: 10, price: 24, minHull: 220, missileHP: 2, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 6, name: 'КВАНТПУШКА', race: null, effect: 'none', type: 'beam', p0: 14, rate: 5, power: 13, cooldown: 35, range: 650, speed: 0, space: 6, price: 8, minHull: 50, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 7, name: 'ПЛАЗМА', race: null, effect: 'none', type: 'plasma', p0: 76, rate: 5, power: 84, cooldown: 48, range: 480, speed: 180, space: 18, price: 48, minHull: 300, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 8, name: 'ТЯЖПЛАЗМА', race: null, effect: 'none', type: 'plasma', p0: 132, rate: 6, power: 155, cooldown: 49, range: 420, speed: 180, space: 28, price: 100, minHull: 420, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 9, name: 'БЕРРАКЕТЫ', race: null, effect: 'none', type: 'missile', p0: 66, rate: 5, power: 41, cooldown: 46, range: 1350, speed: 60, space: 14, price: 38, minHull: 220, missileHP: 3, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 10, name: 'СМЕРТЛУЧИ', race: null, effect: 'none', type: 'beam', p0: 160, rate: 7, power: 150, cooldown: 46, range: 680, speed: 0, space: 32, price: 140, minHull: 600, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 11, name: 'АРАКЕТЫ', race: null, effect: 'none', type: 'missile', p0: 96, rate: 5, power: 56, cooldown: 52, range: 1450, speed: 60, space: 17, price: 55, minHull: 300, missileHP: 4, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 12, name: 'ЧАСТИЦЫ', race: null, effect: 'none', type: 'plasma', p0: 90, rate: 6, power: 77, cooldown: 42, range: 800, speed: 180, space: 20, price: 64, minHull: 300, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 13, name: 'РАЗРУШИТЕЛЬ', race: null, effect: 'none', type: 'plasma', p0: 320, rate: 10, power: 256, cooldown: 48, range: 900, speed: 180, space: 60, price: 180, minHull: 1000, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 14, name: 'РЕЗАК', race: null, effect: 'none', type: 'beam', p0: 22, rate: 8, power: 31, cooldown: 23, range: 260, speed: 0, space: 14, price: 14, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 15, name: 'ЛУЧ СМЕРТИ', race: null, effect: 'none', type: 'beam', p0: 64, rate: 8, power: 82, cooldown: 28, range: 340, speed: 0, space: 24, price: 48, minHull: 220, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 16, name: 'АННИГИЛЯТОР', race: null, effect: 'none', type: 'beam', p0: 112, rate: 8, power: 140, cooldown: 34, range: 360, speed: 0, space: 32, price: 100, minHull: 420, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 100, name: 'АДАПТИВНАЯ ПУШКА', race: 'terran', effect: 'adaptive', type: 'beam', p0: 40, rate: 5, power: 40, cooldown: 40, range: 600, speed: 0, space: 10, price: 28, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 101, name: 'СОПРЯЖЁННЫЙ ЗАЛП', race: 'terran', effect: 'adaptive', type: 'beam', p0: 112, rate: 7, power: 103, cooldown: 39, range: 700, speed: 0, space: 24, price: 90, minHull: 420, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 102, name: 'РУДОБОЙ', race: 'krogan', effect: 'shards', type: 'missile', p0: 36, rate: 5, power: 41, cooldown: 40, range: 450, speed: 60, space: 10, price: 28, minHull: 120, missileHP: 2, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 103, name: 'ГОРНЫЙ РУДОБОЙ', race: 'krogan', effect: 'shards', type: 'missile', p0: 100, rate: 7, power: 104, cooldown: 38, range: 550, speed: 60, space: 24, price: 90, minHull: 300, missileHP: 4, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 104, name: 'КЛАНОВОЕ КОПЬЁ', race: 'zevran', effect: 'pierce', type: 'plasma', p0: 40, rate: 5, power: 48, cooldown: 40, range: 400, speed: 180, space: 10, price: 28, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 105, name: 'КОПЬЁ ПЕРВОЙ ЗВЕЗДЫ', race: 'zevran', effect: 'pierce', type: 'plasma', p0: 112, rate: 7, power: 128, cooldown: 39, range: 450, speed: 180, space: 24, price: 90, minHull: 420, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 106, name: 'СЕРП ВЕТРА', race: 'sylph', effect: 'lead', type: 'beam', p0: 34, rate: 5, power: 28, cooldown: 39, range: 850, speed: 0, space: 10, price: 28, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 107, name: 'БУРЕЛОМ', race: 'sylph', effect: 'lead', type: 'beam', p0: 96, rate: 7, power: 74, cooldown: 37, range: 950, speed: 0, space: 24, price: 90, minHull: 300, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 108, name: 'СПОРОМЁТ', race: 'aquarid', effect: 'spores', type: 'missile', p0: 44, rate: 5, power: 32, cooldown: 41, range: 1050, speed: 60, space: 10, price: 28, minHull: 220, missileHP: 2, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 109, name: 'ЦВЕТЕНИЕ БЕЗДНЫ', race: 'aquarid', effect: 'spores', type: 'missile', p0: 120, rate: 7, power: 78, cooldown: 40, range: 1250, speed: 60, space: 24, price: 90, minHull: 420, missileHP: 4, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 110, name: 'ЗАГРАДИТЕЛЬ', race: 'noctis', effect: 'pd', type: 'flak', p0: 34, rate: 5, power: 39, cooldown: 39, range: 450, speed: 0, space: 10, price: 28, minHull: 120, missileHP: 0, pdRange: 220, pdDamage: 2, pdCooldown: 12 },
    { id: 111, name: 'СТЕНА ОГНЯ', race: 'noctis', effect: 'pd', type: 'flak', p0: 96, rate: 7, power: 100, cooldown: 37, range: 550, speed: 0, space: 24, price: 90, minHull: 300, missileHP: 0, pdRange: 260, pdDamage: 4, pdCooldown: 10 },
    { id: 112, name: 'РАСЧЁТНЫЙ ЛУЧ', race: 'vex', effect: 'execute', type: 'beam', p0: 36, rate: 5, power: 32, cooldown: 40, range: 750, speed: 0, space: 10, price: 28, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 113, name: 'ТОЧНЫЙ ПРИГОВОР', race: 'vex', effect: 'execute', type: 'beam', p0: 100, rate: 7, power: 83, cooldown: 38, range: 850, speed: 0, space: 24, price: 90, minHull: 300, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 114, name: 'ВЗЫСКАТЕЛЬ', race: 'harund', effect: 'corrode', type: 'plasma', p0: 36, rate: 5, power: 39, cooldown: 40, range: 500, speed: 180, space: 10, price: 28, minHull: 120, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
    { id: 115, name: 'ДОЛГОВОЙ РАЗРЯД', race: 'harund', effect: 'corrode', type: 'plasma', p0: 100, rate: 7, power: 96, cooldown: 38, range: 650, speed: 180, space: 24, price: 90, minHull: 300, missileHP: 0, pdRange: 0, pdDamage: 0, pdCooldown: 0 },
  ],
  engines: [
    { id: 0, name: 'АТОМНЫЙ', size: 25, cost: 10, power: 1, подъём: 170, простор: 0, treq: 0, legacyTreq: 0 },
    { id: 1, name: 'ТЕРМОЯДЕРНЫЙ', size: 15, cost: 25, power: 2, подъём: 210, простор: 0.1, treq: 8, legacyTreq: 13 },
    { id: 2, name: 'НЕЙТРОННЫЙ', size: 25, cost: 60, power: 4, подъём: 320, простор: 0.2, treq: 24, legacyTreq: 30 },
    { id: 3, name: 'ФОТОННЫЙ', size: 50, cost: 90, power: 10, подъём: 500, простор: 0.35, treq: 39, legacyTreq: 47 },
    { id: 4, name: 'АНТИГРАВ', size: 50, cost: 130, power: 20, подъём: 720, простор: 0.5, treq: 52, legacyTreq: 58 },
    { id: 5, name: 'СВЁРТКА', size: 45, cost: 200, power: 38, подъём: 1000, простор: 0.65, treq: 60, legacyTreq: 61 },
  ],
  hulls: [
    { id: 0, name: 'МИКРО', size: 50, cost: 8, colonizer: false, treq: 0, legacyTreq: 0 },
    { id: 1, name: 'МАЛЫЙ', size: 120, cost: 20, colonizer: false, treq: 0, legacyTreq: 0 },
    { id: 2, name: 'СРЕДНИЙ', size: 300, cost: 80, colonizer: false, treq: 15, legacyTreq: 0 },
    { id: 3, name: 'БОЛЬШОЙ', size: 600, cost: 240, colonizer: false, treq: 32, legacyTreq: 26 },
    { id: 4, name: 'ГИГАНТ', size: 1000, cost: 600, colonizer: false, treq: 46, legacyTreq: 45 },
    { id: 5, name: 'КОЛОНИСТ', size: 500, cost: 150, colonizer: true, treq: 0, legacyTreq: 0 },
    { id: 6, name: 'РЕЙДЕР', size: 220, cost: 55, colonizer: false, speedBonus: 0.35, treq: 9, legacyTreq: 0 },
    { id: 7, name: 'ДРЕДНОУТ', size: 1600, cost: 1100, colonizer: false, treq: 58, legacyTreq: 56 },
    { id: 8, name: 'ЭСМИНЕЦ', size: 420, cost: 140, colonizer: false, treq: 23, legacyTreq: 0 },
  ],
  armor: [
    { id: 0, name: 'СТАЛЬНАЯ', size: 15, cost: 7, protect: 2, treq: 0, legacyTreq: 0 },
    { id: 1, name: 'ТИТАНОВАЯ', size: 15, cost: 12, protect: 4, treq: 7, legacyTreq: 6 },
    { id: 2, name: 'БЕРИЛЛИЙ', size: 15, cost: 20, protect: 8, treq: 18, legacyTreq: 17 },
    { id: 3, name: 'АТОМНАЯ', size: 15, cost: 28, protect: 14, treq: 29, legacyTreq: 32 },
    { id: 4, name: 'КЛЕТОЧНАЯ', size: 15, cost: 35, protect: 20, treq: 38, legacyTreq: 33 },
    { id: 5, name: 'АНТИМАТЕРИЯ', size: 15, cost: 48, protect: 28, treq: 48, legacyTreq: 51 },
    { id: 6, name: 'НЕЙТРОНИЙ', size: 15, cost: 65, protect: 40, treq: 57, legacyTreq: 59 },
  ],
};
