// Runs one of our TypeScript programs with plain Node: `node build/tool.mjs some/program.ts --its arguments`.
import { mkdirSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { rolldown } from 'rolldown';

const [, , program, ...rest] = process.argv;
const output = resolve('.cache/tools', `${program.replace(/[^\w-]/g, '_')}-${process.pid}`);
mkdirSync(output, { recursive: true });

const bundle = await rolldown({
  input: resolve(program),
  platform: 'node',
  external: (id) => !id.startsWith('.') && !id.startsWith('/') && !id.startsWith('\0'),
  logLevel: 'silent',
});
await bundle.write({ dir: output, format: 'esm', entryFileNames: 'main.mjs', sourcemap: true });
await bundle.close();
process.on('exit', () => rmQuietly(output));
process.argv = [process.argv[0], resolve(program), ...rest];
process.setSourceMapsEnabled(true);
await import(pathToFileURL(join(output, 'main.mjs')).href);

function rmQuietly(folder) {
  try {
    rmSync(folder, { recursive: true, force: true });
  } catch {
    // A left-over bundle in the cache harms nobody.
  }
}
