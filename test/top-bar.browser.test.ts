/*
 * Checks that the controls laid over the map stay on the screen and can be hit, from narrow phones
 * to wide windows. One saved party is opened for all tests. The first test crowds its page with
 * fillMapScreen; then lostControls, run inside the page, sweeps widths and heights and returns a
 * line for each control that is cut off or covered, so an empty list means success. What a test
 * leaves in the page reaches the next one, such as the size of the body, which the last test has
 * to clear.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type * as GalacticBar from '../src/hud/galactic-bar';
import type * as Tabs from '../src/hud/tabs';
import type * as TopBar from '../src/hud/top-bar';
import type * as Language from '../src/lang';
import type * as Rules from '../src/rules';
import { clearMap, MAP_OVERLAYS } from './map-overlays';
import { PHONE, SMALL_PHONE } from './phones';
import { openSavedParty, type SavedParty } from './saved-party';

/** What the page's code files share. */
declare const ЗВ: typeof Rules & typeof TopBar & typeof GalacticBar & typeof Tabs & typeof Language;

interface Sweep {
  readonly from: number;
  readonly to: number;
  readonly heights: readonly number[];
  readonly selector: string;
}

const HEIGHTS = [PHONE.height, SMALL_PHONE.height, 390];
/** A finger held still must find each of them. */
const CONTROLS = '#topbar button, #bottomnav button, #endturn-fab button, .galactic-bar button';

let party: SavedParty;

beforeAll(async () => {
  party = await openSavedParty();
  await party.settle();
});
afterAll(() => party.close());

/** A great realm in debt near its economic victory, with all chips and something to do on every tab. */
function fillMapScreen(): void {
  const [REALM, FLEET] = [40, 200];
  document.querySelector('.hint-bubble')?.remove();
  const { G } = ЗВ;
  const [player] = G.players;
  Object.assign(player, { money: -12_345, debtYears: 0, score: 41_999 });
  G.victory = 'economy';
  const [home] = ЗВ.playerColonies(player.id);
  // The first 40 stars go to the player whoever owned them, and share one colony object with his
  // home.
  for (const star of G.galaxy.stars.slice(0, REALM))
    Object.assign(star, { ownerId: player.id, colony: home.colony });
  const [ship] = ЗВ.playerShips(player.id);
  for (let n = 0; n < FLEET; n++) G.ships.push({ ...ship, id: `extra${n}`, hp: 1 });
  G.galacticEvents = Object.keys(ЗВ.GALACTIC_EVENTS).map(
    (kind) => ({ kind, yearsLeft: 12 }) as Rules.GalacticEvent,
  );
  G.pendingEvents = [{ text: 'news', kind: 'war', data: {} }];
  ЗВ.renderGalacticBar();
}

/** Narrows the page within a wide window: that takes a hundredth of the time of a new window size. */
function lostControls({ from, to, heights, selector }: Sweep): string[] {
  const faults: string[] = [];
  for (const height of heights) {
    for (let width = from; width <= to; width++) {
      document.body.style.cssText = `width: ${width}px; height: ${height}px`;
      // The window itself stays wide, so code that reads innerWidth has to be told the narrowed
      // width before updateTopbar runs.
      Object.defineProperty(window, 'innerWidth', { value: width, configurable: true });
      ЗВ.updateTopbar();
      for (const control of document.querySelectorAll<HTMLElement>(selector)) {
        // An element that is not displayed has no offsetParent and is passed over.
        if (!control.offsetParent) continue;
        const { left, right, top, bottom } = control.getBoundingClientRect();
        const inside = left >= 0 && top >= 0 && right <= width && bottom <= height;
        const hit = document.elementFromPoint((left + right) / 2, (top + bottom) / 2);
        // The hit may be the control or something inside it, such as an icon. Outside the window
        // there is no hit; contains(null) is false, so that counts as a fault too.
        if (inside && control.contains(hit)) continue;
        faults.push(
          `${width}x${height}: ${control.id || control.dataset.panel || control.dataset.gal} under ${hit?.closest('[id]')?.id}`,
        );
      }
    }
  }
  return faults;
}

it('keeps every control of the map in sight and free at every width', async () => {
  const { page } = party;
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.evaluate(fillMapScreen);
  // 1121 widths at 3 heights make 3363 layouts, gone through in one call to the page.
  const sweep = { from: 320, to: 1440, heights: HEIGHTS, selector: CONTROLS };
  expect(await page.evaluate(lostControls, sweep)).toEqual([]);
});

it.each([
  ['meeting', '#vs-peace, #vs-war'],
  ['defeat', '#btn-goto-menu'],
] as const)(
  'keeps the answers of the card "%s" in sight, however large its texts are',
  async (name, selector) => {
    const { page } = party;
    await page.setViewportSize({ width: 1440, height: 900 });
    await page.evaluate(() => {
      // Its words are the longest.
      ЗВ.setLang('ru');
      document.documentElement.style.setProperty('--text-scale', '1.4');
    });
    await page.evaluate(MAP_OVERLAYS[name]);
    // Without this, a selector that matches nothing would pass the sweep with an empty list.
    expect(await page.locator(selector).count()).toBeGreaterThan(0);
    const sweep = { from: 270, to: 480, heights: HEIGHTS, selector };
    expect(await page.evaluate(lostControls, sweep)).toEqual([]);
    await page.evaluate(clearMap);
    await page.evaluate(() => {
      ЗВ.setLang('en');
      document.documentElement.style.removeProperty('--text-scale');
    });
  },
);

it('lifts the year buttons over the strip of a waiting fleet, however much it says', async () => {
  const { page } = party;
  await page.evaluate(() => {
    // The sweeps left a fixed size on the body; here the real window is narrowed instead.
    document.body.style.cssText = '';
    ЗВ.showModeBar(ЗВ.msgHtml('fleet.tooFarHop', { где: 'BELLATRIX '.repeat(4) }));
  });
  await page.setViewportSize({ width: 320, height: 568 });
  const gap = () =>
    page.evaluate(() => {
      const [button, strip] = ['btn-autoplay', 'mode-bar'].map((id) =>
        document.getElementById(id)!.getBoundingClientRect(),
      );
      // Positive when the button ends above the strip: a strip from 500 and a button down to 490
      // give 10.
      return strip.top - button.bottom;
    });
  await expect.poll(gap).toBeGreaterThan(0);
});
