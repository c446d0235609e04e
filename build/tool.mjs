// Runs one of our TypeScript programs with plain Node: `node build/tool.mjs some/program.ts --its arguments`.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { rolldown } from 'rolldown';

const [, , program, ...rest] = process.argv;
const folder = resolve('.cache/tools', program.replace(/[^\w-]/g, '_'));

const bundle = await rolldown({
  input: resolve(program),
  platform: 'node',
  external: (id) => !id.startsWith('.') && !id.startsWith('/') && !id.startsWith('\0'),
  logLevel: 'silent',
});
const { output } = await bundle.generate({
  dir: folder,
  format: 'esm',
  sourcemap: 'inline',
  codeSplitting: false,
});
await bundle.close();
const main = keep(output[0].code);
process.argv = [process.argv[0], resolve(program), ...rest];
process.setSourceMapsEnabled(true);
await import(pathToFileURL(main).href);

/** Written only when it has changed: the disk may be full. */
function keep(code) {
  const name = `${createHash('sha256').update(code).digest('hex').slice(0, 16)}.mjs`;
  const path = join(folder, name);
  if (existsSync(path)) return path;
  const aside = `${path}.${process.pid}`;
  try {
    mkdirSync(folder, { recursive: true });
    writeFileSync(aside, code);
    renameSync(aside, path);
  } catch (error) {
    rmSync(aside, { force: true });
    throw error;
  }
  // Whoever still runs an older one has read it whole.
  const older = readdirSync(folder).filter((other) => other.endsWith('.mjs') && other !== name);
  for (const other of older) rmSync(join(folder, other), { force: true });
  return path;
}
