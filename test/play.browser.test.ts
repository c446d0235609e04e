import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type GameServer, openBrowser, serveGame } from './browser';
import { PHONE, SMALL_PHONE } from './phones';
import { playByHand, visitLateParty } from './player/play';

let browser: Browser;
let server: GameServer;

beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
});

afterAll(async () => {
  await browser.close();
  server.close();
});

it('lets a player rule the first years by the screens alone', async () => {
  const options = { seed: 7, years: 9, language: 'uk' as const, ...PHONE };
  expect(await playByHand(browser, server, options)).toEqual([]);
});

it('opens readable panels at once in a late party', async () => {
  const options = { seed: 5, years: 0, language: 'ru' as const, ...SMALL_PHONE };
  expect(await visitLateParty(browser, server, options)).toEqual([]);
});
