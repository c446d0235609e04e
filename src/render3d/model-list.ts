/**
 * The 96 ship models of the game: their files, the names under which these leave their data, and
 * how each is placed. The registry makes a handle of every row, the shipyards in `art/ships` a file.
 */
export interface ModelRow {
  /** The handle's name; `станция` in it marks an orbital base. */
  readonly имя: string;
  /**
   * Also the key under which the loader tracks the file's state, so equal paths share one load.
   */
  readonly файл: string;
  /**
   * Must match the name the file assigns, in Cyrillic capitals and underscores; otherwise the text
   * is never found and the model is marked broken after three fruitless loads.
   */
  readonly данные: string;
  /**
   * Sizes the small frames only; an inspection render is scaled by the measured extent instead.
   */
  readonly масштаб: number;
  readonly крен?: number;
  readonly осьZ?: boolean;
  readonly переворот?: boolean;
}

export interface FleetRows {
  /** By hull key, 0 to 8. */
  readonly корпуса: readonly ModelRow[];
  readonly грузовик: ModelRow;
  readonly станция: ModelRow;
}

/** Hulls built with the deck toward +Z are laid on their belly. */
export const КРЕН_СТАРЫХ = -Math.PI / 2;

/**
 * Each word is appended to the family's matching prefix: `corvette` after `zev-` gives
 * `models/zev-corvette-mesh.js`, and `КОРВЕТ` after `ЗЕВ_` gives `ЗЕВ_КОРВЕТ`.
 */
type RoleWords = readonly [name: string, file: string, data: string];

interface Family {
  readonly name: string;
  readonly file: string;
  readonly data: string;
  /**
   * Applies to the nine hulls and the cargo ship, not to the station, whose placement comes from
   * `base` alone.
   */
  readonly крен?: number;
  /** Hull keys 0 to 8, then the cargo ship. */
  readonly scales: readonly number[];
  readonly base: Pick<ModelRow, 'масштаб' | 'осьZ' | 'переворот'>;
  /**
   * A list of its own must keep ten entries in the order of `ROLES`, since position decides the
   * hull key and the scale.
   */
  readonly roles?: readonly RoleWords[];
}

/**
 * The first word does more than label: `создатьКорабль` looks for it in the handle's name and then
 * draws small frames at the usual tilt instead of the map's.
 */
const BASE: RoleWords = ['станция', 'station', 'СТАНЦИЯ'];

/**
 * The index is the hull key, 7 being the dreadnought, and index 9 is the cargo ship. An entry
 * inserted in the middle would shift every later hull onto another key and scale.
 */
const ROLES: readonly RoleWords[] = [
  ['корвет', 'corvette', 'КОРВЕТ'],
  ['фрегат', 'frigate', 'ФРЕГАТ'],
  ['крейсер', 'cruiser', 'КРЕЙСЕР'],
  ['линкор', 'battleship', 'ЛИНКОР'],
  ['гигант', 'giant', 'ГИГАНТ'],
  ['колонизатор', 'colonizer', 'КОЛОНИЗАТОР'],
  ['рейдер', 'raider', 'РЕЙДЕР'],
  ['дредноут', 'dread', 'ДРЕДНОУТ'],
  ['эсминец', 'destroyer', 'ЭСМИНЕЦ'],
  ['грузовик', 'cargo', 'ГРУЗОВИК'],
];

const HARUND_ROLES: readonly RoleWords[] = [
  ['посыльный', 'poslannik', 'ПОСЫЛЬНЫЙ'],
  ['караван', 'karavan', 'КАРАВАН'],
  ['фактория', 'faktoria', 'ФАКТОРИЯ'],
  ['гильдейский', 'gildeiskiy', 'ГИЛЬДЕЙСКИЙ'],
  ['монополия', 'monopoliya', 'МОНОПОЛИЯ'],
  ['подряд', 'podryad', 'ПОДРЯД'],
  ['курьер', 'kurier', 'КУРЬЕР'],
  ['золотой', 'zolotoi', 'ЗОЛОТОЙ'],
  ['конвоир', 'konvoir', 'КОНВОИР'],
  ['грузовик', 'gruzovik', 'ГРУЗОВИК'],
];

/**
 * `fleetRows` runs while the module loads and reads `BASE` and `ROLES`, so these constants have to
 * stand above this call.
 */
const commonShips = fleetRows({
  name: '',
  file: '',
  data: '',
  крен: КРЕН_СТАРЫХ,
  scales: [0.1665, 0.1442, 0.1356, 0.1707, 0.1222, 0.1649, 0.2136, 0.1756, 0.2094, 0.14],
  base: { масштаб: 0.133, осьZ: true },
});

/** Flown by every race without a fleet of its own. */
export const COMMON_FLEET: FleetRows = {
  корпуса: commonShips.корпуса.map(withCommonData),
  грузовик: withCommonData(commonShips.грузовик),
  станция: {
    имя: 'общая-станция',
    файл: modelPath('hu-station'),
    данные: 'ЛЮД_СТАНЦИЯ',
    масштаб: 0.133,
    осьZ: true,
  },
};

/**
 * Keys are race names; a race without a key here gets the common fleet. `satisfies` checks the
 * rows yet keeps the exact keys in the type, so a misspelt race fails to compile.
 */
