/** Checks that imports point one way: the rules and the texts, which run without a screen, use no client room. */
import { readFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { moduleFiles, modulePath } from './modules';

const HEADLESS = /^(lang|rules)(\/|$)/;

const faults: string[] = [];
for (const file of moduleFiles()) {
  const path = modulePath(file);
  if (!HEADLESS.test(path)) continue;
  const code = readFileSync(file, 'utf8');
  for (const [, source] of code.matchAll(/^(?:import|export)\s[^;'"]*?from\s+['"](\.[^'"]+)['"]/gm)) {
    const target = modulePath(resolve(dirname(file), source));
    if (!HEADLESS.test(target)) faults.push(`${path} must not import ${target}`);
  }
}
if (faults.length) {
  console.error(faults.join('\n'));
  process.exit(1);
}
