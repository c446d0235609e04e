/**
 * The names under the stars. Where two would lie on each other, the less important one looks for a free side, and is
 * left out where the stars stand so close that it finds none.
 */
import { raceById } from '../rules/content';
import {
  G,
  getPlayer,
  type Point,
  type Star,
  type StarId,
  settings,
  starSpriteRadius,
  моёМесто,
} from '../rules/state';
import { keptAt } from './gpu/kept-records';
import { _к3 } from './gpu/map-gpu-state';
import { pixelsAt, projectInto, type ScreenPoint } from './gpu/scene-camera';
import { ballRadius, type VisibleStar } from './gpu/visible-stars';

type Pen = CanvasRenderingContext2D;

interface Face {
  readonly font: string;
  readonly height: number;
  /** Of the names written in it, since measuring a text is slow. */
  readonly widths: Map<string, number>;
}

interface NameLook extends Face {
  readonly color: string;
  /** Who chooses a place first. */
  readonly rank: number;
}

/** Kept from frame to frame. */
interface Name {
  star: Star;
  look: NameLook;
  /** The star on the screen and the radius of its glow there. */
  x: number;
  y: number;
  glow: number;
  /** How far down the screen its surroundings reach. */
  below: number;
  width: number;
  /** Where the middle of the text's baseline comes to lie. */
  textX: number;
  textY: number;
}

/** On the screen. */
interface Place {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
}

const FAMILY = '"Exo 2", "Segoe UI", sans-serif';
const EMBLEM_FONT = `700 13px Emblems, ${FAMILY}`;
const face = (font: string, height: number): Face => ({
  font: `${font} ${FAMILY}`,
  height,
  widths: new Map(),
});
const NORMAL = face('500 12px', 12);
const BOLD = face('700 13.5px', 13);
const SMALL = face('500 11px', 11);

const QUIET = 'rgba(231,237,251,0.85)';
const SELECTED: NameLook = { ...NORMAL, color: '#fff', rank: 0 };
const SELECTED_COLONY: NameLook = { ...BOLD, color: '#fff', rank: 0 };
const COLONY: NameLook = { ...BOLD, color: QUIET, rank: 1 };
const EXPLORED: NameLook = { ...NORMAL, color: QUIET, rank: 2 };
const UNEXPLORED: NameLook = { ...SMALL, color: 'rgba(150,164,204,0.8)', rank: 3 };

/** The circle of parked fleets with half a ship, in units of the galaxy. */
const FLEET_ORBIT = { perRadius: 3.2, more: 26 };
const RING = 0.95;
const GAP = 14;

/** Letters over a bright star or lane stay readable on it. */
const SHADOW = 'rgba(3,6,14,0.6)';

/** In order of preference. */
const SIDES = ['under', 'over', 'right', 'left'] as const;
type Side = (typeof SIDES)[number];

/** A name goes back under its star only when there is clearly room, or it would jump to and fro. */
const SLACK = 6;
const BESIDE = 6;
/** The ball's share of the glow. */
const BALL = 0.5;
const EMBLEM_ROOM = 8;
const OUT_OF_SIGHT = -1e6;

const nearSide: ScreenPoint = { x: 0, y: 0, w: 0 };
const names: Name[] = [];
let nameCount = 0;
const taken: Place[] = [];
let takenCount = 0;
/** Where the places of names begin, after those of the stars. */
let firstName = 0;
const sides = new Map<StarId, Side>();

export function writeStarNames(pen: Pen, stars: readonly VisibleStar[]): void {
  const seat = моёМесто();
  nameCount = takenCount = 0;
  for (const visible of stars) {
    const { star, э } = visible;
    const glow = RING * starSpriteRadius(star.visual) * pixelsAt(э);
    take(э.x - glow * BALL, э.y - glow * BALL, э.x + glow * BALL, э.y + glow * BALL);
    const look = lookOf(star, star.explored[seat]);
    if (!look) continue;
    const name = keptAt(names, nameCount++);
    name.star = star;
    name.look = look;
    name.x = э.x;
    name.y = э.y;
    name.glow = glow;
    name.below = glow;
    if (look.rank < EXPLORED.rank && star.colony) clearOrbit(name, visible);
    name.width = widthOf(pen, star.name, look);
  }
  names.length = nameCount;
  firstName = takenCount;
  pen.lineJoin = 'round';
  pen.textAlign = 'center';
  pen.textBaseline = 'alphabetic';
  for (let rank = 0; rank <= UNEXPLORED.rank; rank++) {
    for (const name of names) {
      if (name.look.rank !== rank) continue;
      if (choosePlace(name)) writeName(pen, name);
    }
  }
}

