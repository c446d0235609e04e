import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,server,build,art,test}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'node_modules/**'],
          environment: 'node',
          // A machine that is busy with other work must not fail a test.
          testTimeout: 30_000,
        },
      },
      {
        test: {
          name: 'browser',
          include: ['{src,server,art,test}/**/*.browser.test.ts'],
          testTimeout: 90_000,
          hookTimeout: 120_000,
          // Each file draws on the processor in place of a graphics card.
          maxWorkers: 3,
        },
      },
    ],
  },
});
