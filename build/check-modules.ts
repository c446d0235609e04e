/** Checks what only the whole program shows: imports point one way, and no two modules export one name. */
import { readFileSync } from 'node:fs';
import { wrongImports } from './arrows';
import { moduleFiles, readModules } from './modules';

const faults = [
  ...moduleFiles().flatMap((file) => wrongImports(file, readFileSync(file, 'utf8'))),
  ...readModules().duplicates.map((fault) => `exported twice in one name space: ${fault}`),
];
if (faults.length) {
  console.error(faults.join('\n'));
  process.exit(1);
}
