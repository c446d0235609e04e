import { availableParallelism } from 'node:os';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import { PATIENCE } from './test/patience.ts';

/** Importing the game anew for every file took most of the time. */
const SHARED_MODULES = { isolate: false, setupFiles: 'test/fresh-state.ts' };

/** A machine that is busy with other work must not fail a test. What one waits for in vain is told before its end. */
const UNHURRIED = {
  expect: { poll: { timeout: PATIENCE } },
  testTimeout: 3 * PATIENCE,
  hookTimeout: 3 * PATIENCE,
};

/** Whatever begins last should end soon. */
const LONGEST = /(play|network-game|leftovers|viewers)\.browser/;

class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const rank = ({ moduleId }: TestSpecification) => Number(!LONGEST.test(moduleId));
    return (await super.sort(files)).sort((a, b) => rank(a) - rank(b));
  }
}

export default defineConfig({
  test: {
    sequence: { sequencer: LongestFirst },
    globalSetup: 'test/own-folder.ts',
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,server,build,art,test}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'node_modules/**'],
          environment: 'node',
          ...SHARED_MODULES,
          ...UNHURRIED,
        },
      },
      {
        test: {
          name: 'browser',
          include: ['{src,server,art,test}/**/*.browser.test.ts'],
          ...SHARED_MODULES,
          ...UNHURRIED,
          // Processor cores draw in place of a graphics card: five of these keep eight busy already.
          maxWorkers: Math.min(5, availableParallelism()),
        },
      },
    ],
  },
});
