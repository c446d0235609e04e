/** The camera that leads itself: it frames the fleets, sways about them, and moves in when a large ship blows up. */
import type { BattleViewApi, LandingPlace } from '../view-api';

/** The point it looks at, how near, its turn and its tilt. */
interface Framing {
  x: number;
  y: number;
  зум: number;
  пси: number;
  тета: number;
}

export interface Director extends Framing {
  вкл: boolean;
  /** How fast each of them changes, in a second. */
  readonly speed: Framing;
  /** What it looks at for a while. */
  событие: { readonly x: number; readonly y: number; readonly до: number } | null;
  /** No other event before. */
  nextEvent: number;
  прошлое: number;
}

const TILT = 0.85;
/** A tall field has room for the fleets to lie farther apart. */
const TALL_TILT = 0.6;
const SWAY = 0.28;
/** In a tall field a wider one would take the outer ships over the edge. */
const TALL_SWAY = 0.1;
const TALL = 1.25;
/** The own fleet below, the enemy above. */
const UPRIGHT = -Math.PI / 2;
/** How hard it is drawn to what it should show: nine tenths of the way take four seconds, divided by this. */
const PULL = 2.4;
const EVENT = { зум: 1.75, тета: 1, turn: 0.35, pull: 5 } as const;
/** Long enough for the blast: a wreck alone is nothing to look at. */
const EVENT_LASTS = 900;
/** From one event to the next, or it would never come back to the fight. */
const EVENT_EVERY = 4000;
/** Of the field's shorter side, for the radius of a world on which a ship lands. */
const WORLD_SHARE = 0.42;
const FURTHEST = 0.75;
const NEAREST = 1.5;
const MARGIN_X = 260;
const MARGIN_Y = 220;
/** Ships farther out have not come in yet. */
const OUTSIDE = 40;
/** In a tall field, which has no pixel to spare: margins as shares of it, and how far the tilt flattens its height. */
const TALL_MARGIN = 0.32;
const TALL_FLATTENS = 0.82;
const TALL_NEAREST = 2.2;
/** Names and buttons take the rest. */
const TALL_ROOM = 0.8;

const FRAMING = ['x', 'y', 'зум', 'пси', 'тета'] as const;
const target: Framing = { x: 0, y: 0, зум: 1, пси: 0, тета: TILT };

export function newDirector(api: BattleViewApi): Director {
  const { FW, FH } = api;
  const пси = turnOf(api, FW, FH);
  return {
    вкл: true,
    x: FW / 2,
    y: FH / 2,
    зум: 1,
    пси,
    тета: TILT,
    speed: { x: 0, y: 0, зум: 0, пси: 0, тета: 0 },
    событие: null,
    nextEvent: 0,
    прошлое: 0,
  };
}

export function noteEvent(director: Director, x: number, y: number, now: number): void {
  if (now < director.nextEvent) return;
  director.событие = { x, y, до: now + EVENT_LASTS };
  director.nextEvent = now + EVENT_EVERY;
}

/** After a change of the window it first shows the whole field, whatever blows up. */
export function showWhole(director: Director, now: number): void {
  director.событие = null;
  director.nextEvent = now + EVENT_EVERY;
}

/** One step; `W` and `H` are the field's present size in pixels of the opening. */
export function _б3Режиссёр(director: Director, api: BattleViewApi, W: number, H: number, now: number): void {
  const step = Math.min(0.1, (now - director.прошлое) / 1000) || 0.016;
  director.прошлое = now;
  const isTall = H > TALL * W;
  target.пси = turnOf(api, W, H) + (isTall ? TALL_SWAY : SWAY) * Math.sin((0.05 * now) / 1000);
  let pull: number = PULL;
  const event = director.событие;
  const landing = api.landing();
  if (landing) {
    target.тета = isTall ? TALL_TILT : TILT;
    target.зум = (WORLD_SHARE * Math.min(W, H)) / landing.r;
    lookDownAt(landing);
    pull = EVENT.pull;
  } else if (event && now < event.до) {
    target.x = event.x;
    target.y = event.y;
    target.зум = EVENT.зум;
    target.тета = EVENT.тета;
    target.пси += EVENT.turn;
    pull = EVENT.pull;
  } else {
    director.событие = null;
    target.тета = isTall ? TALL_TILT : TILT;
    frameFleets(api, W, H);
    riseAbove((1 - api.freeShare()) * H);
  }
  for (const value of FRAMING) drawTo(director, value, pull, step);
}

/** A spring that never overshoots: the camera gathers speed and comes to rest without a jerk. */
function drawTo(director: Director, value: keyof Framing, pull: number, step: number): void {
  const { speed } = director;
  const off = director[value] - target[value];
  const drift = (speed[value] + pull * off) * step;
  const left = Math.exp(-pull * step);
  director[value] = target[value] + (off + drift) * left;
  speed[value] = (speed[value] - pull * drift) * left;
}

/** The point of the field behind which the place lies. */
function lookDownAt({ x, h, y }: LandingPlace): void {
  const aside = -h * Math.tan(target.тета);
  target.x = x + aside * Math.sin(target.пси);
  target.y = y + aside * Math.cos(target.пси);
}

/** Keeps the fleets in the middle of what the lower pixels, which are covered, leave of the field. */
function riseAbove(covered: number): void {
  const down = covered / 2 / (target.зум * Math.cos(target.тета));
  target.x += down * Math.sin(target.пси);
  target.y += down * Math.cos(target.пси);
}

/** A taped battle is as wide as a tall field and no higher: unless it is turned, its ships are tiny. */
function turnOf({ report }: BattleViewApi, W: number, H: number): number {
  return H > TALL * W && report.тики?.кадры.length ? UPRIGHT : 0;
}

function frameFleets(api: BattleViewApi, W: number, H: number): void {
  const { FW, FH, юниты, drawnShare } = api;
  let x0 = Infinity;
  let x1 = -Infinity;
  let y0 = Infinity;
  let y1 = -Infinity;
  for (const { cx, cy, size } of юниты()) {
    if (cx <= -OUTSIDE || cx >= FW + OUTSIDE) continue;
    const half = (size * drawnShare) / 2;
    x0 = Math.min(x0, cx - half);
    x1 = Math.max(x1, cx + half);
    y0 = Math.min(y0, cy - half);
    y1 = Math.max(y1, cy + half);
  }
  if (x0 > x1) {
    target.x = FW / 2;
    target.y = FH / 2;
    target.зум = 1;
    return;
  }
  target.x = (x0 + x1) / 2;
  target.y = (y0 + y1) / 2;
  target.зум = zoomFor(api, x1 - x0, y1 - y0, W, H);
}

function zoomFor(api: BattleViewApi, width: number, height: number, W: number, H: number): number {
  const room = H * api.freeShare();
  if (H <= TALL * W) {
    const share = api.drawnShare;
    const zoom = Math.min(
      W / (width + MARGIN_X * share),
      room / (height + MARGIN_Y * share * api.freeShare()),
    );
    return Math.max(FURTHEST * api.freeShare(), Math.min(NEAREST, zoom));
  }
  const [across, along] = turnOf(api, W, H) ? [height, width] : [width, height];
  const zoom = Math.min(
    W / (across + TALL_MARGIN * W),
    (TALL_ROOM * room) / (along * TALL_FLATTENS + TALL_MARGIN * room),
  );
  return Math.max(FURTHEST * api.freeShare(), Math.min(TALL_NEAREST, zoom));
}