/** Ships circle nearly every colony: its name stands clear of their way. */
function clearOrbit(name: Name, { star, э, h }: VisibleStar): void {
  const reach = FLEET_ORBIT.perRadius * ballRadius(star) + FLEET_ORBIT.more;
  const { рыскание } = _к3;
  const x = star.x + Math.sin(рыскание) * reach;
  if (!projectInto(nearSide, x, h, star.y + Math.cos(рыскание) * reach)) return;
  name.below = Math.max(name.below, nearSide.y - э.y);
}

/** Whether anything so far around a point of the screen would lie on a name. */
export function touchesName({ x, y }: Readonly<Point>, reach: number): boolean {
  for (const { textX, textY, width, look } of names) {
    if (Math.abs(x - textX) > width / 2 + reach) continue;
    if (y + reach > textY - look.height && y - reach < textY) return true;
  }
  return false;
}

function lookOf(star: Star, explored: boolean): NameLook | null {
  if (!explored) return UNEXPLORED;
  if (settings.showStarNames === false) return null;
  if (star.id === G.selectedStarId) return star.colony ? SELECTED_COLONY : SELECTED;
  return star.colony ? COLONY : EXPLORED;
}

function writeName(pen: Pen, { star, look, width, textX, textY }: Name): void {
  const owner = star.explored[моёМесто()] && star.colony ? getPlayer(star.ownerId) : null;
  pen.save();
  pen.translate(textX, textY);
  pen.font = look.font;
  write(pen, star.name, owner ? 7 : 0, look.color);
  if (owner) {
    pen.textAlign = 'right';
    pen.font = EMBLEM_FONT;
    write(pen, raceById(owner.race ?? '').emblem, 3 - width / 2, owner.color);
    pen.fillRect(-width / 2, 2, width, 2);
  }
  pen.restore();
}

function write(pen: Pen, text: string, x: number, color: string): void {
  pen.strokeStyle = SHADOW;
  pen.lineWidth = 2.5;
  pen.strokeText(text, x, 0);
  pen.fillStyle = color;
  pen.fillText(text, x, 0);
}

function choosePlace(name: Name): boolean {
  const side = freeSide(name);
  if (!side) {
    name.textX = OUT_OF_SIGHT;
    return false;
  }
  sides.set(name.star.id, side);
  putName(name, side);
  const half = name.width / 2 + EMBLEM_ROOM;
  take(name.textX - half, name.textY - name.look.height, name.textX + half, name.textY + 4);
  return true;
}

function take(x1: number, y1: number, x2: number, y2: number): void {
  const place = keptAt(taken, takenCount++);
  place.x1 = x1;
  place.y1 = y1;
  place.x2 = x2;
  place.y2 = y2;
}

function freeSide(name: Name): Side | undefined {
  const last = sides.get(name.star.id) ?? 'under';
  if (last !== 'under' && fits(name, 'under', SLACK)) return 'under';
  if (fits(name, last, 0)) return last;
  // Better over a star than over another name.
  return firstFree(name, 0) ?? firstFree(name, firstName);
}

function firstFree(name: Name, from: number): Side | undefined {
  for (const side of SIDES) if (fits(name, side, 0, from)) return side;
  return undefined;
}

/** Puts the name on that side and tells whether the place is free. */
function fits(name: Name, side: Side, slack: number, from = 0): boolean {
  putName(name, side);
  const half = name.width / 2 + EMBLEM_ROOM + slack;
  const top = name.textY - name.look.height - slack;
  const bottom = name.textY + 4 + slack;
  for (let i = from; i < takenCount; i++) {
    const place = taken[i];
    if (name.textX - half >= place.x2 || name.textX + half <= place.x1) continue;
    if (top < place.y2 && bottom > place.y1) return false;
  }
  return true;
}

function putName(name: Name, side: Side): void {
  const { x, y, glow, below, width, look } = name;
  const aside = side === 'right' ? 1 : side === 'left' ? -1 : 0;
  name.textX = x + aside * (glow + BESIDE + width / 2);
  if (aside) name.textY = y + look.height / 3;
  else name.textY = side === 'under' ? y + below + GAP : y - glow - GAP + look.height;
}

function widthOf(pen: Pen, text: string, { font, widths }: NameLook): number {
  let width = widths.get(text);
  if (width === undefined) {
    pen.font = font;
    width = pen.measureText(text).width;
    widths.set(text, width);
  }
  return width;
}
