import { expect, test } from 'vitest';
import { isLineFree, lineToBeFree, withLine } from './line';

test('the line is free once all that the player waits for has come, or failed to', async () => {
  let arrive = (_: string) => {};
  const order: string[] = [];
  const first = withLine(new Promise<string>((come) => (arrive = come)));
  const second = withLine(Promise.reject(new Error('lost'))).catch(() => order.push('second'));
  const free = lineToBeFree().then(() => order.push('free'));
  await second;
  expect(isLineFree()).toBe(false);
  arrive('first');
  expect(await first).toBe('first');
  await free;
  expect(order).toEqual(['second', 'free']);
  await lineToBeFree();
});
