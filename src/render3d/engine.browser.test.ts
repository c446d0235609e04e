/*
 * Bundles the model engine into one script and runs it in a real browser. Requests to a made-up
 * origin are caught: the root gives an empty page, and model files give a tiny mesh, apart from
 * two that fail on purpose. Every test loads the page again, so the engine starts with no context,
 * models or frames, and the list of requested files starts empty. The last test talks to a local
 * server instead, with a page of its own.
 */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Browser, Page } from 'playwright-core';
import { rolldown } from 'rolldown';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openBrowser } from '../../test/browser';
import { SIGN_IN_PAGE } from '../../test/small-game';
import type * as Engine from './index';
import { COMMON_FLEET, FLEET_LIST, type ModelRow, SPECIAL_MODELS } from './model-list';

/**
 * Exists only inside the page, where beforeEach puts it on globalThis. The callbacks given to
 * evaluate are sent there as source text, so they can use page globals but no variables of this
 * file.
 */
declare const engine: typeof Engine;

const ORIGIN = 'http://engine.test/';
const FLEETS = [COMMON_FLEET, ...Object.values(FLEET_LIST)];
const ROWS: ModelRow[] = [
  ...FLEETS.flatMap((fleet) => [...fleet.корпуса, fleet.грузовик, fleet.станция]),
  ...Object.values(SPECIAL_MODELS),
];

let browser: Browser;
let script: string;
let page: Page;
let asked: string[];

beforeAll(async () => {
  const bundle = await rolldown({ input: 'src/render3d/index.ts', logLevel: 'silent' });
  // The iife format leaves the exports in a variable called engine, which the added script then
  // copies to globalThis.
  script = (await bundle.generate({ format: 'iife', name: 'engine' })).output[0].code;
  await bundle.close();
  browser = await openBrowser();
  page = await browser.newPage();
  await page.route(`${ORIGIN}**`, (route) => {
    const path = new URL(route.request().url()).pathname.slice(1);
    // The page itself is answered before the path is recorded, so asked holds only what the engine
    // requested.
    if (!path) return route.fulfill({ contentType: 'text/html', body: '<!doctype html><body>' });
    asked.push(path);
    const row = ROWS.find(({ файл }) => файл === path);
    // Two rows are broken for the test of giving up: one file is missing, the other loads but sets
    // no data. Every other row gets the same square under its own global name.
    if (!row || row.имя === 'корвет') return route.fulfill({ status: 404 });
    return route.fulfill({ body: row.имя === 'фрегат' ? 'nothing();' : `window.${row.данные}="${SQUARE}";` });
  });
});
afterAll(() => browser?.close());

beforeEach(async () => {
  asked = [];
  // Navigation throws away the globals of the previous page, so the scripts have to be added after
  // it.
  await page.goto(ORIGIN);
  await page.addScriptTag({ content: `${script};globalThis.engine=engine;` });
  // Inserts the source of drawn as text; it may therefore rely on nothing from this module.
  await page.addScriptTag({ content: `globalThis.drawn=${drawn}` });
});

it('has every model of the list, and loads one only when it is first drawn', async () => {
  const stats = await page.evaluate(() => engine.ядроСводка());
  expect(stats).toMatchObject({ моделейВсего: 96, контекст: 'не заведён', файловЗагружено: 0 });
  const picture = await page.evaluate(async () => {
    const model = engine.модельКорпуса('zevran', 7)!;
    // The first call only sets the loading off and returns null; drawn then asks until the frame
    // is there.
    const first = model(0);
    const frame = await drawn(model);
    const surface = frame!.getContext('2d')!;
    // Reads opacity: 255 in the middle shows that the mesh was drawn, 0 near the corner that the
    // background stayed transparent.
    const alphaAt = (x: number, y: number) => surface.getImageData(x, y, 1, 1).data[3];
    return {
      first,
      size: frame!.width,
      middle: alphaAt(80, 80),
      corner: alphaAt(2, 2),
      again: model(0) === frame,
    };
  });
  expect(picture).toEqual({ first: null, size: 160, middle: 255, corner: 0, again: true });
  expect(asked).toEqual(['models/zev-dread-mesh.js']);
  expect(await page.evaluate(() => 'ЗЕВ_ДРЕДНОУТ' in globalThis)).toBe(false);
});

it('draws again after the GPU context was lost and came back', async () => {
  const seen = await page.evaluate(async () => {
    const model = engine.модельСтанции('vex');
    await drawn(model);
    const gl = engine.общийКонтекст()!;
    const canvas = gl.canvas as HTMLCanvasElement;
    const told = (name: string) => new Promise((done) => canvas.addEventListener(name, done, { once: true }));
    const switcher = gl.getExtension('WEBGL_lose_context')!;
    // The listener is set before the loss is triggered, so the event cannot be missed.
    const lost = told('webglcontextlost');
    switcher.loseContext();
    await lost;
    // The context may be asked back only once the news of its loss has gone round.
    await new Promise((done) => setTimeout(done));
    // Losing the context resets every model, so no picture is given and no frame remains in store.
    const during = {
      picture: model(0),
      context: engine.ядроСводка().контекст,
      left: engine.ядроСводка().кадровВскладе,
    };
    const back = told('webglcontextrestored');
    switcher.restoreContext();
    await back;
    // The engine's own restore listener was added when the context was made, ahead of this one, so
    // its program has been rebuilt by the time back resolves.
    const after = await drawn(model);
    return { during, after: after?.width, context: engine.ядроСводка().контекст };
  });
  expect(seen).toEqual({
    during: { picture: null, context: 'ПОТЕРЯН', left: 0 },
    after: 160,
    context: 'жив',
  });
});

