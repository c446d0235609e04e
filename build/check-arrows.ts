/** Checks that imports between rooms point one way, and go through a room's door. */
import { readFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { moduleExists, moduleFiles, modulePath } from './modules';

type Room = string;

const RULES: readonly Room[] = ['rules/state', 'rules/economy', 'rules/fleet', 'rules/threats', 'rules/ai'];
const HEADLESS: readonly Room[] = ['lang', 'rules', 'rules/content', ...RULES];

/** What each headless room may import besides itself. Client rooms may import everything. */
function mayImport(from: Room, to: Room): boolean {
  if (!HEADLESS.includes(from) || from === to) return true;
  return HEADLESS.includes(to);
}

function roomOf(path: string): Room {
  const [first, second] = path.split('/');
  return first === 'rules' && second && path.split('/').length > 2 ? `rules/${second}` : first;
}

const faults: string[] = [];
for (const file of moduleFiles()) {
  const path = modulePath(file);
  const code = readFileSync(file, 'utf8');
  for (const [, source] of code.matchAll(/^(?:import|export)\s[^;'"]*?from\s+['"](\.[^'"]+)['"]/gm)) {
    const target = modulePath(`${resolve(dirname(file), source)}.ts`);
    const from = roomOf(path);
    const to = roomOf(moduleExists(target) ? target : `${target}/index`);
    if (!mayImport(from, to)) faults.push(`${path} must not import ${target}`);
  }
}
if (faults.length) {
  console.error(faults.join('\n'));
  process.exit(1);
}
