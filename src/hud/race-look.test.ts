import { expect, test } from 'vitest';
import { RACES } from '../rules/content';
import { _контраст, _подПорог, обликРасы } from './race-look';

test('texts stay readable in the look of every race', () => {
  for (const { id, color } of RACES) {
    const look = обликРасы(id)!;
    expect(look['--blue']).toBe(color);
    expect(_контраст(look['--text-dim'], look['--bg-panel2'])).toBeGreaterThanOrEqual(6);
    expect(_контраст(look['--text-faint'], look['--bg-panel2'])).toBeGreaterThanOrEqual(4.6);
  }
  expect(обликРасы('nobody')).toBeNull();
});

test('a text is lightened only as far as it needs, and never for ever', () => {
  expect(_подПорог('#ffffff', '#000000')).toBe('#ffffff');
  expect(_контраст(_подПорог('#777777', '#ffffff', 21), '#ffffff')).toBeLessThan(4);
});
