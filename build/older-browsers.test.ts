import { expect, it } from 'vitest';
import { suitOlderBrowsers } from './older-browsers';

const tight = (styles: string) => styles.replace(/\s+/g, ' ').trim();

it.each([
  ['a mixed colour', 'a { color: color-mix(in srgb, var(--blue) 82%, white) }', 'a { color: var(--blue) }'],
  [
    'several of them',
    'a { background: linear-gradient(color-mix(in srgb, red 10%, transparent), color-mix(in srgb, var(--a, var(--b)), blue 30%)) }',
    'a { background: linear-gradient(transparent, var(--a, var(--b))) }',
  ],
  ['a share of the field', 'a { width: min(4px, 3.5cqw) }', 'a { width: min(4px, 3.5vw) }'],
  [
    'a question for the size of the field',
    '@container app (min-width: 760px) { a { top: 0 } }',
    '@media (min-width: 760px) { a { top: 0 } }',
  ],
  [
    'a question for a range',
    '@container app (width >= 760px) and (height < 480px) { a { top: 0 } }',
    '@media (min-width: 760px) and (max-height: 479.98px) { a { top: 0 } }',
  ],
  [
    'a question with a choice',
    '@container app (max-width: 600px) or (max-height: 480px) { a { top: 0 } }',
    '@media (max-width: 600px), (max-height: 480px) { a { top: 0 } }',
  ],
])('puts a plainer rule beside %s', (_, newer, plainer) => {
  const styles = tight(suitOlderBrowsers(newer));
  expect(styles).toContain(newer);
  expect(styles).toMatch(/@supports not \(.+\) \{/);
  expect(styles).toContain(plainer);
});

it("writes a feature's older names too", () => {
  expect(suitOlderBrowsers('a { user-select: none }')).toContain('-webkit-user-select: none');
});
