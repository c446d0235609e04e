import { defineConfig } from 'vitest/config';

/** Importing the game anew for every file took most of the time. */
const SHARED_MODULES = { isolate: false, setupFiles: 'test/fresh-state.ts' };

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,server,build,art,test}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'node_modules/**'],
          environment: 'node',
          ...SHARED_MODULES,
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
          ...SHARED_MODULES,
          // More than these keep eight processor cores busy already, which draw in place of a graphics card.
          maxWorkers: 5,
        },
      },
    ],
  },
});
