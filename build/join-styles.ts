/** Joins the style files into the one style sheet of the game, in the order that `style.css` imports them. */
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { suitOlderBrowsers } from './older-browsers';

const ENTRY = 'src/shell/style/style.css';

export function joinStyles(entry = ENTRY): string {
  const styles = readFileSync(entry, 'utf8').replace(/^@import "([^"]+)";$/gm, (_, path: string) => {
    const file = join(dirname(entry), path);
    if (!existsSync(file)) throw new Error(`${entry} imports ${path}, which does not exist`);
    return readFileSync(file, 'utf8');
  });
  return suitOlderBrowsers(styles);
}
