/** Whoever changes the balance hears here which page of the manual, or which description, now tells an untruth. */
import { readdirSync, readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { SPEED_STEPS, turnInterval } from '../src/client/year-time';
import { ABOUT_BLOCKS, HELP_TEXT, setLang, tHtml } from '../src/lang';
import type { Dictionary } from '../src/lang/dictionary';
import { LANG_EN_DATA } from '../src/lang/en/data';
import { LANG_EN_HELP } from '../src/lang/en/help';
import { dataText, interfaceText } from '../src/lang/languages';
import { LANG_UK_DATA } from '../src/lang/uk/data';
import { LANG_UK_HELP } from '../src/lang/uk/help';
import * as R from '../src/rules';
import { hitDamage } from '../src/rules/fleet/boy-tikami/hits';
import { DIFF_NOTE } from '../src/shell/setup/setup-choices';

/** Map units in a light year, as the star card counts them. */
const LIGHT_YEAR = 9;

let player: R.Player;
let colony: R.Colony;
let ship: R.Ship;

beforeAll(() => {
  R.newGame({ size: 'medium', opponents: 2, race: 'terran', seed: 5 });
  player = R.humanPlayer();
  colony = R.playerColonies(player.id)[0].colony!;
  ship = R.playerShips(player.id)[0];
});
afterAll(() => R.setG(null as never));

const percent = (share: number) => Math.round(Math.abs(share) * 1000) / 10;
const tenth = (value: number) => Math.round(value * 10) / 10;
const building = (id: number) => R.BUILDINGS.find((row) => row.id === id)!.eff;
const mode = (id: string) => R.VICTORY_MODES.find((row) => row.id === id)!;
const percents = (...tables: readonly object[]) =>
  tables.flatMap((table) => Object.values(table) as number[]).map(percent);

function design(hull: number) {
  const parts = player.blueprints.find(({ hullId }) => hullId === hull)!;
  const { cost, upkeep, spaceMax } = R.blueprintStats(parts);
  return { price: Math.round(cost * R.SHIP_PRICE_MARKUP), upkeep, spaceMax, parts };
}

/** The least and greatest population that a system of this wealth holds at first. */
function capsOf(resource: R.Richness): number[] {
  const star = R.G.galaxy.stars[0];
  const caps = Array.from(
    { length: 200 },
    (_, i) => R.makeColony({ ...star, id: `s${i}`, resource }, 0).popMax,
  );
  return [Math.min(...caps), Math.max(...caps)];
}

function relief(lightYears: number): number {
  const [from, to] = R.G.galaxy.stars;
  return Math.round(R.foodReliefPrice({ ...from, x: 0, y: 0 }, { ...to, x: lightYears * LIGHT_YEAR, y: 0 }));
}

/** The tax at which a colony with these buildings and no other help keeps its morale. */
function steadyTax(buildings: number[] = []): number {
  const plain = { ...player, race: null as never, doctrines: [] };
  const change = (tax: number) => R.colonyMoraleDelta({ ...colony, buildings, trait: null, tax }, plain, 0);
  return Math.round(change(0) / (change(0) - change(1)));
}

/** From which morale on crews bear a debt for how long. */
function patience(): number[] {
  const kept = colony.morale;
  const found: number[] = [];
  for (let morale = 100; morale >= 0; morale--) {
    colony.morale = morale;
    const years = R.debtGraceYears(player);
    if (years !== found.at(-1)) found.push(years);
    colony.morale = morale - 1;
    if (morale > 0 && R.debtGraceYears(player) !== years) found.push(morale, R.debtGraceYears(player));
  }
  colony.morale = kept;
  return found;
}

function specGain(resource: R.Richness, kind: string): number {
  const star = {
    ...R.G.galaxy.stars[0],
    resource,
    visual: { ...R.G.galaxy.stars[0].visual, kind },
  } as R.Star;
  const plain = R.COLONY_SPECS.find(({ id }) => id === 'farm')!.eff.food!;
  return R.colonySpecEff({ ...colony, spec: 'farm', starRef: star }, 'food') / plain;
}

function damagePerSpace(id: number): number {
  const { power, rate, size } = R.WEAPONS.find((row) => row.id === id)!;
  return Math.round((power * rate * 25) / size) / 100;
}

/** The share of a hit that these plates let through at a colony guarded by ships. */
function passesPlates(armorId: number, plates: number): number {
  const { armor } = R.SpatialCombat.design({
    id: 1,
    side: 0,
    size: 1600,
    armorId,
    plates,
    engineId: 5,
    engineCount: 9,
  });
  const gun = R.combatWeapons.get(5)!;
  const shot = { weapon: gun, raw: 100_000 } as R.CombatShot;
  const target = { armor, corrosion: [] as number[] } as R.CombatFighter;
  return percent(Math.round(hitDamage(shot, target, 0) / 1000) / 100);
}

function resale(paidCredits: number): number {
  const { cost } = R.blueprintStats(ship.blueprintSnapshot);
  const share =
    R.economySalvageV2({ ...ship, hp: 1, maxHp: 1, paidCredits }) /
    (paidCredits < 9 ? paidCredits : cost * 1.1);
  return Math.round(share * 20) * 5;
}

function inYear<Result>(year: number, ask: () => Result): Result {
  const now = R.G.turn;
  R.G.turn = year;
  const answer = ask();
  R.G.turn = now;
  return answer;
}

function tributeAsked(): number {
  R.G.diploOffers = [];
  R.offerToHuman(R.G.players[1], 'tribute');
  return R.G.diploOffers[0].sum;
}

function cacheFound(): number {
  const before = player.money;
  R.resolveAnomaly({ ...R.G.galaxy.stars[0], anomaly: 'cache' }, [ship]);
  return player.money - before;
}

/** What a million people at this work yield where nothing helps them. */
function plainYield(work: 'ind' | 'sci'): number {
  const alloc = { farm: 0, ind: 0, sci: 0, mine: 0, [work]: 1 };
  const star = { ...R.G.galaxy.stars[0], resource: 'СТАНД' } as R.Star;
  const plain = { ...colony, alloc, buildings: [], trait: null, pop: 1, morale: 50, starRef: star };
  return tenth(R.economyOutputV2(plain as R.Colony)[work]);
}

function exampleDefence(): number {
  return Math.round(10 * R.MILITIA_PER_POP + building(10).defBonus! + building(16).defBonus!);
}

/** By how much colony events move morale, and what a found vein adds. */
function eventFigures(): number[] {
  const moved: number[] = [];
  const tried = { ...colony, oreBonus: 0, queue: null } as R.Colony;
  for (const { apply } of R.COLONY_EVENTS) {
    apply(tried, {
      changeMorale: (_, by) => moved.push(Math.abs(by)),
      colonyPopCap: () => 99,
      trimAllocToPop: () => {},
    });
  }
  return [...moved, percent(tried.oreBonus)];
}

/** The theory levels at which things open, but for those that are there from the start. */
function levelsOf(things: readonly { readonly treq: number }[]): number[] {
  return things.map(({ treq }) => treq).filter(Boolean);
}

/** Figures of an example or of advice, which no rule holds. */
const example = (...figures: number[]) => figures;

const FIGURES: Readonly<Record<number, () => readonly number[]>> = {
  0: () => [...example(12, 3), design(1).price, design(1).upkeep],
  2: () => [10, 15, 60, 70, 45, 120, ...example(8, 80, 60), 8 * 60 + 80 * 10 + 60 * 15],
  3: () => [R.gameYear(1)],
  5: () => {
    const year = turnInterval() / 1000;
    return [...SPEED_STEPS, year, ...example(300), (300 * year) / 60];
  },
  6: () => [
    ...example(1, 4, 5, 12, 25, 100),
    R.FARM_BASE,
    percent(R.FARM_BUILDING_WEIGHT),
    R.FOOD_STORE_FACTOR,
    ...[4, 12].map((pop) => R.срокРостаКолонии({ ...colony, pop, buildings: [] })),
    R.FOOD_RELIEF_PRICE,
    relief(25),
    relief(100),
    percent(R.FOOD_RELIEF_LOSS),
    R.пределКонвоев(0),
    ...capsOf('БЕДНАЯ'),
    ...capsOf('СТАНД'),
    ...capsOf('БОГАТ'),
    percent(R.ДОЛЯ_ДОМА_ЗА_УРОВЕНЬ),
    R.МАКС_УРОВЕНЬ_ДОМОВ,
    1 + R.CROWDING_FOOD,
  ],
  7: () => [
    ...example(3),
    ...[0, 50, 100].flatMap((morale) => [morale, tenth(R.moraleEfficiency(morale))]),
    ...[50, 100].map((morale) => Math.round(10 * R.moraleEfficiency(morale))),
    steadyTax(),
    steadyTax([4]),
    R.RIOT_MORALE,
    percent(R.RIOT_CHANCE),
  ],
  8: () => [
    ...example(30, 50, 20, 40),
    Math.round(30 * R.ECONOMY_V2.taxPerPop) / 100,
    ...[3, 9, 13].map((id) => percent(building(id).incomeMult!)),
    percent(R.ECONOMY_V2.tradePerLevel),
    ...[14, 35].map((id) => building(id).tradeMult!),
  ],
  9: () => [
    plainYield('ind'),
    percent(R.ДОЛЯ_ДОМА_ЗА_УРОВЕНЬ),
    R.МАКС_УРОВЕНЬ_ДОМОВ,
    R.МАКС_УРОВЕНЬ_ТОРГОВЛИ,
    R.ПРИБАВКА_ТЕРРАФОРМА,
    R.МАКС_УРОВЕНЬ_ТЕРРАФОРМА,
    R.TERRAFORM_THEORY,
    R.CLONE_THEORY,
    R.MAX_WAITING + 1,
    Math.min(...R.BUILDINGS.map(({ minYears }) => minYears)),
    ...[0, 5, 7].map((hull) => R.ECONOMY_V2.shipsMinimumYears[R.HULLS[hull].size]),
  ],
  10: () => {
    const { refugees, ...timed } = R.GALACTIC_EVENTS;
    return [
      R.GALACTIC_START_YEAR,
      R.GALACTIC_MAX,
      ...Object.values(timed).flatMap(({ years }) => years),
      R.WARNING_YEARS,
      percent(R.RETURNING),
      percent(R.DYING),
    ];
  },
  11: () => {
    const kinds = R.ANOMALIES.flatMap(({ good, weight }) => Array<boolean>(weight).fill(good));
    const quarters = (4 * kinds.filter(Boolean).length) / kinds.length;
    return [
      percent(R.ANOMALY_CHANCE),
      percent(1 - R.STORM_HP_LEFT),
      ...example(100, 4),
      inYear(100, cacheFound),
      Math.round(quarters),
    ];
  },
  12: () => [
    percent(R.TRAIT_CHANCE),
    ...percents(...R.PLANET_TRAITS.map(({ eff }) => eff)),
    R.SURVEY_YEARS_SHIP,
    R.colonySurveyLeft({ ...colony, surveyYears: 0 }),
  ],
  13: () => [
    R.SURVEY_YEARS_SHIP,
    R.colonySurveyLeft({ ...colony, surveyYears: 0 }),
    percent(R.BARREN_CRUST_CHANCE),
    R.RES_STORE_BASE,
    ...[31, 32, 33].map((id) => percent(building(id).resStore!)),
    ...[33, 34].map((id) => percent(building(id).mine!)),
    percent(R.COLONY_SPECS.find(({ id }) => id === 'mine')!.eff.mine!),
    percent(R.RES_CONVOY_LOSS),
    ...[1, 7].flatMap((hull) => Object.values(R.shipResourceCost(design(hull).parts))),
    ...['ore', 'seismic'].flatMap((id) => percents(R.traitById(id)!.eff)),
  ],
  14: () => [percent(R.BUILDING_REFUND), R.REFUND_PER_PERSON],
  15: () => [
    R.SPEC_FROM_POP,
    // The population cap is a number, and what doubles is told in words.
    ...R.COLONY_SPECS.flatMap(({ eff }) => Object.values(eff)).flatMap((value) =>
      value > 1 ? value : value === 1 ? [] : percent(value),
    ),
    specGain('СТАНД', 'ocean'),
    specGain('БОГАТ', 'ice'),
    specGain('БЕДНАЯ', 'ice'),
  ],
  16: () => [
    R.COLONY_EVENTS_FROM,
    ...eventFigures(),
    percent(R.MAX_ORE_BONUS),
    ...R.COLONY_RANKS.slice(1).flatMap(({ min, money, ind }) => [min, percent(money), percent(ind)]),
    Array.from({ length: 100 }, (_, morale) => morale).findLastIndex((morale) =>
      R.COLONY_EVENTS.find(({ id }) => id === 'strike')!.когда!({ ...colony, morale }),
    ) + 1,
  ],
  17: () => {
    const share = (colonies: number) =>
      percent(Math.min(R.АДМИН_ПРЕДЕЛ, (colonies - 1) * R.АДМИН_ЗА_КОЛОНИЮ));
    const cost = (colonies: number) => Math.round(2 * share(colonies));
    return [
      share(2),
      percent(R.АДМИН_ПРЕДЕЛ),
      ...[1, 4, 8, 12, 16, 18].flatMap((colonies) => [colonies, share(colonies)]),
      ...example(200, 9),
      share(9),
      cost(8),
      cost(9),
      cost(9) - cost(8),
    ];
  },
  18: () => [
    R.batteryHp(1),
    R.BATTERY_ATTACK_PER_DEFENCE,
    R.defencePieces(Infinity),
    R.MILITIA_PER_POP,
    ...[10, 16, 17, 25, 30, 37].map((id) => building(id).defBonus!),
    building(16).mineDamage!,
    building(17).shield!,
    R.ЩИТ_КОРАБЛЕЙ,
    1 + building(24).speedMult!,
    ...example(10),
    exampleDefence(),
    R.batteryHp(exampleDefence()),
    Math.round(exampleDefence() * R.BATTERY_ATTACK_PER_DEFENCE),
  ],
  19: () => [R.BUILDINGS.length, ...example(3), ...levelsOf(R.BUILDINGS)],
  20: () => [plainYield('sci')],
  21: () => [...example(1, 2), ...[5, 25, 63].flatMap((level) => [level, R.theoryUnlockYear(level)])],
  22: () => R.TECH_CAT_EFFECT.map(({ per }) => percent(per)),
  23: () => [
    R.ОЧЕРЕДЬ_НАУКИ,
    10 * Math.round(R.PRACTICAL_POOL[0].cost / 10),
    1000 * Math.floor(R.PRACTICAL_POOL.at(-1)!.cost / 1000),
    R.ECONOMY_V2.researchMinimumYears,
    ...[0, 4, 7, 13].map(damagePerSpace),
    ...R.HULLS.filter(({ treq }) => treq > 0).map(({ treq }) => treq),
    R.HULLS[7].size,
    R.HULLS[7].size / R.HULLS[0].size,
  ],
  24: () => {
    const worst = R.sciStagnationMult({ ...player, sciNeglect: { ...R.noNeglect(), theory: 999 } });
    return [
      percent(R.SCI_NEGLECT_SHARE),
      percent(R.SCI_FOCUS_PER_YEAR),
      percent(R.SCI_FOCUS_MAX),
      R.SCI_NEGLECT_GRACE,
      percent(1 - worst),
    ];
  },
  25: () => [
    ...R.DOCTRINE_TIERS.map(({ level }) => level),
    ...R.DOCTRINE_TIERS.flatMap(R.allDoctrineOptions)
      .flatMap(({ eff }) => Object.entries(eff))
      .map(([key, value]) => (key === 'popCap' ? value : percent(value))),
  ],
  26: () => {
    const { parts, spaceMax } = design(1);
    const engines = parts.engineCount * R.ENGINES[0].size;
    const plates = parts.armorCount * R.ARMORS[0].size;
    return [
      R.ГРУЗ_КОРПУСА,
      ...R.ENGINES.slice(1).map(({ простор }) => percent(простор)),
      ...levelsOf(R.ENGINES),
      percent(R.ECONOMY_V2.shipUpkeepRate),
      design(1).upkeep,
      design(7).upkeep,
      spaceMax,
      engines,
      plates,
      spaceMax - engines - plates,
      parts.weaponCount,
      R.ARMORS[0].size / R.WEAPONS[0].size,
    ];
  },
  27: () => [
    R.MAX_JUMP_TURNS_COMBAT,
    R.MAX_JUMP_TURNS_COLONIZER,
    resale(1e6),
    resale(8),
    percent(R.MODERNIZE_COST_SHARE),
  ],
  28: () => [percent(R.TROPHY_HEALTH), percent(R.POP_KEPT), R.MORALE_AFTER_CAPTURE, R.OCCUPATION_YEARS],
  29: () => {
    const sizeIn = (year: number) => inYear(year, R.pirateRaidSize);
    const years = Array.from({ length: 999 }, (_, year) => year);
    return [
      R.PIRATE_START_YEAR,
      years.find((year) => sizeIn(year) === 2)!,
      years.find((year) => sizeIn(year) === sizeIn(999))!,
      sizeIn(999),
      percent(R.LOOT_SHARE),
      ...example(100),
      inYear(100, R.lootLimit),
      percent(R.BOUNTY_SHARE),
    ];
  },
  30: () => {
    const own = (generation: number) =>
      R.WEAPONS.filter(({ id, раса }) => раса && id % 2 === generation).map(({ treq }) => treq);
    const about = (levels: number[]) => 5 * Math.round(levels.reduce((a, b) => a + b) / levels.length / 5);
    return [
      ...levelsOf(R.WEAPONS.filter(({ раса }) => !раса)),
      about(own(0)),
      about(own(1)),
      R.WEAPONS[14].rate / R.WEAPONS[0].rate,
      percent(R.BEAM_ARMOR_PIERCE),
    ];
  },
  31: () => {
    const attack = (exp: number) => R.shipAttackMult({ ...ship, exp }, player);
    const traits = R.ADMIRAL_TRAITS.filter(({ id }) => id !== 'thrifty').map(({ eff }) => eff);
    return [
      percent(attack(1) / attack(0) - 1),
      percent(R.TRAINING_PER_EXPERIENCE),
      R.WINNER_EXPERIENCE,
      R.ADMIRAL_EXP,
      ...percents(...traits),
    ];
  },
  32: () => {
    const free = Array.from({ length: 40 }, (_, ships) => ships).findLastIndex(
      (ships) => R.fleetLogisticsMult(ships) === 1,
    );
    return [
      free,
      percent(R.fleetLogisticsMult(free + 1) - 1),
      ...example(40),
      tenth(R.fleetLogisticsMult(40)),
      40 * design(1).upkeep,
      Math.round(40 * design(1).upkeep * R.fleetLogisticsMult(40)),
    ];
  },
  33: () => {
    const rate = R.colonyRepairRate({ ...colony, lastInd: 20 });
    const years = design(7).price / 2 / R.REPAIR_EFFICIENCY / rate;
    return [Math.round(100 / R.REPAIR_EFFICIENCY), ...example(20), Math.ceil(years)];
  },
  34: () => [...patience(), -R.DEBT_HARD_LIMIT],
  36: () => [
    ...R.ARMORS.map(({ protect }) => protect),
    ...levelsOf(R.ARMORS),
    ...example(10),
    ...[0, 6].map((armour) => passesPlates(armour, 10)),
    ...[
      [1, 2],
      [1, 1],
      [2, 1],
    ].map(([shot, armour]) => Math.round((100 * R.damageThroughArmor(shot, armour)) / shot)),
  ],
  38: () => [R.SURVEY_YEARS_SHIP, Math.round(R.SIGHT_RANGE / LIGHT_YEAR)],
  39: () => {
    const harvest = (resource: R.Richness) =>
      R.economyOutputV2({ ...colony, starRef: { ...R.G.galaxy.stars[0], resource } }).food;
    return [harvest('БОГАТ'), harvest('БЕДНАЯ')].map((food) =>
      Math.round(percent(food / harvest('СТАНД') - 1)),
    );
  },
  40: () => [R.makeColony(R.G.galaxy.stars[0], 0).pop, design(5).price],
  41: () => [
    percent(R.RELIC_CHANCE),
    // What doubles and what a crew learns is told in words.
    ...R.ARTEFACTS.flatMap(({ eff }) => Object.entries(eff))
      .filter(([key]) => !['maxMorale', 'popCapMult', 'expBonus'].includes(key))
      .map(([, value]) => (Number(value) < 1 ? percent(Number(value)) : Number(value))),
  ],
  42: () => [
    R.RACES.length,
    ...R.ДОСТИЖЕНИЯ.flatMap(({ раса, условие }) =>
      раса && 'сколько' in условие && Number(условие.сколько) > 1 ? Number(условие.сколько) : [],
    ),
    R.COLONIES_TO_PROVE,
  ],
  43: () => [
    percent(mode('domination').share!),
    mode('domination').hold!,
    percent(mode('domination').minColonized!),
    mode('science').theory!,
    mode('economy').score!,
    R.GAME_START_YEAR + mode('timed').years!,
    mode('timed').years!,
    percent(mode('relics').share!),
    R.ПРЕВОСХОДСТВО_ЛЕТ,
    percent(R.ПРЕВОСХОДСТВО_ДОЛЯ),
    R.LEAST_COLONISED.supremacy,
  ],
  44: () => [
    R.РОЙ_НЕ_РАНЬШЕ,
    R.РОЙ_ДЕРЖАВ_МАЛО,
    R.РОЙ_ТИШИНЫ_ЛЕТ,
    R.РОЙ_КРАЙНИЙ_СРОК,
    R.РОЙ_ЗВЁЗД,
    R.РОЙ_МЕЖДУ_ВОЛНАМИ,
    R.РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ,
  ],
  45: () => [
    R.TRADE_BUY_WEAK,
    R.TRADE_SELL_WEAK,
    R.TRADE_BUY_STRONG,
    R.TRADE_SELL_STRONG,
    percent(R.TRADE_SWING),
    R.TRADE_DRIFT_YEARS,
    R.TRADE_RESTOCK_YEARS,
  ],
  46: () => {
    const trust = (betrayals: number) => {
      player.betrayals = betrayals;
      return R.trustFactor(player.id);
    };
    return [
      R.BETRAYAL_MORALE,
      percent(trust(0) - trust(1)),
      percent(trust(9)),
      R.ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МИН,
      R.ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МАКС,
      R.СРОК_ПРЕДЛОЖЕНИЯ,
      ...example(100),
      inYear(100, tributeAsked),
    ];
  },
  47: () => [R.SAVE_SLOTS.length, R.HISTORY_EVERY],
  49: () => [R.MIXES.ind.ind, R.MIXES.sci.sci, R.MIXES.mine.mine, R.MIXES.farm.farm].map(percent),
  50: () => {
    const { содержание, стройкаФлота } = R.aiBudgetShares({ ...R.G.players[1], spec: 'UNIV' });
    return [R.ЗАБЫВАЮТ_ПОРАЖЕНИЕ_ЗА, ...[содержание, стройкаФлота].map((share) => Math.round(100 * share))];
  },
  51: () => [
    ...Object.values(R.SPECS).flatMap(({ ind, sci, combat }) =>
      [ind, sci, combat].filter((factor) => factor !== 1).map((factor) => percent(factor - 1)),
    ),
    ...R.RACES.map(({ schools }) => schools.length),
    ...R.RACES.flatMap(({ trait }) => Object.entries(trait)).map(([key, value]) =>
      key === 'popCap' ? value : percent(value),
    ),
    ...R.RACES.flatMap(({ start }) => [
      ...[start?.pop, start?.money, start?.research].flatMap((figure) => Math.abs(figure ?? 0) || []),
      ...(start?.ships ?? []).map(({ n }) => n).filter((n) => n > 1),
    ]),
  ],
  52: () => {
    const { easy, hard } = R.DIFFICULTIES;
    return [
      ...Object.values(R.GRACE_YEARS),
      ...[easy.econ, easy.combat, hard.econ - 1, hard.combat - 1].map(percent),
    ];
  },
  54: () => example(20, 40, 3),
  55: () => [
    percent(R.ECONOMY_V2.buildingUpkeepRate),
    R.ECONOMY_V2.servicePerPop,
    R.ECONOMY_V2.researchSalary,
    R.ТОРГ_БАЗА,
    R.УСКОРЕНИЕ_ЦЕНА,
    R.УСКОРЕНИЕ_МИНИМУМ,
  ],
  56: () => [
    percent(R.ТУМАННОСТЬ_СКОРОСТЬ),
    R.ТУМАННОСТЬ_ПИРАТЫ_ВЕС,
    R.ТУМАННОСТЬ_АРТЕФАКТЫ,
    percent(R.ПОЯС_УРОН_В_ПУТИ),
    percent(R.ПОЯС_УРОН_НА_ОРБИТЕ),
    percent(R.ПОЯС_ПРОЧНОСТЬ_МИН),
    R.ПОЯС_ОБОРОНА,
    R.ПОЯС_ДРЕЙФ_МИН,
    R.ПОЯС_ДРЕЙФ_МАКС,
  ],
};

function figuresOf(body: string): number[] {
  const text = body
    .replace(/<br>/g, '\n')
    .replace(/<[^>]+>/g, '')
    .replace(/^\d\. /gm, '');
  const found = text.match(/\d+(?: \d{3}\b)*(?:[.,]\d+)?/g) ?? [];
  return found.map((figure) => Number(figure.replaceAll(' ', '').replace(',', '.')));
}

const asSet = (figures: readonly number[]) => [...new Set(figures)].sort((a, b) => a - b);

test.each(HELP_TEXT.map(({ t, b }, n) => [n, t, b] as const))('page %d, %s', (n, _, body) => {
  expect(asSet(figuresOf(body))).toEqual(asSet(FIGURES[n]?.() ?? []));
  for (const texts of [LANG_EN_HELP, LANG_UK_HELP]) {
    expect(figuresOf(texts[`help.${n}.body`]).sort()).toEqual(figuresOf(body).sort());
  }
});

test('the manual lists the paths of every race, its own first', () => {
  const pages = [
    [HELP_TEXT[51].b, {}, ' — '],
    [LANG_EN_HELP['help.51.body'], LANG_EN_DATA, ': '],
    [LANG_UK_HELP['help.51.body'], LANG_UK_DATA, ' — '],
  ] as const;
  for (const [body, names, colon] of pages) {
    const named = (key: string, russian: string) => (names as Dictionary)[key] ?? russian;
    for (const { id, name, schools } of R.RACES) {
      const paths = schools.map((code) => named(`spec.${code}.short`, R.SPECS[code].short)).join(', ');
      expect(body).toContain(`${named(`race.${id}.name`, name)}${colon}${paths}`);
    }
  }
});

test.each(['ru', 'en', 'uk'] as const)('buildings are described by their own figures: %s', (language) => {
  const figures = R.BUILDINGS.map(({ id, eff, upkeep, minYears }) => {
    const { стабильноеСветило, ...effects } = eff;
    const weight = eff.farmBonus ? [R.FARM_BUILDING_WEIGHT] : [];
    return [`building.${id}.desc`, [...Object.values(effects), ...weight, upkeep, minYears].sort().join(' ')];
  });
  const described = R.BUILDINGS.map(({ id, desc }) => {
    const key = `building.${id}.desc`;
    const text = language === 'ru' ? desc.replace('сверхновой +1', '') : (dataText(key, language) ?? '');
    const withShares = text.replace(/([\d.]+)%/g, (_, share) => String(share / 100));
    return [key, figuresOf(withShares).sort().join(' ')];
  });
  expect(Object.fromEntries(described)).toEqual(Object.fromEntries(figures));
});

test.each([
  ['ru', 'на четверть', 'почти вдвое'],
  ['en', 'a quarter', 'nearly doubled'],
  ['uk', 'на чверть', 'майже вдвічі'],
])('the difficulties are described by their own figures: %s', (language, quarter, nearlyDoubled) => {
  const { easy, hard } = R.DIFFICULTIES;
  setLang(language);
  const notes = Object.entries(DIFF_NOTE).map(([difficulty, note]) => {
    const text = tHtml(`>${note}<`).replace(quarter, '25').replace(nearlyDoubled, '70');
    return [difficulty, figuresOf(text)];
  });
  setLang('ru');
  expect(Object.fromEntries(notes)).toEqual({
    easy: [...[easy.econ, easy.combat].map((factor) => percent(1 - factor)), R.GRACE_YEARS.easy],
    normal: [R.GRACE_YEARS.normal],
    hard: [
      ...[hard.econ, hard.combat, hard.aggression].map((factor) => percent(factor - 1)),
      R.GRACE_YEARS.hard,
    ],
  });
});

test('the page about the game counts its ship models and its code rightly', () => {
  const models = readdirSync('assets/models').length;
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!\.test|\.fixture)\.(ts|css)$/.test(file),
  );
  const lines = sources.reduce(
    (sum, file) => sum + readFileSync(`src/${file}`, 'utf8').split('\n').length,
    0,
  );
  const texts = [
    ABOUT_BLOCKS.find(({ key }) => key === 'made')!.body,
    interfaceText('en', 'about.made.body'),
    interfaceText('uk', 'about.made.body'),
  ];
  for (const text of texts) {
    const [thousands, ships] = text!.match(/\d+/g)!.map(Number);
    expect(ships).toBe(models);
    expect(Math.abs(lines / 1000 - thousands)).toBeLessThan(10);
  }
});
