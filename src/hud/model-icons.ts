/**
 * Small pictures of ships, bases and satellites: each is a snapshot of the very model that flies on the map,
 * made once and kept. While a model is loading, a shimmering place stands in and fills itself in later.
 */

import { html, type Markup, NO_MARKUP } from '../lang';
import {
  COLONIZER_HULL,
  isEngineDrawing,
  type ModelHandle,
  контекст2D,
  модельГрузовика,
  модельКорабля,
  модельОбороны,
  модельСтанции,
  уголНосаВОсмотре,
} from '../render3d';
import { HULLS } from '../rules/content';
import { G, humanPlayer } from '../rules/state';
import { realPlayers } from '../rules/threats';
import { addressOfPicture, NOTHING_YET } from './picture-address';

/** Radians, and a factor on the size at which a model fits its square. */
interface View {
  readonly turn: number;
  readonly tilt: number;
  readonly zoom: number;
}

/** The nose to the right, as on the map, and the deck in view; any larger and hulls are cut off. */
const ICON_VIEW: View = { turn: Math.PI, tilt: 1.25, zoom: 1.5 };
/** Units are turned towards each other in battle, by the nose angle of this view. */
const BATTLE_VIEW: View = { turn: Math.PI, tilt: 1.25, zoom: 1.5 };
const BASE_VIEW: View = { turn: 0.9, tilt: 0.5, zoom: 1.5 };

/** Half of a hull lies in shadow, and beside flat icons that looks dull. */
const BRIGHTER = 'brightness(1.32) saturate(1.15) contrast(1.05)';

const DEFAULT_HULL = 2;
const SIZE = 24;
const SWEEP_MS = 250;
/** The rest waits for the next sweep, so that no frame stalls. */
const SWEEP_BUDGET_MS = 12;
const DEFENCE = 'оборона';
const CARGO = 'конвой';

const значкиМоделей = new Map<string, string>();
let _поправкаНоса: number | undefined;
/** Each makes one picture, and answers nothing while its model is loading. */
let warmUps: (() => string | null)[] = [];

type RaceId = string | null | undefined;

export function wireModelIcons(): void {
  setInterval(дорисоватьЗначки, SWEEP_MS);
}

/** Without `raceId` in the player's own race; `null` is the fleet common to all. */
export function shipIcon(
  hullId?: number | null,
  colonizer = false,
  size = SIZE,
  raceId: RaceId = ownRace(),
  дляБоя = false,
  пират = false,
  рой = false,
): Markup {
  const hull = hullId ?? DEFAULT_HULL;
  // A panel must not wait for a dozen pictures to be made: the next sweep makes them.
  const picture = значкиМоделей.get(shipKey(hull, colonizer, raceId, дляБоя, пират, рой));
  if (picture) return pictureMarkup(picture, size);
  const flags = [colonizer, дляБоя, пират, рой].map(Number);
  return placeholder([hull, raceId ?? '', ...flags].join('|'), size);
}

function значокМодели(
  hullId: number | null | undefined,
  colonizer: boolean,
  raceId: RaceId,
  дляБоя = false,
  пират = false,
  рой = false,
): string | null {
  const hull = hullId ?? DEFAULT_HULL;
  const key = shipKey(hull, colonizer, raceId, дляБоя, пират, рой);
  const model = () => модельКорабля(raceId, colonizer ? COLONIZER_HULL : hull, пират, рой);
  return snapshot(key, model, дляБоя ? BATTLE_VIEW : ICON_VIEW, BRIGHTER);
}

function shipKey(
  hull: number,
  colonizer: boolean,
  raceId: RaceId,
  battle: boolean,
  pirate: boolean,
  swarm: boolean,
): string {
  const fleet = swarm ? 'рой|' : pirate ? 'пир|' : '';
  return `${battle ? 'бой|' : ''}${fleet}${raceId || '-'}|${colonizer ? 'col' : `h${hull}`}`;
}

/** The orbital base. Nothing at all until its model is there: its callers ask again. */
export function значокСтанции(raceId: RaceId, size = SIZE): Markup {
  const picture = pictureOfBase(raceId);
  return picture ? pictureMarkup(picture, size) : NO_MARKUP;
}

