/** The camera that leads itself: it frames the fleets, sways about them, and moves in when a large ship blows up. */
import type { BattleViewApi } from '../view-api';

export interface Director {
  вкл: boolean;
  x: number;
  y: number;
  зум: number;
  пси: number;
  тета: number;
  /** What it looks at for a while. */
  событие: { readonly x: number; readonly y: number; readonly до: number } | null;
  прошлое: number;
}

const TILT = 0.85;
const SWAY = 0.28;
/** In a tall field the own fleet stands below and the enemy above, or both would be tiny. */
const TALL = 1.25;
const TALL_TURN = -Math.PI / 2;
const GLIDE = 1.4;
const EVENT = { зум: 1.75, тета: 1, turn: 0.35, glide: 3.2 } as const;
const EVENT_LASTS = 2000;
const FURTHEST = 0.75;
const NEAREST = 1.5;
const MARGIN_X = 260;
const MARGIN_Y = 220;
/** Ships farther out have not come in yet. */
const OUTSIDE = 40;
/** Of the height of a tall field; names and buttons take the rest. */
const TALL_ROOM = 0.85;

const target = { x: 0, y: 0, зум: 1, пси: 0, тета: TILT };

export function newDirector({ FW, FH }: Pick<BattleViewApi, 'FW' | 'FH'>): Director {
  const пси = FH > TALL * FW ? TALL_TURN : 0;
  return { вкл: true, x: FW / 2, y: FH / 2, зум: 1, пси, тета: TILT, событие: null, прошлое: 0 };
}

export function noteEvent(director: Director, x: number, y: number, now: number): void {
  director.событие = { x, y, до: now + EVENT_LASTS };
}

/** One step; `W` and `H` are the field's present size in pixels of the opening. */
export function _б3Режиссёр(director: Director, api: BattleViewApi, W: number, H: number, now: number): void {
  const step = Math.min(0.1, (now - director.прошлое) / 1000) || 0.016;
  director.прошлое = now;
  const turn = H > TALL * W ? TALL_TURN : 0;
  target.пси = turn + SWAY * Math.sin((0.05 * now) / 1000);
  let glide = GLIDE;
  const event = director.событие;
  if (event && now < event.до) {
    target.x = event.x;
    target.y = event.y;
    target.зум = EVENT.зум;
    target.тета = EVENT.тета;
    target.пси += EVENT.turn;
    glide = EVENT.glide;
  } else {
    director.событие = null;
    target.тета = TILT;
    if (turn) frameFleets(api, H * TALL_ROOM, W);
    else frameFleets(api, W, H);
  }
  const k = 1 - Math.exp(-step * glide);
  director.x += (target.x - director.x) * k;
  director.y += (target.y - director.y) * k;
  director.зум += (target.зум - director.зум) * k;
  director.пси += (target.пси - director.пси) * k;
  director.тета += (target.тета - director.тета) * k;
}

function frameFleets({ FW, FH, юниты, drawnShare }: BattleViewApi, W: number, H: number): void {
  let [x0, x1, y0, y1] = [Infinity, -Infinity, Infinity, -Infinity];
  for (const { cx, cy } of юниты()) {
    if (cx <= -OUTSIDE || cx >= FW + OUTSIDE) continue;
    x0 = Math.min(x0, cx);
    x1 = Math.max(x1, cx);
    y0 = Math.min(y0, cy);
    y1 = Math.max(y1, cy);
  }
  if (x0 > x1) {
    target.x = FW / 2;
    target.y = FH / 2;
    target.зум = 1;
    return;
  }
  target.x = (x0 + x1) / 2;
  target.y = (y0 + y1) / 2;
  const zoom = Math.min(W / (x1 - x0 + MARGIN_X * drawnShare), H / (y1 - y0 + MARGIN_Y * drawnShare));
  target.зум = Math.max(FURTHEST, Math.min(NEAREST, zoom));
}
