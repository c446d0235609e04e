/**
 * Plays a party through the screens, by pressing what a player presses, and fails on whatever a player would
 * frown at: `npm run play -- --seed 7 --years 150 --lang uk --window 1440x900`.
 * With `--offline` the party is played with the server stopped.
 * Pictures of every fault, of the last battle and of the map every 25 years lie in `dist/play`.
 */
import { parseArgs } from 'node:util';
import type { LangCode } from '../src/lang';
import { openBrowser, serveGame } from './browser';
import { PHONE, windowName } from './phones';
import { playByHand, visitLateParty } from './player/play';

const { values: args } = parseArgs({
  options: {
    seed: { type: 'string', default: '7' },
    years: { type: 'string', default: '150' },
    lang: { type: 'string', default: 'en' },
    offline: { type: 'boolean', default: false },
    window: { type: 'string', default: windowName(PHONE) },
  },
});
const [width, height] = args.window.split('x').map(Number);
const browser = await openBrowser();
const server = await serveGame();
const options = {
  seed: Number(args.seed),
  years: Number(args.years),
  language: args.lang as LangCode,
  width,
  height,
  takesPictures: true,
  offline: args.offline,
};
const faults = [
  ...(await visitLateParty(browser, server, { ...options, language: 'ru' })),
  ...(await playByHand(browser, server, options)),
];
await browser.close();
server.close();
console.log(faults.length ? `${faults.length} faults` : 'No faults.');
process.exitCode = faults.length ? 1 : 0;
