/**
 * Checks what only the whole program shows: imports point one way and form no rings, no two modules export one name,
 * and the style sheet names files that exist.
 */
import { readFileSync } from 'node:fs';
import { importRings, wrongImports } from './arrows';
import { joinStyles } from './join-styles';
import { moduleFiles, readModules } from './modules';

const codes = new Map(moduleFiles().map((file) => [file, readFileSync(file, 'utf8')]));
const faults = [
  ...[...codes].flatMap(([file, code]) => wrongImports(file, code)),
  ...importRings(codes),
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
