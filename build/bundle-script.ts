/** Bundles a script that stands alone, outside the name space of the code files, for old phones as well. */
import { resolve } from 'node:path';
import { rolldown } from 'rolldown';

export async function bundleScript(entry: string, minify: boolean): Promise<string> {
  const bundle = await rolldown({
    input: resolve(entry),
    platform: 'browser',
    logLevel: 'warn',
    transform: { target: 'es2019' },
  });
  const { output } = await bundle.generate({ format: 'iife', minify });
  await bundle.close();
  return output[0].code.replaceAll('</script', '<\\/script');
}
