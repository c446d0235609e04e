/**
 * Effect nodes: page elements in the world layer that are never seen themselves. The 3D view draws a double of each
 * for as long as it likes; a node's own animation keeps the battle's time and holds with it in a pause.
 */
import { settings } from '../rules/state';
import { afterRealTime, type Battle, isRichlyDrawn } from './battle';
import { between } from './chance';

/** How long a node of each kind stays, in milliseconds. */
const STAYS = {
  'battle-explosion': 500,
  'battle-flash': 260,
  'battle-hit-flash': 300,
  'battle-rico': 350,
  'battle-muzzle': 180,
  'battle-debris': 1500,
  'battle-trail': 700,
  'battle-smoke': 1300,
  'warp-streak': 460,
  'warp-flash': 500,
  'landing-flash': 900,
  'landing-ring': 1200,
  'colony-light': 1200,
  'prize-ring': 1400,
} as const;

type EffectKind = keyof typeof STAYS;

/** Nodes that have played out wait here for their next use. */
const spare = new Map<EffectKind, HTMLElement[]>();

const EXPLOSION_RADIUS = 17;
const FLASH_RADIUS = 150;

/** Answers the node's style, for what a kind needs besides its place. */
export function addEffect(
  { page }: Battle,
  kind: EffectKind,
  x: number,
  y: number,
  also = '',
): CSSStyleDeclaration {
  const node = spare.get(kind)?.pop() ?? newNode(kind);
  node.className = `effect ${kind} ${also}`;
  const { style } = node;
  style.left = `${x.toFixed(1)}px`;
  style.top = `${y.toFixed(1)}px`;
  page.мир.append(node);
  return style;
}

function newNode(kind: EffectKind): HTMLElement {
  const node = document.createElement('div');
  node.style.animationDuration = `${STAYS[kind]}ms`;
  node.addEventListener('animationend', () => {
    node.remove();
    const others = spare.get(kind);
    if (others) others.push(node);
    else spare.set(kind, [node]);
  });
  return node;
}

export function forgetSpareEffects(): void {
  spare.clear();
}

export function взрыв(battle: Battle, x: number, y: number, isFinal = false): void {
  addEffect(battle, 'battle-explosion', x - EXPLOSION_RADIUS, y - EXPLOSION_RADIUS, isFinal ? 'final' : '');
}

export function вспышка(battle: Battle, x: number, y: number, сила = 1): void {
  if (!isRichlyDrawn() || settings.reduceMotion) return;
  const radius = FLASH_RADIUS * сила;
  addEffect(battle, 'battle-flash', x - radius, y - radius).width = `${2 * radius}px`;
}

export function smokePuff(battle: Battle, x: number, y: number): void {
  addEffect(battle, 'battle-smoke', x + between(-5, 5), y + between(-5, 5));
}

export function debris(battle: Battle, x: number, y: number, n: number): void {
  for (let i = 0; i < n; i++) {
    const way = between(0, 2 * Math.PI);
    const far = between(30, 90);
    const style = addEffect(battle, 'battle-debris', x, y);
    style.setProperty('--dx', `${(Math.cos(way) * far).toFixed(1)}px`);
    style.setProperty('--dy', `${(Math.sin(way) * far).toFixed(1)}px`);
  }
}

/** Real time, for the last deaths come when the battle's clock has stopped. */
export function shakeField(battle: Battle, ms: number): void {
  const { classList } = battle.page.field;
  classList.add('shake');
  afterRealTime(battle, ms, () => classList.remove('shake'));
}
