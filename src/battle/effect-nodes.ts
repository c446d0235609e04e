/**
 * Effect nodes: page elements in the world layer that are never seen themselves. The 3D view draws a double of each
 * for as long as it likes; a node's own animation keeps the battle's time and holds with it in a pause.
 *
 * Each has a record beside it with the numbers of its style, which the view reads instead: a style answers with a new
 * text at every question. Whatever places or colours a node writes both.
 */
import { settings } from '../rules/state';
import { afterRealTime, type Battle, isRichlyDrawn } from './battle';
import { between } from './chance';
import type { Effect, EffectClass } from './view-api';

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
  'prize-ring': 1400,
} as const satisfies Partial<Record<EffectClass, number>>;

type PassingEffect = keyof typeof STAYS;

const effects = new WeakMap<Node, Effect>();

/** Nodes that have played out wait here for their next use. */
const spare = new Map<EffectClass, Effect[]>();

const EXPLOSION_RADIUS = 17;
const FLASH_RADIUS = 150;

/** Nothing for nodes that the 3D view has no double for. */
export function effectOf(node: Node): Effect | undefined {
  return effects.get(node);
}

export function newEffect(node: HTMLElement, kind: EffectClass): Effect {
  const effect: Effect = {
    node,
    kind,
    x: 0,
    y: 0,
    r: 0,
    h: null,
    also: '',
    colour: '',
    dx: 0,
    dy: 0,
    shot: null,
  };
  effects.set(node, effect);
  return effect;
}

/** A disc about a point, or the bare point. */
export function addEffect(
  battle: Battle,
  kind: PassingEffect,
  x: number,
  y: number,
  r = 0,
  also: Effect['also'] = '',
): Effect {
  const effect = spare.get(kind)?.pop() ?? newPassingEffect(kind);
  effect.x = x;
  effect.y = y;
  effect.r = r;
  effect.h = null;
  if (effect.also !== also) {
    effect.also = also;
    effect.node.className = `effect ${kind} ${also}`;
  }
  placeEffect(effect);
  battle.page.мир.append(effect.node);
  return effect;
}

export function placeEffect({ node: { style }, x, y, r }: Effect): void {
  style.left = inWhole(x - r, 'px');
  style.top = inWhole(y - r, 'px');
  if (r) style.width = inWhole(2 * r, 'px');
}

export function colourEffect(effect: Effect, colour: string): void {
  if (effect.colour === colour) return;
  effect.colour = colour;
  effect.node.style.setProperty('--огонь', colour);
}

const texts = { px: new Map<number, string>(), ms: new Map<number, string>() };

/** As styles write it, without fractions: so few texts can be kept. */
export function inWhole(value: number, unit: keyof typeof texts): string {
  const whole = Math.round(value);
  const text = texts[unit].get(whole) ?? `${whole}${unit}`;
  texts[unit].set(whole, text);
  return text;
}

function newPassingEffect(kind: PassingEffect): Effect {
  const node = document.createElement('div');
  node.className = `effect ${kind}`;
  node.style.animationDuration = `${STAYS[kind]}ms`;
  const effect = newEffect(node, kind);
  node.addEventListener('animationend', () => {
    node.remove();
    keepSpare(spare, kind, effect);
  });
  return effect;
}

export function keepSpare<Kind, One>(spares: Map<Kind, One[]>, kind: Kind, one: One): void {
  const others = spares.get(kind);
  if (others) others.push(one);
  else spares.set(kind, [one]);
}

export function forgetSpareEffects(): void {
  spare.clear();
}

export function взрыв(battle: Battle, x: number, y: number, isFinal = false): void {
  addEffect(battle, 'battle-explosion', x, y, EXPLOSION_RADIUS, isFinal ? 'final' : '');
}

export function вспышка(battle: Battle, x: number, y: number, сила = 1): void {
  if (!isRichlyDrawn() || settings.reduceMotion) return;
  addEffect(battle, 'battle-flash', x, y, FLASH_RADIUS * сила);
}

export function smokePuff(battle: Battle, x: number, y: number): void {
  addEffect(battle, 'battle-smoke', x + between(-5, 5), y + between(-5, 5));
}

export function debris(battle: Battle, x: number, y: number, n: number): void {
  for (let i = 0; i < n; i++) {
    const way = between(0, 2 * Math.PI);
    const far = between(30, 90);
    const effect = addEffect(battle, 'battle-debris', x, y);
    effect.dx = Math.cos(way) * far;
    effect.dy = Math.sin(way) * far;
    effect.node.style.setProperty('--dx', inWhole(effect.dx, 'px'));
    effect.node.style.setProperty('--dy', inWhole(effect.dy, 'px'));
  }
}

/** Real time, for the last deaths come when the battle's clock has stopped. */
export function shakeField(battle: Battle, ms: number): void {
  const { classList } = battle.page.field;
  classList.add('shake');
  afterRealTime(battle, ms, () => classList.remove('shake'));
}
