/** Draws the open party's map with several settings and picks the best-looking ones that this machine carries. */

import { естьМышь } from '../../client/device';
import { byId, isShown, setText } from '../../client/page-elements';
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import { fixedNumber, html, markupText, msgHtml, small, t } from '../../lang';
import { G, type Settings, settings } from '../../rules/state';
import { applySettings } from '../settings/apply-settings';
import { openSettingsScreen } from '../settings/settings-page';

type SpinQuality = Settings['spinQuality'];
type Variant = Partial<Pick<Settings, 'renderScale' | 'spinQuality'>>;

export interface BenchmarkResult {
  /** Milliseconds for a frame of the map, by render scale. */
  readonly поРазрешению: Readonly<Record<number, number>>;
  readonly поВращению: Readonly<Record<SpinQuality, number>>;
  readonly лучшееРазрешение: number;
  readonly лучшееВращение: SpinQuality;
  readonly бюджет: number;
  /** The map is not what limits this machine. */
  readonly запасБольшой: boolean;
}

/** The map may take two fifths of a frame at 60 frames a second. */
const BUDGET = 6.68;
const SCALES = [50, 75, 100];
const MOUSE_SCALES = [...SCALES, 125];
const SPINS: readonly SpinQuality[] = ['low', 'mid', 'high'];
const SPIN_NAMES: Readonly<Record<SpinQuality, string>> = {
  low: 'set.low',
  mid: 'set.mid',
  high: 'set.high',
};
const EVEN_SPREAD = 0.25;

/** A browser takes some seconds to give a lost graphics card back. */
const MAP_TRIES = 20;
const NEXT_TRY_AFTER = 250;

const WARM_UP_FRAMES = 10;
const COUNTED_FRAMES = 30;

/** Wires `btn-bench` after each drawing of the settings page. */
export function wireBenchmarkButton(): void {
  const button = byId<HTMLButtonElement>('btn-bench');
  button?.addEventListener('click', async () => {
    button.disabled = true;
    setText(button, t('bench.measuring'));
    try {
      const result = await подобратьПодМашину((text) => setText(byId('bench-note'), text));
      if (result) takeResult(result);
    } finally {
      button.disabled = false;
      setText(button, t('set.bench.btn'));
    }
  });
}

/** Measures every candidate; nothing without an open party, whose galaxy is drawn, and while it can't be. */
export async function подобратьПодМашину(наЭкран: (text: string) => void): Promise<BenchmarkResult | null> {
  if (!G?.galaxy) {
    neighbours.showToast?.(t('toast.matchInGame'));
    return null;
  }
  наЭкран(t('bench.scale'));
  if (!(await isMapDrawn())) return tellWhyNot(наЭкран);
  const scaleTimes: Record<number, number> = {};
  for (const renderScale of естьМышь() ? MOUSE_SCALES : SCALES) {
    scaleTimes[renderScale] = await померитьВариантНадёжно({ renderScale });
    await pause(40);
  }
  наЭкран(t('bench.spin'));
  const spinTimes = {} as Record<SpinQuality, number>;
  for (const spinQuality of SPINS) {
    spinTimes[spinQuality] = await померитьВариантНадёжно({ spinQuality });
    await pause(40);
  }
  // Times of a map that was lost meanwhile tell nothing.
  return neighbours.canDrawMap?.() ? chooseSettings(scaleTimes, spinTimes) : tellWhyNot(наЭкран);
}

/** Each frame of a map whose graphics are lost asks for them again, but none is drawn under a page. */
async function isMapDrawn(): Promise<boolean> {
  for (let tries = 0; tries < MAP_TRIES; tries++) {
    drawOnTrial({}, 1);
    if (neighbours.canDrawMap?.()) return true;
    await pause(NEXT_TRY_AFTER);
  }
  return false;
}

function tellWhyNot(наЭкран: (text: string) => void): null {
  наЭкран(t(neighbours.карта3Dвключена?.() ? 'map.reloading' : 'map.noWebgl'));
  return null;
}

