import { expect, test } from 'vitest';
import { codeFrom } from './typed-codes';

test.each([
  ['АВЕІКМНОРСТУХ', 'ABEIKMHOPCTYX'],
  ['авеікмнорстух', 'ABEIKMHOPCTYX'],
  ['нз7-qЯ', 'H37-QЯ'],
])('%s is taken for %s', (typed, code) => {
  expect(codeFrom(typed)).toBe(code);
});