function pictureOfBase(raceId: RaceId): string | null {
  return snapshot(`ст|${raceId || '-'}`, () => модельСтанции(raceId), BASE_VIEW);
}

function кадрГрузовика(raceId: RaceId = ownRace()): string | null {
  return snapshot(`груз|${raceId || '-'}`, () => модельГрузовика(raceId), ICON_VIEW, BRIGHTER);
}

export function значокГрузовика(raceId: RaceId = ownRace(), size = SIZE): Markup {
  const picture = кадрГрузовика(raceId);
  return picture ? pictureMarkup(picture, size) : placeholder(`${CARGO}|${raceId ?? ''}`, size);
}

function значокОбороныИзМодели(): string | null {
  return snapshot(DEFENCE, модельОбороны, BATTLE_VIEW);
}

export function satelliteIcon(size = SIZE): Markup {
  const picture = значокОбороныИзМодели();
  return picture ? pictureMarkup(picture, size) : placeholder(DEFENCE, size);
}

/** Makes the pictures that the first panels will list, one after another, so that none waits for them. */
export function подогретьЗначкиКораблей(): void {
  const raceId = ownRace();
  const hulls = HULLS.map(
    ({ id, colonizer }) =>
      () =>
        значокМодели(id, colonizer, raceId),
  );
  const bases = realPlayers().map(
    ({ race }) =>
      () =>
        pictureOfBase(race),
  );
  warmUps = [...hulls, ...bases];
}

/** Where the nose points in a battle icon: degrees clockwise from the right. */
export function поправкаНоса(): number {
  _поправкаНоса ??= уголНосаВОсмотре(BATTLE_VIEW.turn, BATTLE_VIEW.tilt);
  return _поправкаНоса;
}

/** Fills in the places whose models have come. With none waiting, makes one picture ahead of its need. */
function дорисоватьЗначки(): void {
  const places = document.querySelectorAll<HTMLImageElement>('img.значок-ждёт');
  const next = places.length ? undefined : warmUps.shift();
  if (next && !next()) warmUps.push(next);
  const started = performance.now();
  for (const place of places) {
    if (performance.now() - started > SWEEP_BUDGET_MS) return;
    const picture = pictureFor(place.dataset.значок ?? '');
    if (!picture) continue;
    place.src = picture;
    place.classList.remove('значок-ждёт');
  }
}

function pictureFor(waitKey: string): string | null {
  if (waitKey === DEFENCE) return значокОбороныИзМодели();
  const [first, race, ...flags] = waitKey.split('|');
  if (first === CARGO) return кадрГрузовика(race || undefined);
  const [colonizer, battle, pirate, swarm] = flags.map((flag) => flag === '1');
  return значокМодели(Number(first), colonizer, race || null, battle, pirate, swarm);
}

/** Kept for the whole run, through a loss of the graphics context too. Null while the model can't be drawn. */
function snapshot(
  key: string,
  model: () => ModelHandle | null,
  { turn, tilt, zoom }: View,
  filter = 'none',
): string | null {
  const known = значкиМоделей.get(key);
  if (known) return known;
  try {
    const render = model()?.осмотр(turn, tilt, zoom);
    if (!render) return null;
    const picture = addressOfPicture(filtered(render, filter));
    // Only after the picture has been read: it's then that the browser copies it.
    if (!isEngineDrawing()) return null;
    значкиМоделей.set(key, picture);
    return picture;
  } catch {
    return null;
  }
}

/** The engine draws its next model over the render, so it is copied at once. */
function filtered(render: HTMLCanvasElement, filter: string): HTMLCanvasElement {
  const copy = document.createElement('canvas');
  copy.width = render.width;
  copy.height = render.height;
  const pen = контекст2D(copy);
  pen.filter = filter;
  pen.drawImage(render, 0, 0);
  return copy;
}

function pictureMarkup(source: string, size: number): Markup {
  return html`<img src="${source}" style="width:${size}px;height:${size}px;object-fit:contain" draggable="false" alt="">`;
}

function placeholder(waitKey: string, size: number): Markup {
  return html`<img class="значок-ждёт" src="${NOTHING_YET}" data-значок="${waitKey}" style="width:${size}px;height:${size}px;object-fit:contain" draggable="false" alt="">`;
}

function ownRace(): string | null {
  return (G && humanPlayer()?.race) || null;
}
