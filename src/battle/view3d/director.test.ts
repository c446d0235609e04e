import { expect, test } from 'vitest';
import type { BattleViewApi } from '../view-api';
import { _б3Режиссёр, newDirector, noteEvent, showWhole } from './director';

const FRAME = 16;

test('looks at a blast for a moment and goes back to the fight, however many ships blow up', () => {
  const fight = [
    { cx: 900, cy: 300, size: 60 },
    { cx: 1100, cy: 500, size: 60 },
  ];
  const api = {
    FW: 1440,
    FH: 900,
    drawnShare: 1,
    report: {},
    юниты: () => fight,
    landing: () => null,
    freeShare: () => 1,
  } as unknown as BattleViewApi;
  const director = newDirector(api);
  let away = 0;
  let longest = 0;
  const way = [director.x, director.x];
  for (let now = 5000; now < 25_000; now += FRAME) {
    if (now > 8000) noteEvent(director, 100, 800, now);
    _б3Режиссёр(director, api, 1440, 900, now);
    way.push(director.x);
    away = director.событие ? away + FRAME : 0;
    longest = Math.max(longest, away);
    if (now === 7992) expect(director.x).toBeCloseTo(1000, -1);
  }
  const jerks = way.slice(2).map((x, i) => Math.abs(x - 2 * way[i + 1] + way[i]));
  expect(Math.max(...jerks), 'from frame to frame, in pixels').toBeLessThan(10);
  expect(longest).toBeGreaterThan(500);
  expect(longest).toBeLessThanOrEqual(1000);
  for (let now = 25_000; now < 28_000; now += FRAME) _б3Режиссёр(director, api, 1440, 900, now);
  expect([director.x, director.y].map(Math.round)).toEqual([
    expect.closeTo(1000, -2),
    expect.closeTo(400, -2),
  ]);

  showWhole(director, 28_000);
  noteEvent(director, 100, 800, 28_500);
  expect(director.событие, 'a blast while it glides to the whole field').toBeNull();
});
