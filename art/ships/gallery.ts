/*
 * Runs from top to bottom: builds the art into a cache folder, bundles the page script, opens it
 * in headless Chromium, and saves three pictures per fleet. The page must be loaded and its script
 * added before shipSheet can be called.
 */
import { existsSync } from 'node:fs';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { rolldown } from 'rolldown';
import { buildArt } from '../build-art';

/**
 * Contact sheets of the fleets through the game's own model engine, to be looked at:
 * `node build/tool.mjs art/ships/gallery.ts [fleets…]` leaves them in dist/gallery.
 */
const FLEETS = ['terran', 'krogan', 'zevran', 'sylph', 'aquarid', 'noctis', 'vex', 'harund', 'special'];
const ORIGIN = 'http://gallery.test';
const GAME = '.cache/gallery';
const SHEETS = 'dist/gallery';

/**
 * Unknown words are dropped silently; if none is left, all fleets are made.
 */
const asked = process.argv.slice(2).filter((word) => FLEETS.includes(word));
// Only what is looked at is made, so that one design can be tried quickly.
for (const fleet of asked.length > 0 ? asked : ['']) {
  // The terran fleet's art lives under the name common. The empty name gives the bare prefix
  // "ships/".
  await buildArt(GAME, `ships/${fleet === 'terran' ? 'common' : fleet}`);
}
await mkdir(SHEETS, { recursive: true });

const bundle = await rolldown({ input: 'art/ships/gallery-page.ts', logLevel: 'silent' });
const page = (await bundle.generate({ format: 'iife' })).output[0].code;
await bundle.close();

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--use-gl=angle', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--no-sandbox'],
});
const tab = await browser.newPage();
tab.on('console', (message) => console.log(message.text()));
// No server runs: requests to the made-up origin are answered from the cache folder, and a file
// that is not there gives a 404.
await tab.route(`${ORIGIN}/**`, async (route) => {
  const path = new URL(route.request().url()).pathname;
  if (path === '/')
    return route.fulfill({ contentType: 'text/html', body: '<!doctype html><meta charset=utf-8>' });
  const file = join(GAME, path);
  return existsSync(file) ? route.fulfill({ body: await readFile(file) }) : route.fulfill({ status: 404 });
});
await tab.goto(`${ORIGIN}/`);
await tab.addScriptTag({ content: page });
for (const fleet of asked.length > 0 ? asked : FLEETS) {
  for (const kind of ['fleet', 'close', 'under'] as const) {
    const picture = await tab.evaluate(([a, b]) => shipSheet(a, b), [fleet, kind] as const);
    const name = join(SHEETS, `ships-${fleet}-${kind}.png`);
    // The picture arrives as a data URL, so only what follows the comma is base64.
    await writeFile(name, Buffer.from(picture.split(',')[1]!, 'base64'));
    console.log(name);
  }
}
await browser.close();
