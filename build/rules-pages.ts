/** The privacy policy and the terms of use, with the address to which players write. */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

const SOURCE = 'src/shell/rules-pages';
const TARGET = 'pravila';
const DEFAULT_SUPPORT = 'support@brumel.example';

export async function rulesPages(): Promise<Record<string, string>> {
  const support = process.env.SUPPORT_ADDRESS ?? DEFAULT_SUPPORT;
  const pages: Record<string, string> = {};
  for (const name of await readdir(SOURCE)) {
    pages[`${TARGET}/${name}`] = (await readFile(join(SOURCE, name), 'utf8')).replaceAll(
      '{support}',
      support,
    );
  }
  return pages;
}
