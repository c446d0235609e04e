/*
 * Offers the page one function, `shipSheet`, which answers a fleet's contact sheet as a PNG data
 * URL. It looks up the fleet's models, waits until they are ready and has one of the sheet
 * functions draw them on a 2D canvas. The map sheet takes a way of its own through WebGL and does
 * its own waiting.
 */
import {
  type ModelHandle,
  ПИРАТСКИЕ_МОДЕЛИ,
  РОЕВЫЕ_МОДЕЛИ,
  модельГнезда,
  модельГрузовика,
  модельКорпуса,
  модельОбороны,
  модельСтанции,
} from '../src/render3d';
import { mapLightSheet } from './gallery-map-light';

/** Runs in the browser of the gallery: draws one fleet through the game's own model engine. */
const HULLS = [0, 6, 1, 8, 2, 5, 3, 7, 4];

/**
 * `size` is the side in pixels at which the model is rendered, not the one at which `put` draws
 * it.
 */
interface View {
  readonly turn: number;
  readonly tilt: number;
  readonly size: number;
  readonly zoom: number;
}

type Sheet = (fleet: string, kind: 'fleet' | 'map' | 'close' | 'under') => Promise<string>;
/**
 * A global must be declared with `var` for TypeScript to know it as a property of `globalThis`.
 */
declare global {
  var shipSheet: Sheet;
}

globalThis.shipSheet = async (fleet, kind) => {
  const models = modelsOf(fleet);
  if (kind === 'map') return mapLightSheet(models);
  for (const model of models) await ready(model);
  if (kind === 'fleet') return fleetSheet(models);
  // The negative tilt shows the ships from below.
  return closeSheet(models, kind === 'under' ? -0.5 : 0.62);
};

/**
 * Any name but `special` is taken for a fleet and gives its nine hulls in the order of HULLS, then
 * its freighter and its station.
 */
function modelsOf(fleet: string): ModelHandle[] {
  if (fleet === 'special') {
    return [
      ...Object.values(ПИРАТСКИЕ_МОДЕЛИ),
      ...Object.values(РОЕВЫЕ_МОДЕЛИ),
      модельГнезда(),
      модельОбороны(),
    ];
  }
  return [...HULLS.map((hull) => модельКорпуса(fleet, hull)!), модельГрузовика(fleet), модельСтанции(fleet)];
}

/**
 * Asks for a picture on each try before it reads the state, up to 200 times with 10 ms between. A
 * broken model throws. One that is merely slow doesn't: the sheets then leave out pictures they
 * don't get.
 */
async function ready(model: ModelHandle): Promise<void> {
  for (let tries = 0; tries < 200; tries++) {
    model.осмотр(0);
    const { готов, сломан, имя } = model.состояние();
    if (сломан) throw new Error(`${имя} is broken`);
    if (готов) return;
    await new Promise((done) => setTimeout(done, 10));
  }
}

/** Icons at 40 px, map frames at 160, then every ship large. */
function fleetSheet(models: readonly ModelHandle[]): string {
  const [columns, large] = [4, 600];
  const rows = Math.ceil(models.length / columns);
  // The upper 260 pixels hold the strip of icons and the strip of map frames; the large pictures
  // start below.
  const surface = sky(columns * large, 260 + rows * large);
  models.forEach((model, i) => {
    const isBase = model.состояние().имя.includes('станция');
    // Stations are told by their name and get a lower tilt and another turn than ships.
    const [turn, tilt] = isBase ? [0.9, 0.5] : [Math.PI, 1.25];
    put(surface, model, { turn, tilt, size: 256, zoom: 1.5 }, 20 + i * 60, 20, 40);
    const frame = model(Math.PI);
    if (frame) surface.drawImage(frame, 20 + i * 190, 80);
    const [x, y] = [(i % columns) * large, 260 + Math.floor(i / columns) * large];
    // Rendered at 1200 pixels and drawn at 600, which smooths the edges.
    put(surface, model, { turn, tilt, size: large * 2, zoom: 1.4 }, x, y, large);
    surface.fillText(`${model.состояние().имя}  ${model.состояние().вершин}`, x + 12, y + 24);
  });
  return surface.canvas.toDataURL('image/png');
}

function closeSheet(models: readonly ModelHandle[], tilt: number): string {
  const [columns, large] = [3, 900];
  const surface = sky(columns * large, Math.ceil(models.length / columns) * 620);
  models.forEach((model, i) => {
    const [x, y] = [(i % columns) * large, Math.floor(i / columns) * 620];
    const picture = model.осмотр(Math.PI - 0.75, tilt, 1.42, large * 2);
    // Cuts a band of 1800 by 1240 from the square picture, starting at 1800 * 0.155 = 279 and so
    // almost exactly from its middle, and halves it to 900 by 620 without distortion.
    if (picture) surface.drawImage(picture, 0, large * 0.31, large * 2, 620 * 2, x, y, large, 620);
  });
  return surface.canvas.toDataURL('image/png');
}

function put(
  on: CanvasRenderingContext2D,
  model: ModelHandle,
  view: View,
  x: number,
  y: number,
  side: number,
): void {
  const picture = model.осмотр(view.turn, view.tilt, view.zoom, view.size);
  if (picture) on.drawImage(picture, x, y, side, side);
}

function sky(width: number, height: number): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas');
  // Setting the size resets a canvas, so it comes before any colour or font is chosen.
  [canvas.width, canvas.height] = [width, height];
  const surface = canvas.getContext('2d')!;
  surface.fillStyle = '#0a0f1c';
  surface.fillRect(0, 0, width, height);
  // From here on the fill colour is that of the captions, which `fleetSheet` writes without
  // setting one.
  surface.fillStyle = '#7f8ea8';
  surface.font = '18px sans-serif';
  surface.imageSmoothingQuality = 'high';
  return surface;
}