it('keeps at most 24 models on the GPU and 768 frames', async () => {
  const stats = await page.evaluate(async () => {
    const models = ['zevran', 'sylph', 'vex', 'noctis'].flatMap((race) =>
      Object.values(engine.ФЛОТЫ_РАС[race]!.корпуса),
    );
    for (const model of models) {
      await drawn(model);
      // Steps of π/12 are 15 degrees, so 24 of them cover a full turn: slot 6 is a quarter turn.
      // At 24 frames a model, 32 models reach the limit of 768.
      for (let slot = 0; slot < 24; slot++) model((slot * Math.PI) / 12);
    }
    // Drawn first, so its buffers went first; its file must come again.
    const evicted = models[0]!.состояние().готов;
    const back = await drawn(models[0]!);
    return { ...engine.ядроСводка(), evicted, back: back?.width };
  });
  expect(stats).toMatchObject({
    сВершинами: 24,
    кадровВскладе: 768,
    evicted: false,
    back: 160,
    строкВпамяти: 0,
  });
});

it('gives up on a missing file and on one without data, and tells the player of it once', async () => {
  const warnings: string[] = [];
  page.on('console', (message) => message.type() === 'warning' && warnings.push(message.text()));
  const seen = await page.evaluate(async () => {
    const [missing, empty] = [engine.модельКорпуса(null, 0)!, engine.модельКорпуса(null, 1)!];
    // Neither model ever gives a frame; drawn ends because both report themselves broken. Both
    // fail side by side, yet only one notice may appear.
    await Promise.all([drawn(missing), drawn(empty)]);
    const told = document.querySelectorAll('.models-missing').length;
    return { states: [missing, empty].map((model) => model.состояние().сломан), told };
  });
  expect(seen).toEqual({ states: [true, true], told: 1 });
  // Console messages reach the test separately from the result of evaluate, so the warning may
  // arrive a little later.
  await expect.poll(() => warnings.filter((text) => text.includes('фрегат'))).toHaveLength(1);
  // One request for each file: a model given up on is not asked for again.
  expect(asked).toHaveLength(2);
});

it('asks for a model until the link carries it, past what the browser has kept', async () => {
  // Each request for a model takes the next answer: a dropped connection, a 502, a sign-in page
  // sent with status 200, and at last the real data. The order matters, and a fifth request would
  // get no reply.
  const answers: ((response: ServerResponse) => unknown)[] = [
    (response) => response.destroy(),
    (response) => response.writeHead(502).end(),
    (response) => response.writeHead(200, SIGN_IN_PAGE).end('<h1>Sign in</h1>'),
    (response) => response.end(`window.ДРЕДНОУТ_ДАННЫЕ="${SQUARE}";`),
  ];
  const server = createServer(({ url }, response) => {
    if (url?.startsWith('/models')) answers.shift()?.(response);
    else response.writeHead(200, { 'content-type': 'text/html' }).end('<!doctype html><body>');
  });
  // Port 0 lets the system pick a free port, which is read back from the server's address below.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  const visitor = await browser.newPage();
  await visitor.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
  await visitor.addScriptTag({ content: `${script};globalThis.engine=engine;globalThis.drawn=${drawn}` });
  const seen = await visitor.evaluate(async () => {
    // Announces a regained connection every 50 ms while the frame is awaited.
    const hurry = setInterval(() => dispatchEvent(new Event('online')), 50);
    const frame = await drawn(engine.модельКорпуса(null, 7)!);
    clearInterval(hurry);
    return { width: frame?.width, told: document.querySelectorAll('.models-missing').length };
  });
  // Failed attempts on the way to a success must not bring up the notice of missing models.
  expect(seen).toEqual({ width: 160, told: 0 });
  await visitor.close();
  server.close();
});

/** Runs in the page: asks for a frame until it is there or never will be, as a renderer does. */
async function drawn(model: Engine.ModelHandle): Promise<HTMLCanvasElement | null> {
  for (;;) {
    const frame = model(0);
    // Without the check for a broken model this loop would never end. The pause below gives the
    // page time to load and draw between two attempts.
    if (frame || model.состояние().сломан) return frame;
    await new Promise((done) => setTimeout(done, 5));
  }
}

/** A mesh of two triangles across the middle, facing up and forward. */
const SQUARE = (() => {
  // The middle value is dropped and z is used for both height and depth, which tilts the square:
  // [1, 0, -1] becomes [1, -1, -1].
  const points = [
    [-1, 0, -1],
    [1, 0, -1],
    [1, 0, 1],
    [-1, 0, -1],
    [1, 0, 1],
    [-1, 0, 1],
  ].map(([x, , z]) => [x!, z!, z!]);
  // Eight bytes of header and 19 for each of the six points make 122, all preset to 200. The
  // positions take 12 bytes a point; the remaining 7 keep the preset value.
  const bytes = Buffer.alloc(8 + 19 * points.length, 200);
  bytes.writeUInt32LE(points.length, 0);
  points.flat().forEach((value, i) => {
    // The positions of all points lie one after another from byte 8, four bytes a value: the third
    // value starts at byte 16, the last of the 18 at byte 76.
    bytes.writeFloatLE(value, 8 + 4 * i);
  });
  return bytes.toString('base64');
})();
