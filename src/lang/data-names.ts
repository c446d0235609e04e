/**
 * The content tables hold Russian names. On a change of language they are rewritten in place, so that every
 * place that prints a hull's `name` shows the chosen language. A snapshot keeps the Russian texts.
 */
import type { LangCode } from './dictionary';
import { dataText, LANGS, ЯЗЫК } from './languages';
import { t, td, tk, tИмя, tКомандир } from './text-lookup';

type Row = object;
type Rows = readonly Row[] | Readonly<Record<string, Row>>;

/** The tables whose texts are translated, and what has to follow a translation. */
export interface ContentTables {
  ENGINES?: Rows;
  ARMORS?: Rows;
  WEAPONS?: Rows;
  HULLS?: Rows;
  BUILDINGS?: Rows;
  RACES?: Rows;
  PLANET_TRAITS?: Rows;
  ADMIRAL_TRAITS?: Rows;
  GALACTIC_EVENTS?: Rows;
  ANOMALIES?: Rows;
  STAR_TEMPS?: Rows;
  RESOURCES?: Rows;
  VICTORY_MODES?: Rows;
  COLONY_EVENTS?: Rows;
  COLONY_SPECS?: Rows;
  DIPLO_STATES?: Rows;
  SPECS?: Rows;
  PLANET_TYPE_LABEL?: Record<string, string>;
  TECH_CATS?: readonly string[];
  TECH_CAT_EFFECT?: readonly { readonly key: string }[];
  rebuildPracticalPool?: () => void;
}

const givers: (() => ContentTables)[] = [];

/** The owner of tables hands them in at load; they are read only when a language is applied. */
export function giveContentTables(tables: () => ContentTables): void {
  givers.push(tables);
}

interface TableTexts {
  readonly table: Exclude<
    keyof ContentTables,
    'PLANET_TYPE_LABEL' | 'TECH_CATS' | 'TECH_CAT_EFFECT' | 'rebuildPracticalPool'
  >;
  readonly kind: string;
  readonly fields: readonly string[];
  /** The field that names a row in the dictionary. Keyed tables use their key. */
  readonly idField?: string;
}

const NAME_DESC = ['name', 'desc'];
const NAME_SHORT_DESC = ['name', 'short', 'desc'];
const TRAIT_TEXTS = ['name', 'desc', 'text'];
const EVENT_TEXTS = ['name', 'text', 'gain', 'cost'];
const RACE_TEXTS = ['name', 'lore', 'prologue', 'goal', 'gain', 'cost', 'gainSoft', 'costSoft'];

const TRANSLATED: readonly TableTexts[] = [
  { table: 'ENGINES', kind: 'engine', fields: NAME_DESC },
  { table: 'ARMORS', kind: 'armor', fields: NAME_DESC },
  { table: 'WEAPONS', kind: 'weapon', fields: NAME_DESC },
  { table: 'HULLS', kind: 'hull', fields: NAME_DESC },
  { table: 'BUILDINGS', kind: 'building', fields: NAME_DESC },
  { table: 'RACES', kind: 'race', fields: RACE_TEXTS },
  { table: 'PLANET_TRAITS', kind: 'ptrait', fields: TRAIT_TEXTS },
  { table: 'ADMIRAL_TRAITS', kind: 'atrait', fields: TRAIT_TEXTS },
  { table: 'GALACTIC_EVENTS', kind: 'gev', fields: ['name', 'warn', 'text'] },
  { table: 'ANOMALIES', kind: 'anom', fields: ['name', 'text'] },
  { table: 'STAR_TEMPS', kind: 'temp', fields: ['name'], idField: 'code' },
  { table: 'RESOURCES', kind: 'ore', fields: ['name'] },
  { table: 'VICTORY_MODES', kind: 'vic', fields: NAME_SHORT_DESC },
  { table: 'COLONY_EVENTS', kind: 'event', fields: EVENT_TEXTS },
  { table: 'COLONY_SPECS', kind: 'cspec', fields: EVENT_TEXTS },
  { table: 'DIPLO_STATES', kind: 'rel', fields: NAME_SHORT_DESC },
  { table: 'SPECS', kind: 'spec', fields: NAME_SHORT_DESC },
];

interface RussianText {
  readonly owner: Record<string, unknown>;
  readonly field: string;
  readonly kind: string;
  readonly id: string;
  readonly keyField: string;
  readonly text: string;
}

/** Taken before a table is first rewritten, so it always holds the Russian texts. */
const _исходныеДанные = new Map<string, readonly RussianText[]>();
let russianLabels: Readonly<Record<string, string>> | undefined;

