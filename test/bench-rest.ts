/** What a party costs a phone while its player only looks at it: memory, and the work of a second. */
import { defaultSettings, partyText, SAVE_KEY, SETTINGS_KEY } from '../src/rules';
import { type BarePage, openBareBrowser } from './bare-browser';
import { claimGraphicsCard, serveGame } from './browser';
import { type HeldTime, LONGEST_STEP, takeTime } from './held-time';
import { lateParty } from './late-party';
import { PHONE } from './phones';
import { clearStage } from './saved-party';

export interface RestWork {
  /** A second. */
  readonly vertices: number;
  readonly frames: number;
  /** Milliseconds a second. */
  readonly script: number;
}

export interface RestFigures {
  /** Megabytes of the page's process and of the one that draws. */
  readonly page: number;
  readonly graphics: number;
  readonly work: Readonly<Record<string, RestWork>>;
}

interface Metric {
  readonly name: string;
  readonly value: number;
}

interface Drawn {
  vertices: number;
  frames: number;
}

/** What the page's code files share. */
declare const ЗВ: {
  readonly neighbours: {
    stopAutoPlay?(): void;
    closeStarTooltip?(): void;
    открытьОсмотрКорпуса?(hull: number): void;
  };
};
declare const drawn: Drawn;
declare const heldTime: HeldTime;

const DEVICE = { ...PHONE, deviceScaleFactor: 3, mobile: true };
/** The opening flight, the surfaces and the models are over then, and the game has judged the device. */
const SETTLES = 15_000;
const SECONDS = 4;

export async function measureRest(folder = 'dist/game'): Promise<RestFigures> {
  const records = {
    [SAVE_KEY]: partyText(lateParty()),
    [SETTINGS_KEY]: JSON.stringify({ ...defaultSettings(), lang: 'en' }),
  };
  const [browser, server] = await Promise.all([openBareBrowser(), serveGame(folder)]);
  const address = `${server.address}?${encodeURIComponent('задержка=0')}`;
  const page = await browser.open(address, DEVICE, [
    `Object.assign(localStorage, ${JSON.stringify(records)})`,
    `(${claimGraphicsCard})()`,
    `(${takeTime})(${LONGEST_STEP})`,
  ]);
  for (const button of ['#gi-go', '#btn-continue', '.save-open']) await press(page, button);
  await find(page, '#star-tooltip:not(.hidden)');
  await page.run(clearStage);
  await page.run(clearMap);
  await settle();
  await page.send('HeapProfiler.collectGarbage');
  const weights = await browser.weigh();

  const uncover = await browser.cover();
  await settle(2000);
  const hidden = await watchHidden(page);
  await uncover();

  const work: Record<string, RestWork> = { 'page hidden': hidden };
  work['map standing'] = await watch(page);
  await press(page, '.nav-btn[data-panel=colonies]');
  work['panel open'] = await watch(page);
  await press(page, '#panel-close');
  await page.run(() => ЗВ.neighbours.открытьОсмотрКорпуса?.(3));
  work['ship viewer'] = await watch(page);
  await press(page, '#sv-close');
  await browser.close();
  server.close();
  return { page: weights.Renderer, graphics: weights['GPU Process'], work };
}

/** A hidden page gets no frames; what it does is done by timers. */
async function watchHidden(page: BarePage): Promise<RestWork> {
  await page.run(countInsteadOfDrawing);
  const scriptSoFar = async () => {
    const { metrics } = await page.send('Performance.getMetrics');
    return (metrics as Metric[]).find(({ name }) => name === 'ScriptDuration')!.value;
  };
  const before = await scriptSoFar();
  await settle(SECONDS * 1000);
  const script = (1000 * ((await scriptSoFar()) - before)) / SECONDS;
  const { vertices, frames } = await page.run(() => drawn);
  return { vertices: vertices / SECONDS, frames: frames / SECONDS, script };
}

/** The page's time passes by the hand: its display keeps its pace also on a busy machine. */
async function watch(page: BarePage): Promise<RestWork> {
  await page.run(passSecond);
  const before = await page.run(() => drawn);
  let script = 0;
  for (let second = 0; second < SECONDS; second++) script += await page.run(passSecond);
  const after = await page.run(() => drawn);
  return {
    vertices: (after.vertices - before.vertices) / SECONDS,
    frames: (after.frames - before.frames) / SECONDS,
    script: script / SECONDS,
  };
}

async function passSecond(): Promise<number> {
  heldTime.hold();
  heldTime.frameTimes.length = 0;
  await heldTime.pass(1000, 1000 / 60);
  return heldTime.frameTimes.reduce((sum, time) => sum + time, 0);
}

/** A frame counts when anything was drawn in it, be it by the GPU or on a 2D canvas. */
function countInsteadOfDrawing(): void {
  const counted: Drawn = { vertices: 0, frames: 0 };
  let last = 0;
  const count = (vertices: number) => {
    counted.vertices += vertices;
    if (last !== performance.now()) counted.frames++;
    last = performance.now();
  };
  const context = WebGLRenderingContext.prototype;
  context.drawArrays = (_mode, _first, vertices) => count(vertices);
  context.drawElements = (_mode, vertices) => count(vertices);
  const { clearRect } = CanvasRenderingContext2D.prototype;
  CanvasRenderingContext2D.prototype.clearRect = function (...place) {
    count(0);
    clearRect.apply(this, place);
  };
  Object.assign(globalThis, { drawn: counted });
}

function clearMap(): void {
  ЗВ.neighbours.stopAutoPlay?.();
  ЗВ.neighbours.closeStarTooltip?.();
}

async function press(page: BarePage, selector: string): Promise<void> {
  await find(page, selector);
  await page.run((at) => document.querySelector<HTMLElement>(at)!.click(), selector);
}

async function find(page: BarePage, selector: string): Promise<void> {
  while (!(await page.run((at) => document.querySelector(at) !== null, selector).catch(() => false)))
    await settle(100);
}

function settle(time = SETTLES): Promise<void> {
  return new Promise((end) => setTimeout(end, time));
}
