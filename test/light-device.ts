/**
 * A device on which the game does all it does for a player, but spends next to nothing on pictures that no test
 * looks at. Without a graphics card they would be nearly all that a test waits for.
 */
import type { Browser, BrowserContext, BrowserContextOptions } from 'playwright-core';
import { defaultSettings, SETTINGS_KEY, type Settings } from '../src/rules';
import { PHONE } from './phones';
import { drawSeldom } from './slow-frames';

export interface DeviceOptions extends BrowserContextOptions, LightOptions {}

export interface LightOptions {
  /** What the store holds when the page is first opened. */
  readonly records?: Readonly<Record<string, string>>;
  /** Null gives the game's own first start: its choices, its real surfaces and the whole loading window. */
  readonly settings?: Partial<Settings> | null;
  /** Whether the GPU's canvases are really painted; the page's own perhaps only while a picture of it is taken. */
  readonly paints?: boolean | 'pictures';
  /** Milliseconds between two frames. The game's motion goes by the clock, so it takes no longer. */
  readonly frame?: number;
}

export const LIGHT_CONTEXT = {
  viewport: PHONE,
  serviceWorkers: 'block',
  reducedMotion: 'reduce',
} satisfies BrowserContextOptions;

export async function lightDevice(browser: Browser, options: DeviceOptions = {}): Promise<BrowserContext> {
  const { records, settings, paints, frame, ...context } = options;
  const device = await browser.newContext({ ...LIGHT_CONTEXT, ...context });
  await lighten(device, { records, settings, paints, frame });
  return device;
}

/** For a device that was opened otherwise, before its first page of the game. */
export async function lighten(device: BrowserContext, options: LightOptions): Promise<void> {
  const { records = {}, settings, paints = false, frame = 66 } = options;
  const chosen = {
    ...defaultSettings(),
    spinQuality: 'low' as const,
    particles: 0,
    // Else the game would judge by the few frames.
    decor: 'high' as const,
    reduceMotion: true,
    // It would come up some time later, over what a test presses.
    hints: { turnButton: true },
    ...settings,
  };
  const stored = settings === null ? records : { [SETTINGS_KEY]: JSON.stringify(chosen), ...records };
  await device.addInitScript(fillStore, stored);
  if (settings !== null) {
    await device.addInitScript(useSmallSurfaces);
    await device.addInitScript(hurryToMenu);
  }
  await device.addInitScript(drawSeldom, frame);
  if (paints !== 'pictures') await device.addInitScript(hangNoPictures);
  if (!paints) await device.addInitScript(paintNothing);
  else await device.addInitScript(paints === 'pictures' ? paintForPictures : smoothNothing);
}

function fillStore(records: Readonly<Record<string, string>>): void {
  for (const [key, text] of Object.entries(records)) localStorage[key] ??= text;
}

/** The loading window stays for a while to be looked at. Longer times are those that a request may take. */
function hurryToMenu(): void {
  const [SHORT, LONG] = [50, 2000];
  const start = window.setTimeout.bind(window) as (...call: unknown[]) => number;
  const hurried = (run: unknown, ms = 0, ...values: unknown[]) => {
    if (document.getElementById('gi-go')) window.setTimeout = start as typeof setTimeout;
    else if (ms <= LONG) return start(run, Math.min(ms, SHORT), ...values);
    return start(run, ms, ...values);
  };
  window.setTimeout = hurried as typeof setTimeout;
}

/** One grey picture stands for the large surfaces of stars and worlds, which take longest to unpack. */
function useSmallSurfaces(): void {
  const sheet = document.createElement('canvas');
  sheet.width = 64;
  sheet.height = 32;
  const pen = sheet.getContext('2d')!;
  pen.fillStyle = '#999';
  pen.fillRect(0, 0, sheet.width, sheet.height);
  const grey = sheet.toDataURL();
  const inPlaceOf = (path: string) => (/(^|\/)(planets|stars\/surface)\/\w+\.jpg/.test(path) ? grey : path);
  const ask = window.fetch.bind(window);
  window.fetch = (asked, options) => {
    // What the browser is to keep must be the file itself.
    const isShown = typeof asked === 'string' && options?.cache !== 'no-store';
    return ask(isShown ? inPlaceOf(asked) : asked, options);
  };
  const source = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')!;
  Object.defineProperty(HTMLImageElement.prototype, 'src', {
    ...source,
    set(path: string) {
      source.set!.call(this, inPlaceOf(path));
    },
  });
}

/** The pictures behind the screens are as large as a desktop's window. */
function hangNoPictures(): void {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync('*, ::before, ::after { background-image: none !important }');
  document.adoptedStyleSheets = [sheet];
}

function paintNothing(): void {
  const { prototype } = WebGLRenderingContext;
  prototype.drawArrays = prototype.drawElements = prototype.generateMipmap = () => {};
}

/** What is drawn aside, such as icons, is kept by the game and must be there when the picture is taken. */
function paintForPictures(): void {
  const { prototype } = WebGLRenderingContext;
  const isSeen = (gl: WebGLRenderingContext) =>
    document.documentElement.dataset.painted !== undefined ||
    !(gl.canvas as HTMLCanvasElement).isConnected ||
    gl.getParameter(gl.FRAMEBUFFER_BINDING) !== null;
  const { drawArrays, drawElements } = prototype;
  prototype.drawArrays = function (...call) {
    if (isSeen(this)) drawArrays.apply(this, call);
  };
  prototype.drawElements = function (...call) {
    if (isSeen(this)) drawElements.apply(this, call);
  };
}

/** Smooth edges take the processor several times as long. */
function smoothNothing(): void {
  const { prototype } = HTMLCanvasElement;
  const open = prototype.getContext as (kind: string, options?: object) => RenderingContext | null;
  Object.assign(prototype, {
    getContext(this: HTMLCanvasElement, kind: string, options?: object) {
      return open.call(this, kind, { ...options, antialias: false });
    },
  });
}
