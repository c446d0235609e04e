/*
 * Pins the generator and the hash to exact results, which any change in their arithmetic would
 * break.
 */
import { expect, test } from 'vitest';
import { hashStr, mulberry32 } from './numbers';

test('equal seeds give equal numbers on every device', () => {
  const r = mulberry32(1);
  expect([r(), r(), r()]).toEqual([0.6270739405881613, 0.002735721180215478, 0.5274470399599522]);
  expect(mulberry32(0)()).toBe(mulberry32(2 ** 32)());
});

// For 'abc': 97 * 31 + 98 = 3105, then 3105 * 31 + 99 = 96354.
test('texts are hashed by their UTF-16 units', () => {
  expect(hashStr('')).toBe(0);
  expect(hashStr('abc')).toBe(96354);
  expect(hashStr('🚀')).toBe(0xd83d * 31 + 0xde80);
});
