/**
 * The player's view of the field: five numbers that the mechanics never see. The 3D view places its camera by them;
 * they count in pixels of the field as it was at the opening, and so does every point given here.
 */
import type { Battle, Curve, Look } from './battle';
import { fieldSize, measureField } from './field-size';
import { ease } from './glide';
import type { Point } from './records';
import type { BattleCamera, FieldFit } from './view-api';

const LEAST_ZOOM = 0.6;
const MOST_ZOOM = 4;
const STEEPEST_TILT = 1.15;
const FLYING: Curve = [0.2, 0.7, 0.3, 1];

export function newCamera(): BattleCamera {
  return { зум: 1, x: 0, y: 0, пси: 0, тета: 0.85 };
}

/** An expanded corner window shows the same field larger. */
export function fieldFit({ page, field: { FW, FH } }: Pick<Battle, 'page' | 'field'>): FieldFit {
  const { width, height } = fieldSize(page.field);
  const scale = Math.min(width / FW, height / FH) || 1;
  return { scale, width: width / scale, height: height / scale };
}

export function применитьВид({
  camera,
  page,
  field: { FW, FH },
}: Pick<Battle, 'camera' | 'page' | 'field'>): void {
  const { зум, x, y, пси, тета } = camera;
  const place = `translate(${x.toFixed(1)}px,${y.toFixed(1)}px) scale(${зум.toFixed(3)})`;
  const [cx, cy] = [(FW / 2).toFixed(1), (FH / 2).toFixed(1)];
  const about = (turns: string) =>
    `${place} translate(${cx}px,${cy}px) ${turns} translate(-${cx}px,-${cy}px)`;
  const turn = `rotateZ(${пси.toFixed(3)}rad)`;
  page.мир.style.transform = about(`rotateX(${тета.toFixed(3)}rad) ${turn}`);
  page.фон.style.transform = about(turn);
}

/** The field has got another size on the page: what lay in its middle lies there again. */
export function keepMiddle(battle: Battle): void {
  const before = fieldFit(battle);
  measureField(battle.page.field);
  const now = fieldFit(battle);
  battle.camera.x += (now.width - before.width) / 2;
  battle.camera.y += (now.height - before.height) / 2;
  применитьВид(battle);
}

/** The point, counted from the field's corner, stays where it is. */
export function приблизитьВид(battle: Battle, zoom: number, point: Point): void {
  const { camera } = battle;
  const target = Math.max(LEAST_ZOOM, Math.min(MOST_ZOOM, zoom));
  const factor = target / camera.зум;
  const { width, height } = fieldFit(battle);
  // On a turned field the shift runs along the field's own axes.
  const middle = { x: width / 2, y: height / 2 };
  const held = onFieldAxes(camera, { x: point.x - middle.x, y: point.y - middle.y });
  camera.x = middle.x + held.x - factor * (middle.x + held.x - camera.x);
  camera.y = middle.y + held.y - factor * (middle.y + held.y - camera.y);
  camera.зум = target;
  применитьВид(battle);
}

export function shiftView(battle: Battle, by: Point): void {
  const { x, y } = onFieldAxes(battle.camera, by);
  battle.camera.x += x;
  battle.camera.y += y;
  применитьВид(battle);
}

export function turnView(battle: Battle, turn: number, tilt = 0): void {
  const { camera } = battle;
  camera.пси += turn;
  camera.тета = Math.max(0, Math.min(STEEPEST_TILT, camera.тета + tilt));
  применитьВид(battle);
}

export function currentLook(battle: Battle): Look {
  const { зум, x, y } = battle.camera;
  const { width, height } = fieldFit(battle);
  return { cx: (width / 2 - x) / зум, cy: (height / 2 - y) / зум, зум };
}

export function flyView(battle: Battle, to: () => Look, ms: number): void {
  battle.viewFlight = { from: currentLook(battle), to, starts: performance.now(), ms };
}

/** One frame of a flight, or of keeping the ship in focus in the middle until the battle is over. */
export function moveView(battle: Battle, now: number): void {
  const { viewFlight, focus, camera, clock } = battle;
  if (viewFlight) {
    const { from, to, starts, ms } = viewFlight;
    const time = Math.max(0, Math.min(1, (now - starts) / ms));
    const share = ease(FLYING, time);
    const target = to();
    const between = (key: keyof Look) => from[key] + (target[key] - from[key]) * share;
    lookAt(battle, { cx: between('cx'), cy: between('cy'), зум: between('зум') });
    if (time === 1) battle.viewFlight = null;
  } else if (focus && !clock.finished) {
    lookAt(battle, { cx: focus.unit.cx, cy: focus.unit.cy, зум: camera.зум });
  }
}

function lookAt(battle: Battle, { cx, cy, зум }: Look): void {
  const { camera } = battle;
  const { width, height } = fieldFit(battle);
  camera.зум = зум;
  camera.x = width / 2 - зум * cx;
  camera.y = height / 2 - зум * cy;
  применитьВид(battle);
}

function onFieldAxes({ пси }: BattleCamera, { x, y }: Point): Point {
  const cos = Math.cos(пси);
  const sin = Math.sin(пси);
  return { x: x * cos + y * sin, y: -x * sin + y * cos };
}