export function chooseSettings(
  поРазрешению: Readonly<Record<number, number>>,
  поВращению: Readonly<Record<SpinQuality, number>>,
): BenchmarkResult {
  const scales = Object.keys(поРазрешению).map(Number);
  const times = Object.values(поРазрешению);
  const fastest = Math.min(...times);
  const slowest = Math.max(...times);
  const запасБольшой = (slowest - fastest) / Math.max(0.01, fastest) < EVEN_SPREAD && slowest < BUDGET;
  const fitting = scales.filter((scale) => поРазрешению[scale] <= BUDGET);
  const bestScale = fitting.at(-1) ?? scales.find((scale) => поРазрешению[scale] === fastest)!;
  const bestSpin = SPINS.findLast((spin) => поВращению[spin] <= BUDGET) ?? 'low';
  return {
    поРазрешению,
    поВращению,
    лучшееРазрешение: запасБольшой ? 125 : bestScale,
    лучшееВращение: запасБольшой ? 'high' : bestSpin,
    бюджет: BUDGET,
    запасБольшой,
  };
}

/** The better of two runs: other work of the machine can only slow one down. */
export async function померитьВариантНадёжно(настройки: Variant): Promise<number> {
  const first = await померитьВариант(настройки, COUNTED_FRAMES);
  await pause(50);
  return Math.min(first, await померитьВариант(настройки, COUNTED_FRAMES));
}

/** Mean milliseconds for a frame of the map under these settings, which are only on trial and never saved. */
export async function померитьВариант(настройки: Variant, кадров = 40): Promise<number> {
  drawOnTrial(настройки, WARM_UP_FRAMES);
  await pause(60);
  return drawOnTrial(настройки, кадров) / кадров;
}

/** The page covers the map and takes its size away, so the game screen is laid out unseen for these frames. */
function drawOnTrial(variant: Variant, frames: number): number {
  const { renderScale, spinQuality } = settings;
  const screen = byId('screen-game');
  const wasHidden = screen?.classList.contains('hidden');
  if (wasHidden) {
    screen?.style.setProperty('display', 'flex', 'important');
    screen?.style.setProperty('visibility', 'hidden');
  }
  Object.assign(settings, variant);
  try {
    neighbours.sizeMapCanvas?.();
    finishDrawing();
    const started = performance.now();
    for (let frame = 0; frame < frames; frame++) neighbours.renderMap?.();
    finishDrawing();
    return performance.now() - started;
  } finally {
    Object.assign(settings, { renderScale, spinQuality });
    neighbours.sizeMapCanvas?.();
    if (wasHidden) {
      screen?.style.removeProperty('display');
      screen?.style.removeProperty('visibility');
    }
  }
}

/** The graphics card works on after the calls have returned; a pixel can only be read when it is done. */
function finishDrawing(): void {
  const probe = document.createElement('canvas');
  probe.width = 1;
  probe.height = 1;
  const pixel = probe.getContext('2d', { willReadFrequently: true });
  for (const surface of document.querySelectorAll<HTMLCanvasElement>('#map-view canvas')) {
    if (surface.width && surface.height) pixel?.drawImage(surface, 0, 0, 1, 1, 0, 0, 1, 1);
  }
  pixel?.getImageData(0, 0, 1, 1);
}

function takeResult({ лучшееРазрешение, лучшееВращение, запасБольшой, поРазрешению }: BenchmarkResult): void {
  settings.renderScale = лучшееРазрешение;
  settings.spinQuality = лучшееВращение;
  settings.preset = 'custom';
  applySettings();
  // The player may have left the page meanwhile.
  if (!isShown('screen-page') || !byId('bench-note')) return;
  openSettingsScreen();
  const note = byId('bench-note');
  if (!note) return;
  const times = Object.entries(поРазрешению).map(
    ([scale, time]) => `${scale}%\u00a0—\u00a0${fixedNumber(time)}\u00a0${t('bench.ms')}`,
  );
  note.innerHTML = markupText(
    html`${msgHtml('bench.chosen', { доля: лучшееРазрешение, вращение: small(t(SPIN_NAMES[лучшееВращение])) })}${запасБольшой && t('bench.reserve')}<br>${times.join(', ')}`,
  );
}
