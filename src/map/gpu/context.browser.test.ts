import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openSavedParty, type SavedParty } from '../../../test/saved-party';
import type { _к3ШарДляСцены } from './sphere-renders';

/** What these tests use of the game's shared name space. */
interface Game {
  readonly _к3ШарДляСцены: typeof _к3ШарДляСцены;
  readonly _к3: {
    readonly холст: HTMLCanvasElement;
    readonly gl: WebGLRenderingContext;
    readonly сетки: ReadonlyMap<unknown, { готова: boolean }>;
  };
  readonly ФЛОТЫ_НА_КАРТЕ: readonly unknown[];
  isContextRefused(): boolean;
  общийКонтекст(): WebGLRenderingContext | null;
  модельСтанции(race: string): (angle: number) => HTMLCanvasElement | null;
  borrowCanvas(borrower: object): { readonly canvas: HTMLCanvasElement; giveBack(): void } | null;
  renderMap(): void;
}
/** Kept in the page from test to test. */
type GameWindow = Window & { told: string[]; loan: ReturnType<Game['borrowCanvas']> } & {
  chessboard: string;
  refused: number;
  refuseNoMore(): void;
  isWhite(x: number, y: number): boolean;
};

declare const ЗВ: Game;

let party: SavedParty;
let page: Page;

beforeAll(async () => {
  party = await openSavedParty({ paints: true });
  ({ page } = party);
});

afterAll(() => party.close());

/** Bright pixels of the map's own canvas, right after a frame. */
const starlight = () =>
  page.evaluate(() => {
    const { _к3, renderMap } = ЗВ;
    renderMap();
    const { drawingBufferWidth: width, drawingBufferHeight: height } = _к3.gl;
    const pixels = new Uint8Array(width * height * 4);
    _к3.gl.readPixels(0, 0, width, height, _к3.gl.RGBA, _к3.gl.UNSIGNED_BYTE, pixels);
    let bright = 0;
    for (let i = 0; i < pixels.length; i += 4) if (pixels[i] > 120) bright++;
    return bright;
  });
const fleetsDrawn = () =>
  page.evaluate(() => {
    const { _к3, ФЛОТЫ_НА_КАРТЕ } = ЗВ;
    return ФЛОТЫ_НА_КАРТЕ.length > 0 && [..._к3.сетки.values()].every(({ готова }) => готова);
  });
const loseContext = () =>
  page.evaluate(() => {
    ЗВ._к3.gl.getExtension('WEBGL_lose_context')?.loseContext();
  });
const isCanvasSeen = () => page.locator('#map3d-canvas').isVisible();
const canvases = () => page.locator('#map-view canvas').evaluateAll((all) => all.map(({ id }) => id));

it('brings the map back when the context is lost while its models load', async () => {
  await loseContext();
  await expect.poll(starlight).toBeGreaterThan(100);
  await expect.poll(fleetsDrawn).toBe(true);
  expect(await canvases()).toEqual(['map3d-canvas', 'map-canvas']);
});

it('brings the map back on its own canvas when the browser refuses a second one', async () => {
  await page.evaluate(refuseContexts, 100);
  await expect.poll(() => page.evaluate(() => ЗВ._к3.gl.isContextLost())).toBe(false);
  await expect.poll(starlight).toBeGreaterThan(100);
  expect(await isCanvasSeen()).toBe(true);
  await page.evaluate(() => (window as unknown as GameWindow).refuseNoMore());
});

it('draws map and ships again when the browser has refused a new context for a while', async () => {
  const isBaseDrawn = () => page.evaluate(() => ЗВ.модельСтанции('vex')(0) !== null);
  await expect.poll(isBaseDrawn).toBe(true);
  await page.evaluate(refuseContexts, undefined);
  await expect.poll(refused).toBeGreaterThan(3);
  const isRefused = () => page.evaluate(() => ЗВ.isContextRefused());
  expect([await isCanvasSeen(), await isRefused()], 'a lost canvas may be a white sheet').toEqual([
    false,
    true,
  ]);
  await page.evaluate(() => (window as unknown as GameWindow).refuseNoMore());
  await expect.poll(starlight).toBeGreaterThan(100);
  await expect.poll(isBaseDrawn).toBe(true);
  await loseContext();
  expect(await isRefused(), 'a single loss takes a moment').toBe(false);
});

it('sets the map up again when the graphics have crashed in that very moment', async () => {
  const isOff = await page.evaluate(() => {
    const { prototype } = WebGLRenderingContext;
    const { getShaderParameter } = prototype;
    prototype.getShaderParameter = function () {
      prototype.getShaderParameter = getShaderParameter;
      // The page hears of a crash only later.
      setTimeout(() => this.getExtension('WEBGL_lose_context')!.loseContext());
      return false;
    };
    ЗВ._к3.холст.remove();
    Object.assign(ЗВ._к3, { годна: null });
    ЗВ.renderMap();
    return !ЗВ._к3.gl;
  });
  expect(isOff).toBe(true);
  await expect.poll(starlight).toBeGreaterThan(100);
});

