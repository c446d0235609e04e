/**
 * Practical research: every building and part that is not open from the start. Texts are read at each use, so
 * items speak the language of the moment.
 */
import { t } from '../../lang';
import type { ResearchRef } from '../state/party-records';
import { BUILDINGS, buildingName } from './buildings';
import type { ResearchItem, WeaponType } from './rows';
import { ARMORS, ENGINES, HULLS } from './ship-parts';
import { WEAPONS, описаниеПриёма } from './weapons';

type ItemType = ResearchRef['type'];

interface SourceRow {
  readonly id: number;
  readonly name: string;
  readonly cost: number;
  readonly treq: number;
}

/** A dear part costs at most this share more to research. */
const DEAREST_SHARE = 0.35;

export let PRACTICAL_POOL: readonly ResearchItem[] = buildPracticalPool();

/** The items by key, and the pool they were read from. */
let itemsByKey = new Map<string, ResearchItem>();
let indexedPool: readonly ResearchItem[] | null = null;

export function rebuildPracticalPool(): void {
  PRACTICAL_POOL = buildPracticalPool();
}

/** All items by theory level, then by price; equal ones stay in the order of the tables. */
export function buildPracticalPool(): ResearchItem[] {
  const warHulls = HULLS.filter(({ colonizer }) => !colonizer);
  const items = [
    ...itemsOf('building', BUILDINGS, (row) => ({
      cat: row.cat,
      get name() {
        return buildingName(row);
      },
      get desc() {
        return row.desc;
      },
    })),
    ...itemsOf('hull', warHulls, (row) => partTexts('hull', row)),
    ...itemsOf('engine', ENGINES, (row) => partTexts('engine', row)),
    ...itemsOf('armor', ARMORS, (row) => partTexts('armor', row)),
    ...itemsOf('weapon', WEAPONS, (row) => partTexts('weapon', row, () => описаниеПриёма(row as WeaponType))),
  ];
  return items.sort((a, b) => a.treq - b.treq || a.cost - b.cost);
}

/** Asked thousands of times a year, for every part of every design. */
export function findPracticalItem(type: string, id: number): ResearchItem | undefined {
  if (indexedPool !== PRACTICAL_POOL) {
    indexedPool = PRACTICAL_POOL;
    itemsByKey = new Map(PRACTICAL_POOL.map((item) => [researchItemKey(item.type, item.id), item]));
  }
  return itemsByKey.get(researchItemKey(type, id));
}

/** The form in which a power remembers what it has researched. */
export function researchItemKey(type: string, id: number): string {
  return `${type}:${id}`;
}

/** How much a theory level adds to the price of its items. The name begins with a Latin u. */
export function uровеньШаг(level: number): number {
  return 14 + 0.9 * level;
}

function itemsOf<Row extends SourceRow>(
  type: ItemType,
  rows: readonly Row[],
  texts: (row: Row) => Pick<ResearchItem, 'name' | 'desc' | 'cat'>,
): ResearchItem[] {
  return rows
    .filter(({ treq }) => treq > 0)
    .map((row) => {
      const { id, treq, cost: buildCost } = row;
      // Defined on the item of texts itself: spreading it would read its texts once and for all.
      return Object.assign(texts(row), { type, id, treq, buildCost, cost: researchPrice(treq, buildCost) });
    });
}

function partTexts(type: ItemType, row: SourceRow, ownDesc?: () => string) {
  return {
    get name() {
      return `${t(`pool.${type}`)} «${row.name}»`;
    },
    get desc() {
      return ownDesc?.() || t(`pool.${type}.desc`);
    },
  };
}

function researchPrice(level: number, buildCost: number): number {
  const base = 40 + level * uровеньШаг(level);
  return Math.round(base * (1 + Math.min(DEAREST_SHARE, Math.sqrt(buildCost) / 60)));
}
