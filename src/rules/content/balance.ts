/** Every number the rules are tuned by. Nothing writes them, and nothing else in the rules is as free to change. */

export const ECONOMY_V2 = Object.freeze({
  version: 'economy-2.0', // stored with every party; one with another tag is converted when it is loaded
  taxPerPop: 2.2, // credits per inhabitant and year at a full tax
  shipPriceFloor: 0.65, // bounds of a colony's factor on ship prices
  shipPriceCeiling: 1.5,
  shipUpkeepRate: 0.015, // yearly, per credit of price
  buildingUpkeepRate: 0.003, // yearly, per credit of price
  researchSalary: 0.04, // credits per point of science
  servicePerPop: 0.04, // credits per inhabitant
  tradePerLevel: 0.025, // added to the tax factor by each trade level
  maxIncomeMultiplier: 1.6,
  maxPositiveOutputBonus: 1, // so no output more than doubles
  maxWorkerIndustryBonus: 3.8, // caps of what a colony's buildings may add up to
  maxWorkerScienceBonus: 3.5,
  maxFlatIndustry: 24,
  maxFlatScience: 18,
  maxFarmBonus: 6,
  researchMinimumYears: 3,
  growthBase: 10, // years between two inhabitants, plus a share for each who lives there
  growthPopStep: 0.25,
  /** Least years to build a ship, by the size of its hull. */
  shipsMinimumYears: {
    50: 3,
    120: 4,
    220: 6,
    300: 8,
    420: 10,
    500: 8,
    600: 12,
    1000: 18,
    1600: 24,
  } as Readonly<Record<number, number>>,
});

export const TECH_PACE_SCALE = 1; // factor on the price of every theory level
export const THEORY_YEAR_BASE = 2.2; // level L opens after 2.2·L + 0.28·L(L + 1)/2 years
export const THEORY_YEAR_STEP = 0.28;
export const CAT_LEVEL_STEP = 30; // a science field pays 30 × its level for the next one
export const ПРОСТОЙ_НАУКИ_МОЛЧАНИЕ = 25; // years between two reminders that science stands idle
export const ЗАБЫВАЮТ_ПОРАЖЕНИЕ_ЗА = 120; // years
export const SCI_NEGLECT_GRACE = 12; // years below the share before knowledge decays
export const SCI_NEGLECT_SHARE = 0.15;
export const SCI_FOCUS_PER_YEAR = 0.01; // bonus of the favoured side for each year of the other's neglect
export const SCI_FOCUS_MAX = 0.15;
export const TERRAFORM_THEORY = 18; // theory level
export const CLONE_THEORY = 18; // theory level

export const МАКС_УРОВЕНЬ_КЛОНОВ = 6;
export const МАКС_УРОВЕНЬ_ДОМОВ = 8;
export const МАКС_УРОВЕНЬ_ТОРГОВЛИ = 8;

export const АДМИН_ЗА_КОЛОНИЮ = 0.015; // share of income for each colony beyond the first
export const АДМИН_ПРЕДЕЛ = 0.25;
export const ТОРГ_БАЗА = 0.12; // credits per unit of industry that no building job uses
export const УСКОРЕНИЕ_ЦЕНА = 3; // credits per missing unit of work
export const УСКОРЕНИЕ_МИНИМУМ = 20;

export const ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МИН = 5; // years
export const ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МАКС = 20;
export const ПЕРЕРЫВ_ПЕРЕГОВОРОВ = ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МАКС; // taken for a record that holds none
export const ОЧЕРЕДЬ_НАУКИ = 5; // the running item included

export const ДОЛЯ_ДОМА_ЗА_УРОВЕНЬ = 0.2; // share of the planet's own population cap
export const ПРИБАВКА_ТЕРРАФОРМА = 1.15; // factor on that cap
export const МАКС_УРОВЕНЬ_ТЕРРАФОРМА = 2;
export const ЦЕНА_ТЕРРАФОРМА = 350;
export const РОСТ_ЦЕНЫ_ТЕРРАФОРМА = 350;

export const MINE_BASE = 2.4; // units per miner and year
export const RES_STORE_BASE = 40;
export const RES_CONVOY_LOSS = 0.15; // share lost between own worlds

export const TRADE_BUY_WEAK = 14; // credits per unit, from a bloc that holds nothing to one that holds the galaxy
export const TRADE_BUY_STRONG = 10;
export const TRADE_SELL_WEAK = 3;
export const TRADE_SELL_STRONG = 5;
export const TRADE_STOCK_BASE = 60;
export const TRADE_STOCK_STRONG = 220;
export const TRADE_RESTOCK_YEARS = 8; // to refill a quarter of the stock
export const TRADE_GLUT_LIMIT = 2; // stocks that must be sold for the price to fall to its floor
export const TRADE_SWING = 0.2; // amplitude of the price waves
export const TRADE_DRIFT_YEARS = 22;

