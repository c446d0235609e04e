import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { recordBattles } from '../../../test/recorded-battles';
import { openSavedParty, type SavedParty } from '../../../test/saved-party';
import type { InterfaceState } from '../../client/interface-state';
import type { _к3 } from '../../map/gpu/map-gpu-state';
import type { keepBattleOn, showBattleReport } from '../battle-screen';
import type { отчётСоСвоейСтороны } from '../own-side';
import type { pointOnScreen } from './battle-view';
import type { _б3 } from './view-state';

/** What these tests use of the game's shared name space. */
interface Game {
  readonly UI: InterfaceState;
  readonly _к3: typeof _к3;
  readonly _б3: typeof _б3;
  readonly keepBattleOn: typeof keepBattleOn;
  readonly showBattleReport: typeof showBattleReport;
  readonly отчётСоСвоейСтороны: typeof отчётСоСвоейСтороны;
  readonly pointOnScreen: typeof pointOnScreen;
}
declare const ЗВ: Game;

const report = recordBattles()['bare colony'];

let party: SavedParty;
let page: Page;

beforeAll(async () => {
  party = await openSavedParty();
  ({ page } = party);
  await party.settle();
});

afterAll(() => party.close());

const show = (вУглу: boolean) =>
  page.evaluate(
    ([shown, corner]) => ЗВ.showBattleReport(ЗВ.отчётСоСвоейСтороны(shown), undefined, { вУглу: corner }),
    [report, вУглу] as const,
  );
/** The parent of the map's GPU canvas. */
const seat = () =>
  page.evaluate(() => ЗВ._к3.холст!.parentElement!.className || ЗВ._к3.холст!.parentElement!.id);
const frames = () => page.evaluate(() => ЗВ._б3.бой?.frame ?? -1);
const waitForFrames = async () => {
  const before = await frames();
  await expect.poll(frames).toBeGreaterThan(before + 2);
};

it('draws in the corner for the map, then takes its canvas to the full screen and brings it home', async () => {
  const home = await seat();
  await show(true);
  await waitForFrames();
  expect(await seat()).toBe(home);
  const seen = await page.evaluate(() => [ЗВ._к3.кам!.W, document.getElementById('map-wrap')!.clientWidth]);
  expect(seen[0], 'taps on the map go by its own camera').toBe(seen[1]);

  const ship = await page.evaluate(() => {
    const { api, следим, поле } = ЗВ._б3.бой!;
    const unit = api.юниты()[0];
    const { left, top, width, height } = поле.getBoundingClientRect();
    const place = ЗВ.pointOnScreen(unit.cx, следим.get(unit)!.h, unit.cy)!;
    const inside = (at: number, end: number) => Math.max(30, Math.min(end - 5, at));
    return [left + inside(place.x, width), top + inside(place.y, height)] as const;
  });
  await page.touchscreen.tap(...ship);
  await waitForFrames();
  const touched = await page.evaluate(() => [
    ЗВ._б3.бой!.реж.вкл,
    document.querySelectorAll('.bship-info').length,
  ]);
  expect(touched, 'the tap takes neither the camera nor a ship').toEqual([true, 0]);
  expect(await seat()).toContain('battle-field');
  await page.evaluate(() => ЗВ._к3.gl!.getExtension('WEBGL_lose_context')!.loseContext());
  await expect.poll(() => page.evaluate(() => ЗВ._к3.gl?.isContextLost())).toBe(false);
  await waitForFrames();
  expect(await seat(), 'a new canvas takes the place of a lost one').toContain('battle-field');

  await page.keyboard.press('KeyC');
  expect(await page.evaluate(() => ЗВ.UI.activePanel), 'no panel opens unseen').toBeNull();

  await page.evaluate(() => ЗВ.keepBattleOn('menu'));
  expect(await seat()).toBe(home);
  expect(await frames()).toBe(-1);
});

it('brings a tap to the ship that is drawn there', async () => {
  await show(false);
  await waitForFrames();
  await expect
    .poll(() => page.evaluate(() => ЗВ._б3.бой!.api.юниты().some(({ active }) => active)))
    .toBe(true);
  const focused = await page.evaluate(() => {
    const { api, следим, поле } = ЗВ._б3.бой!;
    const unit = api.юниты()[0];
    const place = ЗВ.pointOnScreen(unit.cx, следим.get(unit)!.h, unit.cy)!;
    const { left, top } = поле.getBoundingClientRect();
    поле.dispatchEvent(
      new MouseEvent('click', { clientX: left + place.x, clientY: top + place.y, bubbles: true }),
    );
    return document.querySelectorAll('.bship-info').length;
  });
  expect(focused).toBe(1);
});

it('goes on with nothing of the time before its context was lost and came back', async () => {
  await page.evaluate(() => {
    const switcher = ЗВ._к3.gl!.getExtension('WEBGL_lose_context')!;
    switcher.loseContext();
    setTimeout(() => switcher.restoreContext(), 100);
  });
  await expect.poll(() => page.evaluate(() => ЗВ._к3.gl!.isContextLost())).toBe(false);
  await waitForFrames();
  expect(await page.evaluate(() => ЗВ._к3.gl!.getError())).toBe(0);
  // The next battle may open while this one still runs.
  await show(true);
  await waitForFrames();
  expect(await seat()).not.toContain('battle-field');
  await page.evaluate(() => ЗВ.keepBattleOn('menu'));
});
