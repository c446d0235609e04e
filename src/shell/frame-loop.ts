/** The per-frame callback of the client: it draws the map while the map can be seen, no faster than the player allows. */

import { isFrameDue } from '../client/frame-pace';
import { byId, isShown, setText } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { WINDOWS } from '../client/windows';
import { setAnimationTime } from '../client/year-time';
import { msg } from '../lang';
import { settings } from '../rules/state';
import { drawStageDust } from './screens/stage-dust';

const USUAL_LIMIT = 60;
/** What a still map shows can change without its being told. */
const LOOKED_AFTER = 1;
const METER_WINDOW = 500;

let lastFrame = 0;
let lastMapDraw = 0;
/** How long the map has lain still, in milliseconds: what turns there goes on from where it was. */
let stoodStill = 0;
let фпсКадры = 0;
let фпсМетка = 0;
let фпсЗначение = 0;

export function startFrameLoop(): void {
  requestAnimationFrame(animLoop);
}

export function animLoop(ts: number): void {
  // First, so that a failure while drawing can't end the loop.
  requestAnimationFrame(animLoop);
  const passed = ts - lastFrame;
  lastFrame = ts;
  if (!isShown('screen-game') || картаПодБоем()) return;
  const limit = (settings.fpsLimit ?? USUAL_LIMIT) || Number.POSITIVE_INFINITY;
  const pace = neighbours.mapPace?.() ?? limit;
  if (!pace) stoodStill += passed;
  setAnimationTime((ts - stoodStill) / 1000);
  if (!isFrameDue(ts, lastMapDraw, Math.min(limit, pace || LOOKED_AFTER))) return;
  drawStageDust();
  lastMapDraw = ts;
  neighbours.renderMap?.();
  считатьFPS(ts);
  neighbours.renderGalacticBar?.();
  neighbours.renderMinimapIfOpen?.();
}

/** A battle covers the whole map. */
export function картаПодБоем(): boolean {
  return WINDOWS.battle.isOpen();
}

/** Counts one drawn map, and shows the rate twice a second. */
export function считатьFPS(ts: number): void {
  фпсКадры++;
  const passed = ts - фпсМетка;
  if (passed < METER_WINDOW) return;
  фпсЗначение = Math.round((фпсКадры * 1000) / passed);
  фпсКадры = 0;
  фпсМетка = ts;
  if (!settings.showFps) return;
  const surface = byId<HTMLCanvasElement>('map-canvas');
  const points = surface ? Math.round((surface.width * surface.height) / 1000) : 0;
  setText(byId('fps-meter'), msg('fps.meter', { n: фпсЗначение, точек: points }));
}