export const FARM_BASE = 2; // food per farmer and year
export const FARM_BUILDING_WEIGHT = 0.12;
export const FOOD_STORE_FACTOR = 1.6; // in growth thresholds
export const FOOD_RELIEF_LOSS = 0.25; // share lost, growing with the distance
export const FOOD_RELIEF_PRICE = 9; // credits per unit, growing with the distance
export const MILITIA_PER_POP = 3.2; // defence per inhabitant
export const OCCUPATION_YEARS = 18;
export const OCCUPATION_PENALTY = 0.5; // factor on industry, science and tax
export const SURVEY_YEARS_SHIP = 4;

export const DEBT_GRACE_YEARS = 14; // at middling morale
export const DEBT_HARD_LIMIT = -250; // below it crews do not wait for the grace to end
export const REPAIR_BASE = 4; // hit points a year before industry counts
export const REPAIR_EFFICIENCY = 1.5;
export const MODERNIZE_COST_SHARE = 0.45; // of the new design's price

export const ARMOR_K = 0.75;
export const ARMOR_HP_MULT = 2;
export const PIERCE_STEEPNESS = 1.15; // exponent of damage through armour
export const BEAM_ARMOR_PIERCE = 0.5; // share of the armour a beam ignores
export const PLANET_GUN_POWER = 0.18;
export const ЩИТ_КОРАБЛЕЙ = 7; // most defenders that share a star shield
export const BATTLE_MAX_ROUNDS = 200;
export const BATTLE_PRESSURE_FROM = 30; // round after which damage grows, so that every battle ends

export const MAX_JUMP_TURNS_COMBAT = 18; // years of own speed that one jump may take
export const MAX_JUMP_TURNS_COLONIZER = 45;

export const PIRATE_START_YEAR = 30;
export const PIRATE_SPAWN_CHANCE = 0.35; // yearly
export const PIRATE_MAX_FLEETS = 4; // distinct stars they stand at or fly to
export const PIRATE_MAX_SHIPS = 7;
export const PIRATE_COOLDOWN_MIN = 100; // years
export const PIRATE_COOLDOWN_MAX = 200;
export const PIRATE_MAX_PER_TARGET = 3; // ships heading for one power

export const РОЙ_НЕ_РАНЬШЕ = 1500; // turn
export const РОЙ_ТИШИНЫ_ЛЕТ = 60; // years without a battle between powers that open the rift
export const РОЙ_ДЕРЖАВ_МАЛО = 3; // with so few powers left, peace alone opens it
export const РОЙ_КРАЙНИЙ_СРОК = 2000; // turn
export const РОЙ_ЗВЁЗД = 3;
export const РОЙ_ДОЛЯ_ОТ_СИЛЫ = 1.15; // of the median power's fleet
export const РОЙ_ВОЛНА_МАКС = 14;
export const РОЙ_МЕЖДУ_ВОЛНАМИ = 25;
export const РОЙ_КОРАБЛЕЙ_ПРЕДЕЛ = 26;
export const РОЙ_НА_ОДНУ_ДЕРЖАВУ = 6; // ships heading for one power
export const РОЙ_ОПЫТ = 4;
export const РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ = 2; // ships one power must hold at a rift star once the swarm is dead
export const GALACTIC_START_YEAR = 60;
export const GALACTIC_CHANCE = 0.035; // yearly
export const GALACTIC_MAX = 2; // at once

export const ADMIRAL_EXP = 6;

export const ТУМАННОСТЬ_СКОРОСТЬ = 0.6; // factor
export const ТУМАННОСТЬ_ПИРАТЫ_ВЕС = 3; // weight as a lair; other stars weigh 1
export const ТУМАННОСТЬ_АРТЕФАКТЫ = 2; // times as many relics
export const ПОЯС_УРОН_В_ПУТИ = 0.06; // share of full hull a year
export const ПОЯС_УРОН_НА_ОРБИТЕ = 0.02;
export const ПОЯС_ПРОЧНОСТЬ_МИН = 0.15; // a belt wears no ship below this share
export const ПОЯС_ОБОРОНА = 0.67; // factor
export const ПОЯС_ДРЕЙФ_МИН = 1; // map units a year
export const ПОЯС_ДРЕЙФ_МАКС = 2;
export const ПОЯС_ОЦЕНКА_ИИ = 0.7; // factor on what a computer power sees in a target there