/** Rewrites the content tables in the current language. Call it right after `setLang`. */
export function applyDataLanguage(): void {
  const tables = contentTables();
  for (const texts of TRANSLATED) {
    const rows = tables[texts.table];
    if (!rows) continue;
    if (!_исходныеДанные.has(texts.table)) _исходныеДанные.set(texts.table, russianTexts(texts, rows));
    for (const { owner, field, kind, id, keyField, text } of _исходныеДанные.get(texts.table)!) {
      owner[field] = td(kind, id, keyField, text);
    }
  }
  namesFor = undefined;
  tables.rebuildPracticalPool?.();
  const labels = tables.PLANET_TYPE_LABEL;
  if (!labels) return;
  russianLabels ??= { ...labels };
  for (const [kind, label] of Object.entries(russianLabels)) labels[kind] = tk(`planet.${kind}`, label);
}

/**
 * From a name in any of the game's languages to the same name in the present one, for names that a party keeps as
 * they were when it was made. The rows come with their Russian names.
 */
export function presentNames(
  kind: string,
  rows: readonly (readonly [id: string | number, russian: string])[],
): ReadonlyMap<string, string> {
  const names = new Map<string, string>();
  for (const [id, russian] of rows) {
    const key = `${kind}.${id}.name`;
    for (const language of Object.keys(LANGS) as LangCode[]) {
      const name = dataText(key, language) ?? russian;
      if (!names.has(name)) names.set(name, dataText(key) ?? russian);
    }
  }
  return names;
}

/** The names of a translated table's rows as they were before any translation. */
export function russianNames(table: keyof ContentTables): readonly (readonly [id: string, name: string])[] {
  const names = (_исходныеДанные.get(table) ?? []).filter(({ field }) => field === 'name');
  return names.map(({ id, text }) => [id, text]);
}

/** The short name of a development direction. */
export function коротСпец(code: string): string {
  return directionText(code, 'short');
}

export function имяСпеца(code: string): string {
  return directionText(code, 'name');
}

/** The name of a science field in the player's language; the Russian one stays its key. */
export function имяОбласти(name: string): string {
  const { TECH_CATS, TECH_CAT_EFFECT } = contentTables();
  const effect = TECH_CAT_EFFECT?.[TECH_CATS?.indexOf(name) ?? -1];
  return effect ? tk(`techcat.${effect.key}.name`, name) : name;
}

let namesFor: string | undefined;
let namesByRussian: ReadonlyMap<string, string> = new Map();

/** They join a name with what is said of it, «война — граница стала тесной», and the names of a list. */
const JOINTS = [' — ', ': ', ', '];

/** Translates a Russian name that a room server put into a text: in any letter case, quoted, or joined with others. */
export function translateName(name: string): string {
  if (ЯЗЫК === 'ru' || !name) return name;
  if (namesFor !== ЯЗЫК) {
    namesByRussian = collectNames();
    namesFor = ЯЗЫК;
  }
  const translated = tИмя(name);
  if (translated !== name) return translated;
  const known = namesByRussian.get(name);
  if (known !== undefined) return known;
  const joint = JOINTS.find((each) => name.includes(each));
  if (joint) return name.split(joint).map(translateName).join(joint);
  const commander = tКомандир(name);
  if (commander !== name) return commander;
  return name.replace(/«([^»]+)»/g, (_, quoted: string) => `«${translateName(quoted)}»`);
}

function collectNames(): ReadonlyMap<string, string> {
  const texts = [..._исходныеДанные.values()].flat();
  const fields = contentTables().TECH_CATS ?? [];
  const pairs = [
    ...texts.map(({ owner, field, text }) => [text, String(owner[field])] as const),
    ...fields.map((name) => [name, имяОбласти(name)] as const),
  ];
  const capitals = pairs.map(([text, now]) => [text.toUpperCase(), now.toUpperCase()] as const);
  const smalls = pairs.map(([text, now]) => [text.toLowerCase(), now.toLowerCase()] as const);
  // Of equal names the first one counts, and one as written before one in another case.
  return new Map([...pairs, ...capitals, ...smalls].reverse());
}

function directionText(code: string, field: 'short' | 'name'): string {
  const row = (contentTables().SPECS as Readonly<Record<string, Record<string, string>>> | undefined)?.[code];
  if (!row) return code;
  const key = `spec.${code}.${field}`;
  const text = t(key);
  return text && text !== key ? text : row[field];
}

function contentTables(): ContentTables {
  return Object.assign({}, ...givers.map((give) => give()));
}

function russianTexts({ kind, fields, idField = 'id' }: TableTexts, rows: Rows): RussianText[] {
  const keyed = !Array.isArray(rows);
  const found: RussianText[] = [];
  for (const [key, row] of Object.entries(rows) as [string, Record<string, unknown>][]) {
    const id = String(keyed ? key : (row[idField] ?? key));
    const add = (owner: Record<string, unknown>, field: string, keyField: string) => {
      const text = owner[field];
      if (typeof text === 'string') found.push({ owner, field, kind, id, keyField, text });
    };
    for (const field of fields) add(row, field, field);
    if (kind === 'race' && row.start) add(row.start as Record<string, unknown>, 'text', 'start');
  }
  return found;
}
