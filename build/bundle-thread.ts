/** Bundles a program of the server that runs in a thread of its own, as text to start it from. */
import { resolve } from 'node:path';
import { rolldown } from 'rolldown';

export async function bundleForThread(entry: string): Promise<string> {
  const bundle = await rolldown({
    input: resolve(entry),
    platform: 'node',
    // It finds its compiled part by itself.
    external: '@libsql/client',
    logLevel: 'warn',
  });
  const { output } = await bundle.generate({ format: 'cjs' });
  await bundle.close();
  return output[0].code;
}
