/*
 * The tests drive the panel's commands, the log, the frame metrics and the journal through their
 * exported functions. Each of these keeps its state in its module, and no test resets it, so the
 * order of the tests matters. The first one expects an empty log.
 */
import { expect, test, vi } from 'vitest';
import { зап, собратьЖурнал } from '../journal';
import { runCommand } from './diagnostics-commands';
import { Журнал } from './diagnostics-log';
import { recordFrame, метрики } from './diagnostics-metrics';

/**
 * Reads the newest entry straight after the call, so it suits only commands that answer with a
 * string.
 */
const answer = (line: string) => {
  runCommand(line);
  return Журнал.записи(1)[0].строка;
};

test('commands answer into the log, whatever is typed', () => {
  expect(answer('  журнал   5 ')).toBe('· пусто');
  expect(answer('год')).toBe('· партия не идёт');
  expect(answer('toString')).toBe('· нет такой команды: toString. Наберите «помощь».');
  expect(answer('помощь').split('\n')).toHaveLength(8);
  const console3 = vi.spyOn(console, 'log').mockImplementation(() => {});
  expect(answer('уровень 3')).toBe('· уровень: 3');
  Журнал.весть('echoed', { to: 'console' });
  expect(console3).toHaveBeenLastCalledWith('· echoed {"to":"console"}');
  expect(answer('уровень 0')).toBe('· уровень: 0');
});

test('the log keeps the last 200 lines', () => {
  // Numbers 0 to 200 make 201 lines, which push out 0 and everything the test before has logged.
  for (let i = 0; i < 201; i++) Журнал.весть(i);
  expect(Журнал.записи(999).map(({ строка }) => строка)).toMatchObject({
    0: '· 1',
    199: '· 200',
    length: 200,
  });
  expect(Журнал.записи(-3)).toEqual([]);
});

test('a frame takes the median of the last intervals, hidden pages left out', () => {
  expect(метрики()).toMatchObject({ мсНаКадр: 0, кадровВсекунду: 0 });
  // The intervals are 10, 1000, 40 and 20; 1000 is dropped, the median of 10, 20, 40 is 20, and
  // 1000 / 20 gives 50.
  for (const time of [5, 15, 1015, 1055, 1075]) recordFrame(time);
  expect(метрики()).toMatchObject({ мсНаКадр: 20, кадровВсекунду: 50 });
});

test('the journal keeps the last 500 events with what was given along', () => {
  зап('загрузка', 'запрошен', 0);
  зап('загрузка', 'пришёл');
  expect(собратьЖурнал().записи).toMatchObject([
    { ещё: 0 },
    { ещё: null, t: expect.stringMatching(/^\d+\.\d\d$/) },
  ]);
  // With the two entries above this makes 501, so the oldest, "запрошен", falls out.
  for (let i = 0; i < 499; i++) зап('бой', 'заход', i);
  expect(собратьЖурнал()).toMatchObject({ записей: 500, ядро: { контекст: 'не заведён' }, экран: null });
  expect(собратьЖурнал().записи[0].что).toBe('пришёл');
});
