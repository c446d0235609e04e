/** The window in which a design, a hull or an orbital base is turned in the hand. */

import { byId, onClick, setText, show } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { html, type Markup, markupText, msg, NO_MARKUP, t, tИмя } from '../lang';
import {
  COLONIZER_HULL,
  type HandPace,
  type ModelHandle,
  type ModelPose,
  paintPose,
  turnByHand,
  модельКорпуса,
  модельСтанции,
} from '../render3d';
import { type Blueprint, blueprintStats } from '../rules/fleet';
import {
  armorOf,
  engineOf,
  G,
  getPlayer,
  getStar,
  hullOf,
  humanPlayer,
  type StarId,
  weaponOf,
} from '../rules/state';
import { подогнатьПриближение } from './zoom-fit';

const ОСМОТР_НАКЛОН = 0.42;
/** Until the model has come and its zoom is fitted. */
const ОСМОТР_ПРИБЛ_НАЧАЛО = 1.05;
const FIRST_TURN = 0.6;
const SPIN_PER_FRAME = 0.006;
const HAND_PACE: HandPace = { turn: 0.011, tilt: 0.008 };
const LEAST_SIDE = 160;
const SHARPEST = 2;

interface Inspected {
  readonly model: ModelHandle | null;
  readonly title: string;
  readonly parts: string;
  readonly figures?: Markup;
}

export const shipPose: ModelPose = { turn: 0, tilt: 0, zoom: 1, isSpinning: true };
let осмотрМодель: ModelHandle | null = null;
let осмотрПодогнан = false;
let осмотрКадрId = 0;

export function wireShipWindow(): void {
  onClick('sv-close', закрытьОсмотр);
  onClick('sv-spin', () => {
    shipPose.isSpinning = !shipPose.isSpinning;
  });
  const canvas = byId<HTMLCanvasElement>('sv-canvas');
  if (canvas) turnByHand(canvas, shipPose, HAND_PACE);
}

export function открытьОсмотр(design: Blueprint): void {
  const { attack, hp, speed, armorRating, cost } = blueprintStats(design);
  const figures = [
    msg('chip.attack', { n: attack }),
    msg('chip.hp', { n: hp }),
    msg('chip.speed', { n: speed }),
    `🛡 ${Math.round(armorRating || 0)}`,
    `💰 ${cost}`,
  ];
  open({
    model: ownModel(design.hullId, design.colonizer),
    title: tИмя(design.name),
    parts: [
      hullOf(design.hullId)?.name,
      `${design.engineCount}× ${engineOf(design.engineId)?.name}`,
      `${design.armorCount}× ${armorOf(design.armorId)?.name}`,
      `${design.weaponCount}× ${weaponOf(design.weaponId)?.name}`,
    ].join(' · '),
    figures: html`${figures.map((figure) => html`<span class="chip">${figure}</span>`)}`,
  });
}

/** Named as the player's own designs name the hull. */
export function открытьОсмотрКорпуса(hullId: number, isColonizer = false): void {
  const key = isColonizer ? COLONIZER_HULL : hullId;
  const hull = hullOf(key);
  const design = humanPlayer().blueprints.find(({ colonizer, hullId: its }) =>
    isColonizer ? colonizer : !colonizer && its === key,
  );
  open({
    model: ownModel(key, isColonizer),
    title: tИмя(design?.name) || hull?.name || '',
    parts: hull ? msg('sv.hullInfo', { место: hull.size, теория: hull.treq }) : '',
  });
}

export function открытьОсмотрСтанции(starId: StarId): void {
  const star = G && getStar(starId);
  if (!star) return;
  const owner = getPlayer(star.ownerId);
  open({
    model: модельСтанции(owner?.race),
    title: t('sv.station'),
    parts: [msg('sv.stationAt', { звезда: star.name }), owner && tИмя(owner.name)]
      .filter(Boolean)
      .join(' · '),
  });
}

export function закрытьОсмотр(): void {
  if (!осмотрМодель) return;
  осмотрМодель = null;
  cancelAnimationFrame(осмотрКадрId);
  show(byId('ship-viewer'), false);
  // As large as a phone's screen is wide, and drawn anew at the next opening.
  byId<HTMLCanvasElement>('sv-canvas')!.width = 0;
  neighbours.releaseOverlayHistory?.();
}

function ownModel(hullId: number, isColonizer: boolean): ModelHandle | null {
  return модельКорпуса(humanPlayer()?.race, isColonizer ? COLONIZER_HULL : hullId);
}

function open({ model, title, parts, figures = NO_MARKUP }: Inspected): void {
  if (!model) return;
  осмотрМодель = model;
  осмотрПодогнан = false;
  Object.assign(shipPose, {
    turn: FIRST_TURN,
    tilt: ОСМОТР_НАКЛОН,
    zoom: ОСМОТР_ПРИБЛ_НАЧАЛО,
    isSpinning: true,
  });
  setText(byId('sv-name'), title);
  setText(byId('sv-parts'), parts);
  byId('sv-stats')!.innerHTML = markupText(figures);
  show(byId('ship-viewer'), true);
  neighbours.syncOverlayHistory?.();
  cancelAnimationFrame(осмотрКадрId);
  рисоватьОсмотр();
}

function рисоватьОсмотр(): void {
  const canvas = byId<HTMLCanvasElement>('sv-canvas');
  if (!осмотрМодель || !canvas) return;
  осмотрКадрId = requestAnimationFrame(рисоватьОсмотр);
  sizeCanvas(canvas);
  if (!осмотрПодогнан) {
    const zoom = подогнатьПриближение(осмотрМодель, shipPose.tilt, canvas.width);
    осмотрПодогнан = zoom !== null;
    shipPose.zoom = zoom ?? shipPose.zoom;
  }
  if (shipPose.isSpinning) shipPose.turn += SPIN_PER_FRAME;
  byId('sv-spin')?.classList.toggle('on', shipPose.isSpinning);
  if (!paintPose(canvas, осмотрМодель, shipPose)) writeLoading(canvas);
}

/** A model is drawn at the canvas's own pixels, so that its edges stay sharp. */
function sizeCanvas(canvas: HTMLCanvasElement): void {
  const { clientWidth, clientHeight } = canvas.parentElement!;
  const side = Math.max(LEAST_SIDE, Math.min(clientWidth, clientHeight));
  const pixels = Math.round(side * Math.min(SHARPEST, devicePixelRatio || 1));
  canvas.style.width = canvas.style.height = `${side}px`;
  if (canvas.width !== pixels) canvas.width = canvas.height = pixels;
}

function writeLoading(canvas: HTMLCanvasElement): void {
  const pen = canvas.getContext('2d')!;
  const { width } = canvas;
  pen.fillStyle = getComputedStyle(canvas).color;
  pen.font = `${Math.round(width / 22)}px "Exo 2", sans-serif`;
  pen.textAlign = 'center';
  pen.fillText(t('sv.loading'), width / 2, width / 2);
}