it('lends a canvas that draws again, though it was borrowed while the browser refused a context', async () => {
  await page.evaluate(refuseContexts, undefined);
  await expect.poll(refused).toBeGreaterThan(3);
  await page.evaluate(() => {
    const game = window as unknown as GameWindow;
    game.loan = ЗВ.borrowCanvas({ name: 'test' });
    game.refuseNoMore();
  });
  await expect.poll(() => page.evaluate(() => ЗВ._к3.gl.isContextLost())).toBe(false);
  await page.evaluate(() => (window as unknown as GameWindow).loan?.giveBack());
  await expect.poll(starlight).toBeGreaterThan(100);
});

const refused = () => page.evaluate(() => (window as unknown as GameWindow).refused);

/** Runs in the page: takes both contexts away and gives no others, as after a second crash, nor them unless told when. */
function refuseContexts(backAfter?: number): void {
  const game = window as unknown as GameWindow;
  const { prototype } = HTMLCanvasElement;
  const { getContext } = prototype;
  const open = getContext as (kind: string, options?: object) => RenderingContext | null;
  game.refused = 0;
  game.refuseNoMore = () => {
    prototype.getContext = getContext;
  };
  Object.assign(prototype, {
    getContext(this: HTMLCanvasElement, kind: string, options?: object) {
      if (kind !== 'webgl') return open.call(this, kind, options);
      game.refused++;
      return null;
    },
  });
  for (const gl of [ЗВ._к3.gl, ЗВ.общийКонтекст()!]) {
    const switcher = gl.getExtension('WEBGL_lose_context')!;
    const back = switcher.restoreContext.bind(switcher);
    if (backAfter) setTimeout(back, backAfter);
    switcher.restoreContext = () => {};
    switcher.loseContext();
  }
}

it('shows the pole of a world from above without a smear', async () => {
  await page.evaluate(paintChessboard);
  /** How far the places around the pole are from the white or black that the map gives them, of 255. */
  const meanError = () =>
    page.evaluate(() => {
      const { chessboard, isWhite } = window as unknown as GameWindow;
      const [size, part, radius] = [64, 20, 40];
      const ball = { развёртка: chessboard, светило: true, цвет: '#000000', ось: Math.PI / 2 };
      const pen = ЗВ._к3ШарДляСцены('pole', size, ball)?.getContext('2d');
      if (!pen) return 255;
      const { data } = pen.getImageData((size - part) / 2, (size - part) / 2, part, part);
      const at = (i: number) => (i + 0.5 - part / 2) / radius;
      let sum = 0;
      for (let i = 0; i < part ** 2; i++) {
        const wanted = isWhite(at(i % part), -at(Math.floor(i / part))) ? 255 : 0;
        sum += Math.abs(data[4 * i] - wanted);
      }
      return sum / part ** 2;
    });
  await expect.poll(meanError).toBeLessThan(65);
});

/** Runs in the page: the map of a ball whose poles bear black and white squares. */
function paintChessboard(): void {
  const isWhite = (x: number, y: number) => (Math.floor(20 * x) + Math.floor(20 * y)) % 2 !== 0;
  const map = document.createElement('canvas');
  map.width = 1024;
  map.height = 512;
  const pen = map.getContext('2d')!;
  for (let y = 0; y < map.height; y++) {
    const out = Math.sin((Math.PI * (y + 0.5)) / map.height);
    for (let x = 0; x < map.width; x++) {
      const turn = (2 * Math.PI * (x + 0.5)) / map.width;
      pen.fillStyle = isWhite(out * Math.cos(turn), out * Math.sin(turn)) ? '#fff' : '#000';
      pen.fillRect(x, y, 1, 1);
    }
  }
  Object.assign(window, { isWhite, chessboard: map.toDataURL() });
}

it('lends the canvas, and draws nothing on it meanwhile', async () => {
  await page.evaluate(() => {
    const game = window as unknown as GameWindow;
    game.told = [];
    game.loan = ЗВ.borrowCanvas({
      name: 'test',
      lost: () => game.told.push('lost'),
      rebuilt: (canvas: HTMLCanvasElement) => {
        game.told.push('rebuilt');
        document.body.append(canvas);
      },
    });
    document.body.append(game.loan!.canvas);
    game.loan!.canvas.style.cssText = 'position:fixed;width:50px;height:40px';
    ЗВ._к3.gl.clear(ЗВ._к3.gl.COLOR_BUFFER_BIT);
  });
  expect(await canvases()).toEqual(['map-canvas']);
  expect(await starlight()).toBe(0);
});

it('gives the borrower a new canvas when the context is lost meanwhile', async () => {
  await loseContext();
  await expect
    .poll(() => page.evaluate(() => (window as unknown as GameWindow).told))
    .toEqual(['lost', 'rebuilt']);
  expect(await canvases()).toEqual(['map-canvas']);
  expect(await page.evaluate(() => ЗВ._к3.gl.isContextLost())).toBe(false);
});

it('takes the canvas home in the size of the map', async () => {
  await page.evaluate(() => (window as unknown as GameWindow).loan?.giveBack());
  expect(await canvases()).toEqual(['map3d-canvas', 'map-canvas']);
  await expect.poll(starlight).toBeGreaterThan(100);
  const sizeOf = (selector: string) => page.locator(selector).boundingBox();
  expect(await sizeOf('#map3d-canvas')).toEqual(await sizeOf('#map-view'));
  expect(party.failures).toEqual([]);
});
