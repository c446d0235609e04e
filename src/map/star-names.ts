/** The names under the stars. Where two would lie on each other, the less important one looks for a free side. */
import { raceById } from '../rules/content';
import { G, getPlayer, type Star, type StarId, settings, starSpriteRadius, моёМесто } from '../rules/state';
import { _к3 } from './gpu/map-gpu-state';
import { _к3РадиусНаЭкране, projectInto, type ScreenPoint } from './gpu/scene-camera';
import { ballRadius, type VisibleStar } from './gpu/visible-stars';

type Pen = CanvasRenderingContext2D;

interface NameLook {
  readonly font: string;
  readonly height: number;
  readonly color: string;
  /** Who chooses a place first. */
  readonly rank: number;
}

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
}

interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const FAMILY = '"Exo 2", "Segoe UI", sans-serif';
const EMBLEM_FONT = `700 13px Emblems, ${FAMILY}`;
const SELECTED: NameLook = { font: `500 12px ${FAMILY}`, height: 12, color: '#fff', rank: 0 };
const COLONY: NameLook = {
  font: `700 13.5px ${FAMILY}`,
  height: 13,
  color: 'rgba(231,237,251,0.85)',
  rank: 1,
};
const SELECTED_COLONY: NameLook = { ...COLONY, color: '#fff', rank: 0 };
const EXPLORED: NameLook = { ...SELECTED, color: 'rgba(231,237,251,0.85)', rank: 2 };
const UNEXPLORED: NameLook = {
  font: `500 11px ${FAMILY}`,
  height: 11,
  color: 'rgba(150,164,204,0.8)',
  rank: 3,
};

/** The circle of parked fleets with half a ship, in units of the galaxy. */
const FLEET_ORBIT = { perRadius: 3.2, more: 16 };
const RING = 0.95;
const GAP = 14;

/** Letters over a bright star or lane stay readable on it. */
const SHADOW = 'rgba(3,6,14,0.6)';

const nearSide: ScreenPoint = { x: 0, y: 0, w: 0 };
const names: Name[] = [];
const taken: Box[] = [];
/** By star and font, since measuring a text is slow. */
const widths = new Map<string, number>();
/** The side a name took last: it stays there as long as it can, or it would jump to and fro. */
const sides = new Map<StarId, number>();

/** Where the baseline's middle may lie, in order of preference: under the star, over it, to the right, to the left. */
const SIDES: readonly ((name: Name) => readonly [x: number, y: number])[] = [
  ({ x, y, below }) => [x, y + below + GAP],
  ({ x, y, glow, look }) => [x, y - glow - GAP + look.height],
  ({ x, y, glow, width, look }) => [x + glow + 6 + width / 2, y + look.height / 3],
  ({ x, y, glow, width, look }) => [x - glow - 6 - width / 2, y + look.height / 3],
];

export function writeStarNames(pen: Pen, stars: readonly VisibleStar[]): void {
  const seat = моёМесто();
  names.length = taken.length = 0;
  for (const { star, э, h } of stars) {
    const look = lookOf(star, star.explored[seat]);
    if (!look) continue;
    const glow = _к3РадиусНаЭкране(star.x, star.y, RING * starSpriteRadius(star.visual), э, h);
    const below =
      look.rank < EXPLORED.rank && star.colony ? Math.max(glow, nearSideOfOrbit(star, э, h)) : glow;
    names.push({ star, look, x: э.x, y: э.y, glow, below, width: widthOf(pen, star.name, look.font) });
  }
  names.sort((a, b) => a.look.rank - b.look.rank);
  pen.lineJoin = 'round';
  pen.textAlign = 'center';
  pen.textBaseline = 'alphabetic';
  for (const name of names) writeName(pen, name);
}

/** Ships circle nearly every colony: its name stands clear of their way. */
function nearSideOfOrbit(star: Star, { y }: ScreenPoint, h: number): number {
  const reach = FLEET_ORBIT.perRadius * ballRadius(star) + FLEET_ORBIT.more;
  const { рыскание } = _к3;
  const x = star.x + Math.sin(рыскание) * reach;
  return projectInto(nearSide, x, h, star.y + Math.cos(рыскание) * reach) ? nearSide.y - y : 0;
}

function lookOf(star: Star, explored: boolean): NameLook | null {
  if (!explored) return UNEXPLORED;
  if (settings.showStarNames === false) return null;
  if (star.id === G.selectedStarId) return star.colony ? SELECTED_COLONY : SELECTED;
  return star.colony ? COLONY : EXPLORED;
}

function writeName(pen: Pen, name: Name): void {
  const { star, look, width } = name;
  const [x, y] = freePlace(name);
  pen.font = look.font;
  const owner = look !== UNEXPLORED && star.colony ? getPlayer(star.ownerId) : null;
  write(pen, star.name, owner ? x + 7 : x, y, look.color);
  if (!owner) return;
  pen.textAlign = 'right';
  pen.font = EMBLEM_FONT;
  write(pen, raceById(owner.race ?? '').emblem, x - width / 2 + 3, y, owner.color);
  pen.textAlign = 'center';
  pen.fillRect(x - width / 2, y + 2, width, 2);
}

function write(pen: Pen, text: string, x: number, y: number, color: string): void {
  pen.strokeStyle = SHADOW;
  pen.lineWidth = 2.5;
  pen.strokeText(text, x, y);
  pen.fillStyle = color;
  pen.fillText(text, x, y);
}

function freePlace(name: Name): readonly [x: number, y: number] {
  const last = sides.get(name.star.id) ?? 0;
  const order = [last, 0, 1, 2, 3];
  const side = order.find((candidate) => isFree(boxAt(name, candidate))) ?? 0;
  sides.set(name.star.id, side);
  taken.push(boxAt(name, side));
  return SIDES[side](name);
}

function boxAt(name: Name, side: number): Box {
  const [x, y] = SIDES[side](name);
  const half = name.width / 2;
  return { left: x - half - 8, right: x + half + 8, top: y - name.look.height, bottom: y + 4 };
}

function isFree(box: Box): boolean {
  return !taken.some(
    ({ left, right, top, bottom }) =>
      box.left < right && box.right > left && box.top < bottom && box.bottom > top,
  );
}

function widthOf(pen: Pen, text: string, font: string): number {
  const key = font + text;
  let width = widths.get(key);
  if (width === undefined) {
    pen.font = font;
    width = pen.measureText(text).width;
    widths.set(key, width);
  }
  return width;
}
