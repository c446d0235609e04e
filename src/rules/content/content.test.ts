/*
 * Pins the content tables by worked figures, so a slip in a row, a formula or a translation shows
 * up as a changed number or key. The expected values are written out by hand, not recomputed, and
 * a deliberate change of balance has to change them here too. Part tables are compared with the
 * battle's own copies, and texts are looked up by key in English and Ukrainian beside the name
 * held in the row itself.
 */
import { describe, expect, it } from 'vitest';
import { dataText } from '../../lang/languages';
import { SpaceCombatData } from '../fleet';
import {
  ARMORS,
  allDoctrineOptions,
  BUILDINGS,
  DOCTRINE_TIERS,
  ENGINES,
  GALACTIC_EVENTS,
  HULLS,
  PRACTICAL_POOL,
  TECH_CAT_EFFECT,
  TECH_LEVELS,
  WEAPONS,
  ДОСТИЖЕНИЯ,
  весКорпуса,
  оружиеДержавы,
} from '.';

/**
 * Both type and id are needed, since ids repeat between tables: the pool has a building 4 and a
 * hull 4.
 */
const poolLine = (type: string, id: number) =>
  PRACTICAL_POOL.find((item) => item.type === type && item.id === id);

describe('content tables', () => {
  it('derive what a building costs to keep, its work and its least years', () => {
    const figures = (id: number) => {
      const row = BUILDINGS.find((building) => building.id === id)!;
      return [row.upkeep, row.work, row.minYears];
    };
    // In these four rows upkeep is a five-hundredth of the work, to two decimals: 68 / 500 =
    // 0.136, hence 0.14.
    expect(figures(0)).toEqual([0.14, 68, 3]);
    expect(figures(17)).toEqual([3, 1500, 8]);
    expect(figures(37)).toEqual([12.6, 6300, 8]);
    expect(figures(39)).toEqual([2.4, 1200, 4]);
    expect(BUILDINGS[18].desc).toBe(
      'бонус фермера (×12%) +0.5; производство на рабочего +0.4. Содержание ₡1.65/год. Минимум 4 года.',
    );
  });

  it('order research by level, then price, then table', () => {
    const line = PRACTICAL_POOL.map(({ treq, type, id }) => `${treq}:${type}${id}`);
    expect(line).toHaveLength(86);
    expect(line.slice(0, 2)).toEqual(['1:building4', '1:building31']);
    // Buildings enter the pool before hulls and weapons, and the sort is stable, so hull2 ahead of
    // building32 proves that a lower price outranks table order within a level.
    expect(line.filter((entry) => /^(15|16|19|46):/.test(entry))).toEqual([
      '15:hull2',
      '15:building32',
      '16:weapon14',
      '16:building22',
      '19:weapon100',
      '19:weapon106',
      '19:building34',
      '46:weapon105',
      '46:weapon111',
      '46:hull4',
    ]);
    expect(line.at(-1)).toBe('62:weapon13');
    expect(poolLine('building', 4)?.cost).toBe(61);
    // Level 15 gives a base of 40 + 15 × 27.5 = 452.5; the rest of the 520 is the share for the
    // hull's build price.
    expect(poolLine('hull', 2)?.cost).toBe(520);
    expect(poolLine('engine', 1)?.cost).toBe(227);
    expect(poolLine('weapon', 106)?.cost).toBe(687);
  });

  it('price theory and ask levels of its fields', () => {
    expect([0, 1, 5, 25, 63].map((i) => TECH_LEVELS[i].cost)).toEqual([0, 10, 21, 121, 531]);
    expect(TECH_LEVELS[36].req).toEqual([1, 1, 1, 4, 4]);
    // Half a per cent goes up: 12.5 is shown as 13.
    expect(TECH_CAT_EFFECT[0].fmt(0.125)).toBe('+13% к скорости и дальности кораблей');
  });

  it.each([
    { kind: 'hull', parts: HULLS, inBattle: SpaceCombatData.hulls },
    { kind: 'engine', parts: ENGINES, inBattle: SpaceCombatData.engines },
    { kind: 'armor', parts: ARMORS, inBattle: SpaceCombatData.armor },
    { kind: 'weapon', parts: WEAPONS, inBattle: SpaceCombatData.weapons },
  ])(
    'give every $kind its row in the battle and its name in three languages',
    ({ kind, parts, inBattle }) => {
      const names = (rows: readonly { id: number; name: string }[]) => rows.map(({ id, name }) => [id, name]);
      // Order counts as well as content: both lists must hold the same ids and names at the same
      // positions.
      expect(names(inBattle)).toEqual(names(parts));
      const nameless = parts.filter(({ id, name }) => {
        const key = `${kind}.${id}.name`;
        return !name || !dataText(key, 'en') || !dataText(key, 'uk');
      });
      // Comparing with an empty list, not a count, makes a failure print the rows at fault.
      expect(nameless).toEqual([]);
    },
  );

  it('name each galactic event, and warn of it, in three languages', () => {
    const texts = Object.keys(GALACTIC_EVENTS).flatMap((id) => [`gev.${id}.name`, `gev.${id}.warn`]);
    const missing = texts.filter((key) => !dataText(key, 'en') || !dataText(key, 'uk'));
    // The news of refugees has words of its own.
    expect(missing).toEqual(['gev.refugees.warn']);
  });

  it('have whole sets of rows', () => {
    expect(new Set(BUILDINGS.map(({ id }) => id)).size).toBe(40);
    expect(WEAPONS).toHaveLength(33);
    expect(ДОСТИЖЕНИЯ).toHaveLength(39);
    // Seven options at the first tier, eight at the second, seven at the third.
    expect(DOCTRINE_TIERS.flatMap(allDoctrineOptions)).toHaveLength(22);
    expect(HULLS.map(весКорпуса)).toEqual([8, 30, 120, 339, 730, 258, 75, 1478, 199]);
    expect(
      оружиеДержавы({ race: 'krogan' } as never)
        .map(({ id }) => id)
        .slice(17),
    ).toEqual([102, 103]);
  });
});
