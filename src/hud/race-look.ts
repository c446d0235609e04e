/**
 * The interface wears the hue of the race that the player leads. Every style takes its colours from a dozen
 * named values, so a look is these values, mixed from the race's own colour: no race needs a palette.
 */
import { channels } from '../client/colours';
import { RACES } from '../rules/content';

type Palette = Readonly<Record<string, string>>;

interface Mix {
  readonly base: string;
  /** How much of the race's colour goes in: 0 leaves the base. */
  readonly share: number;
  /** Texts are lightened until they stand out this much from the panel. */
  readonly contrast?: number;
}

const PANEL = '--bg-panel2';

const ОБЛИК_ПОЛЯ: Readonly<Record<string, Mix | string>> = {
  '--bg-deep': { base: '#05070d', share: 0.06 },
  '--bg-panel': { base: '#0e1424', share: 0.14 },
  [PANEL]: { base: '#141d33', share: 0.2 },
  '--bg-raised': { base: '#1b2745', share: 0.24 },
  '--line': { base: '#2a3556', share: 0.42 },
  '--line-soft': { base: '#222c49', share: 0.32 },
  '--blue': { base: '#000000', share: 1 },
  '--blue-dim': { base: '#101828', share: 0.55 },
  '--win-bg': 'rgba(19,28,51,.86)',
  '--win-bg2': 'rgba(27,38,68,.80)',
  '--text-dim': { base: '#8f9ab8', share: 0.3, contrast: 6 },
  '--text-faint': { base: '#7986ac', share: 0.28, contrast: 4.6 },
};

const READABLE = 4.5;
const LIGHTENING = 0.08;
const LIGHTENING_STEPS = 24;

const обликКэш = new Map<string, Palette>();
let обликИсходный: Palette | undefined;

/** Without a race, or for one without a colour, the plain look. */
export function применитьОбликРасы(raceId: string | null | undefined): void {
  const root = document.documentElement;
  // Read before any look is on: these are the style sheet's own values.
  обликИсходный ??= plainLook(root);
  const look = { ...обликИсходный, ...обликРасы(raceId) };
  for (const [name, colour] of Object.entries(look)) root.style.setProperty(name, colour);
}

export function обликРасы(raceId: string | null | undefined): Palette | null {
  if (!raceId) return null;
  const known = обликКэш.get(raceId);
  if (known) return known;
  const colour = RACES.find(({ id }) => id === raceId)?.color;
  if (!colour) return null;
  const palette: Record<string, string> = {};
  for (const [name, field] of Object.entries(ОБЛИК_ПОЛЯ)) {
    if (typeof field === 'string') palette[name] = field;
    else {
      const mixed = _подмешать(colour, field.base, field.share);
      palette[name] = field.contrast ? _подПорог(mixed, palette[PANEL], field.contrast) : mixed;
    }
  }
  обликКэш.set(raceId, palette);
  return palette;
}

function _подмешать(colour: string, base: string, share: number): string {
  const target = channels(colour);
  return _вЦвет(channels(base).map((value, i) => value + (target[i] - value) * share));
}

/** Lightens a text until it is readable on the background. */
export function _подПорог(text: string, background: string, threshold = READABLE): string {
  let colour = text;
  for (let step = 0; step < LIGHTENING_STEPS && _контраст(background, colour) < threshold; step++) {
    colour = _вЦвет(channels(colour).map((value) => value + (255 - value) * LIGHTENING));
  }
  return colour;
}

/** The contrast ratio of WCAG 2. */
export function _контраст(a: string, b: string): number {
  const [darker, lighter] = [_яркость(a), _яркость(b)].sort((x, y) => x - y);
  return (lighter + 0.05) / (darker + 0.05);
}

function _яркость(hex: string): number {
  const [r, g, b] = channels(hex).map((value) => {
    const share = value / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

function _вЦвет(rgb: readonly number[]): string {
  return `#${rgb.map((value) => Math.round(value).toString(16).padStart(2, '0')).join('')}`;
}

function plainLook(root: HTMLElement): Palette {
  const style = getComputedStyle(root);
  return Object.fromEntries(
    Object.keys(ОБЛИК_ПОЛЯ).map((name) => [name, style.getPropertyValue(name).trim()]),
  );
}
