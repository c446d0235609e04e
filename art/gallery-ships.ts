import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { rolldown } from 'rolldown';
import { openBrowser, serveGame } from '../test/browser';
import { tryArt } from './build-art';

/**
 * Contact sheets of the fleets through the game's own model engine: from above at 40, 160 and 600 px,
 * from ahead, and from below. `node build/tool.mjs art/gallery-ships.ts [fleets…] [sheets…]`
 */
const FLEETS = ['terran', 'krogan', 'zevran', 'sylph', 'aquarid', 'noctis', 'vex', 'harund', 'special'];
const VIEWS = ['map', 'fleet', 'close', 'under'] as const;
const MODELS = '.cache/gallery';
const SHEETS = 'dist/gallery';

const views = VIEWS.filter((view) => process.argv.includes(view));
const asked = process.argv.slice(2).filter((word) => FLEETS.includes(word));
// Only what is looked at is made, so that one design can be tried quickly.
for (const fleet of asked.length > 0 ? asked : ['']) {
  await tryArt(MODELS, `ships/${fleet === 'terran' ? 'common' : fleet}`);
}
await mkdir(SHEETS, { recursive: true });
await writeFile(join(MODELS, 'index.html'), '<!doctype html><meta charset="utf-8"><body>');

const bundle = await rolldown({ input: 'art/gallery-ships-page.ts', logLevel: 'silent' });
const script = (await bundle.generate({ format: 'iife' })).output[0].code;
await bundle.close();

const server = await serveGame(MODELS);
const browser = await openBrowser();
const tab = await browser.newPage();
tab.on('console', (message) => !message.text().includes('GL Driver') && console.log(message.text()));
await tab.goto(server.address);
await tab.addScriptTag({ content: script });
for (const fleet of asked.length > 0 ? asked : FLEETS) {
  for (const view of views.length > 0 ? views : VIEWS) {
    const picture = await tab.evaluate(([a, b]) => shipSheet(a, b), [fleet, view] as const);
    const file = join(SHEETS, `ships-${fleet}-${view}.png`);
    await writeFile(file, Buffer.from(picture.split(',')[1]!, 'base64'));
    console.log(file);
  }
}
await browser.close();
server.close();
