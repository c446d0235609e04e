import { expect, test } from 'vitest';
import { taskTurns } from './turns';

test('a party that asks for ever more holds up neither the years nor the orders of others', () => {
  const turns = taskTurns<string>();
  const order = () => turns.add('busy', 'busy order', true);
  for (let i = 0; i < 100; i++) order();
  const done: string[] = [];
  for (let time = 0; time < 1000; time += 10) {
    if (time === 500) {
      turns.add('calm', 'year', true);
      turns.add('brisk', 'order', true);
    }
    order();
    const task = turns.next()!;
    done.push(task);
    turns.count(task === 'year' ? 'calm' : task === 'order' ? 'brisk' : 'busy', 10);
  }
  expect([done.indexOf('year'), done.indexOf('order')].sort()).toEqual([50, 51]);
  expect(done.filter((task) => task === 'busy order')).toHaveLength(98);
});