export const FLEET_LIST = {
  harund: fleetRows({
    name: 'хар-',
    file: 'har-',
    data: 'ХАР_',
    scales: [0.2027, 0.1535, 0.2306, 0.1931, 0.1478, 0.1747, 0.1462, 0.1696, 0.1927, 0.5385],
    base: { масштаб: 0.1614 },
    roles: HARUND_ROLES,
  }),
  zevran: fleetRows({
    name: 'зев-',
    file: 'zev-',
    data: 'ЗЕВ_',
    scales: [0.5403, 0.2728, 0.4532, 0.4255, 0.3402, 0.448, 0.3042, 0.3605, 0.3985, 0.3705],
    base: { масштаб: 0.078, осьZ: true },
  }),
  sylph: fleetRows({
    name: 'сил-',
    file: 'syl-',
    data: 'СИЛ_',
    scales: [0.494, 0.3354, 0.3636, 0.3591, 0.368, 0.3146, 0.283, 0.3558, 0.35, 0.4117],
    base: { масштаб: 0.2226, осьZ: true },
  }),
  krogan: fleetRows({
    name: 'кро-',
    file: 'kro-',
    data: 'КРО_',
    крен: КРЕН_СТАРЫХ,
    scales: [0.0936, 0.1009, 0.1524, 0.159, 0.1074, 0.1276, 0.2056, 0.1236, 0.1239, 0.1573],
    base: { масштаб: 0.1855, осьZ: true },
  }),
  vex: fleetRows({
    name: 'век-',
    file: 'vx-',
    data: 'ВЕК_',
    scales: [0.5264, 0.4911, 0.3532, 0.3153, 0.3724, 0.4485, 0.3845, 0.3121, 0.3986, 0.4554],
    base: { масштаб: 0.138 },
  }),
  noctis: fleetRows({
    name: 'нок-',
    file: 'no-',
    data: 'НОК_',
    scales: [0.6412, 0.4617, 0.3356, 0.3514, 0.4035, 0.5091, 0.4788, 0.3353, 0.4683, 0.395],
    base: { масштаб: 0.101 },
  }),
  aquarid: fleetRows({
    name: 'акв-',
    file: 'aq-',
    data: 'АКВ_',
    крен: КРЕН_СТАРЫХ,
    scales: [0.1339, 0.1704, 0.1857, 0.1886, 0.195, 0.2261, 0.2405, 0.1915, 0.2235, 0.1942],
    base: { масштаб: 0.1615, осьZ: true, переворот: true },
  }),
} as const satisfies Record<string, FleetRows>;

/**
 * Data names are written out whole because no family prefix or suffix is added to them. These
 * eight rows and eleven in each of the eight fleets make up the 96 models.
 */
export const SPECIAL_MODELS = {
  мститель: special('пират-мститель', 'pirate-avenger', 'ПИРАТ_МСТИТЕЛЬ_ДАННЫЕ', 0.1259, КРЕН_СТАРЫХ),
  мародёр: special('пират-мародёр', 'pirate-marauder', 'ПИРАТ_МАРОДЁР_ДАННЫЕ', 0.1559, КРЕН_СТАРЫХ),
  флагман: special('пират-флагман', 'pirate-flagship', 'ПИРАТ_ФЛАГМАН_ДАННЫЕ', 0.1136, КРЕН_СТАРЫХ),
  пожиратель: special('рой-пожиратель', 'roy-pozhiratel', 'РОЙ_ПОЖИРАТЕЛЬ', 0.145),
  разоритель: special('рой-разоритель', 'roy-razoritel', 'РОЙ_РАЗОРИТЕЛЬ', 0.15),
  поглотитель: special('рой-поглотитель', 'roy-poglotitel', 'РОЙ_ПОГЛОТИТЕЛЬ', 0.16),
  гнездо: special('рой-гнездо', 'roy-gnezdo', 'РОЙ_ГНЕЗДО', 0.17),
  оборона: special('оборона', 'sat-defense', 'ОБОРОНА_СПУТНИК', 0.2348),
} as const;

/**
 * Joins the prefixes with the role words and pairs each role with its scale by index. For
 * `harund`, role 9 becomes `хар-грузовик` from `models/har-gruzovik-mesh.js` at scale 0.5385.
 */
function fleetRows(family: Family): FleetRows {
  const row = ([name, file, data]: RoleWords) => ({
    имя: family.name + name,
    файл: modelPath(family.file + file),
    данные: family.data + data,
  });
  const roles = family.roles ?? ROLES;
  // `scales` needs a number for every role, because the `!` keeps the compiler from reporting a
  // list that is too short.
  const ships = roles.map((words, role) => ({
    ...row(words),
    масштаб: family.scales[role]!,
    крен: family.крен,
  }));
  // The slice takes indices 0 to 8, so position in `корпуса` equals the hull key, and index 9
  // stays apart as the cargo ship.
  return { корпуса: ships.slice(0, 9), грузовик: ships[9]!, станция: { ...row(BASE), ...family.base } };
}

/**
 * Returns a copy with only the data name changed, as from `КОРВЕТ` to `КОРВЕТ_ДАННЫЕ`; the file
 * path keeps its stem.
 */
function withCommonData(row: ModelRow): ModelRow {
  return { ...row, данные: `${row.данные}_ДАННЫЕ` };
}

/**
 * A roll left out stays undefined, which `создатьКорабль` takes as zero.
 */
function special(имя: string, file: string, данные: string, масштаб: number, крен?: number): ModelRow {
  return { имя, файл: modelPath(file), данные, масштаб, крен };
}

/**
 * The path is relative, so it resolves against the page's base address, and the loader adds the
 * version query itself.
 */
function modelPath(stem: string): string {
  return `models/${stem}-mesh.js`;
}
