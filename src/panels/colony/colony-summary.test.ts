/*
 * Checks the one-line texts about a colony against a small party made by a fixture: its warnings,
 * the label of its running job and the preview of a building. Each test sets only the colony
 * fields it is about and compares the Russian text or the icons, so a change of wording or of
 * warning order shows up here.
 */
import { expect, test } from 'vitest';
import { openSmallParty } from '../../rules/economy/small-party.fixture';
import { buildingOf, type Colony, G } from '../../rules/state';
import { buildingEffectPreview, colonyWarnings, queueLabel } from './colony-summary';

/**
 * Work differs from cost on purpose: a stock of 50 is 25% of the work, but would be 50% of the
 * cost.
 */
const JOB: NonNullable<Colony['queue']> = {
  kind: 'terra',
  refId: null,
  blueprintId: null,
  cost: 100,
  work: 200,
  minYears: 0,
  elapsed: 0,
  blueprintSnapshot: null,
};
/**
 * People are employed, yet none in industry, which is what the label about missing workers depends
 * on.
 */
const IDLE = { farm: 3, ind: 0, sci: 2, mine: 1 };

/**
 * Finds a building by its effect, so the tests don't hang on an id. At least one must have that
 * effect, or the loop runs past the list.
 */
const building = (key: string) => {
  for (let id = 0; ; id++) if (key in buildingOf(id)!.eff) return buildingOf(id)!;
};

test('warnings come in the order of their weight, and what only waits is not being built', () => {
  const queued = [{ kind: 'houses' as const, refId: null, blueprintId: null }];
  const { stars } = openSmallParty([{ morale: 10, alloc: { farm: 1, ind: 2, sci: 0, mine: 0 }, queued }]);
  // Only the fields that the warning reads are filled in, hence the cast.
  G.ships.push({ id: 's', ownerId: 1, travel: { toId: stars[0].id } } as never);
  expect(colonyWarnings(stars[0]).map(({ icon }) => icon)).toEqual(['🍽', '✊', '💤', '🏗', '⚠']);
  expect(queueLabel(stars[0].colony!)).toBe('Очередь пуста');
});

test.each<[what: string, colony: Partial<Colony>, label: string]>([
  ['a term', { lastInd: 8, stock: 50 }, 'Строится: ТЕРРАФОРМИРОВАНИЕ (25% · ~'],
  ['that nobody works', { lastInd: 0, alloc: IDLE }, 'нет рабочих на производстве)'],
  ['that workers have left since', { lastInd: 8, alloc: IDLE }, 'нет рабочих на производстве)'],
  ['a term in the first year, too', { lastInd: 0 }, 'Строится: ТЕРРАФОРМИРОВАНИЕ (0% · ~'],
  ['only that the work is done', { lastInd: 0, stock: 200 }, 'Строится: ТЕРРАФОРМИРОВАНИЕ (100%)'],
])('a running job tells %s', (_, fields, label) => {
  // The job is copied so that the cases don't share one object.
  const { colonies } = openSmallParty([{ queue: { ...JOB }, ...fields }]);
  expect(queueLabel(colonies[0])).toContain(label);
});

test('a preview promises what the building will really change', () => {
  const { colonies } = openSmallParty([{}]);
  expect(buildingEffectPreview(colonies[0], building('farmBonus'))).toMatch(/^\+[\d.]+ еды .* в год$/);
  expect(buildingEffectPreview(colonies[0], building('defBonus'))).toMatch(
    /^₡−[\d.]+ в год · \+\d+ к обороне$/,
  );
  // The preview must count on a copy and leave the colony's own list alone.
  expect(colonies[0].buildings).not.toContain(building('farmBonus').id);
});
