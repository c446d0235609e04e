/**
 * Checks what only the whole program shows: imports point one way, no two modules export one name, and the style
 * sheet names files that exist.
 */
import { readFileSync } from 'node:fs';
import { wrongImports } from './arrows';
import { joinStyles } from './join-styles';
import { moduleFiles, readModules } from './modules';

const faults = [
  ...moduleFiles().flatMap((file) => wrongImports(file, readFileSync(file, 'utf8'))),
  ...readModules().duplicates.map((fault) => `exported twice in one name space: ${fault}`),
  ...styleFaults(),
];
if (faults.length) {
  console.error(faults.join('\n'));
  process.exit(1);
}

function styleFaults(): string[] {
  try {
    joinStyles();
    return [];
  } catch (fault) {
    return [(fault as Error).message];
  }
}
