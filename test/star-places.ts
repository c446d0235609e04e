/** Where stars are seen in the window, for the tests that tap the map. */
import type { Page } from 'playwright-core';
import type { _к3Камера, _к3Экран } from '../src/map/gpu/scene-camera';
import type { _к3Высота } from '../src/map/gpu/star-heights';
import type { GameState, Point, StarId } from '../src/rules/state';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly _к3Высота: typeof _к3Высота;
  readonly _к3Камера: typeof _к3Камера;
  readonly _к3Экран: typeof _к3Экран;
};

export function homeId(page: Page): Promise<StarId> {
  return page.evaluate(() => ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.id);
}

export function starPlace(page: Page, id: StarId): Promise<Point> {
  return page.evaluate((star) => {
    const { left, top } = document.getElementById('map-wrap')!.getBoundingClientRect();
    const found = ЗВ.G.galaxy.stars.find((each) => each.id === star)!;
    ЗВ._к3Камера();
    const seen = ЗВ._к3Экран(found.x, ЗВ._к3Высота(found), found.y)!;
    return { x: seen.x + left, y: seen.y + top };
  }, id);
}
