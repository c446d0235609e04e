/** The one configuration of the client: defaults, graphics presets, reading and writing. */
import { host } from '../host';

export const SETTINGS_KEY = 'zvd_settings_v1';

export type KeyAction =
  | 'endTurn'
  | 'pause'
  | 'map'
  | 'colonies'
  | 'fleet'
  | 'yard'
  | 'science'
  | 'menu'
  | 'zoomIn'
  | 'zoomOut'
  | 'fullscreen';

export type PresetName = 'economy' | 'balanced' | 'max';

/** What a graphics preset sets. Percentages are whole numbers. */
export interface GraphicsSettings {
  /** Frames a second; 0 means no limit. */
  fpsLimit: number;
  particles: number;
  glow: boolean;
  dust: boolean;
  bgAnim: boolean;
  renderScale: number;
  spinQuality: 'low' | 'mid' | 'high';
  parallax: boolean;
  decor: 'auto' | 'off' | 'low' | 'mid' | 'high';
}

export interface Settings extends GraphicsSettings {
  lastCorpName: string;
  lastSpec: string;
  lastOpponents: number;
  lastSize: string;
  reduceMotion: boolean;
  musicOn: boolean;
  vibration: boolean;
  notifications: boolean;
  sfxOn: boolean;
  device: 'auto' | 'phone' | 'tablet' | 'pc';
  respectCutout: boolean;
  preset: PresetName | 'custom';
  brightness: number;
  contrast: number;
  saturation: number;
  colorFilter: 'none' | 'cold' | 'cinema' | 'dark';
  /** Absent until the first start has chosen one. */
  lang: 'ru' | 'en' | 'uk' | null;
  uiScale: number;
  textScale: number;
  showHints: boolean;
  showFps: boolean;
  volMaster: number;
  volMusic: number;
  volSfx: number;
  smoothing: 'auto' | 'high' | 'low' | 'off';
  sharpen: number;
  bloom: number;
  vignette: number;
  grain: number;
  autoPause: boolean;
  confirmRisky: boolean;
  /** 0 switches the extra autosave off; the party is saved every year anyway. */
  autoSaveYears: number;
  speedDefault: number;
  showOrbits: boolean;
  showStarNames: boolean;
  showFleetLines: boolean;
  showRangeRing: boolean;
  keys: Partial<Record<KeyAction, string>>;

  lastRace?: string;
  lastColor?: string;
  lastVictory?: string;
  lastDifficulty?: string;
  gameSpeed?: number;
  /** How battles are shown: on the full screen, in the corner, or only their result. */
  боиПоказ?: 'экран' | 'уголок' | 'итог';
  skipBattles?: boolean;
  shadows?: boolean;
  /** Hints already shown. */
  hints?: Record<string, boolean>;
  /** Forces the tick battle on or off whatever the party's own rule says. */
  бойТиками?: boolean;
  планетыУВсех?: boolean;
}

export const GFX_PRESETS: Readonly<Record<PresetName, Readonly<GraphicsSettings>>> = {
  // The full scale also here: stretching a smaller canvas costs more than it saves without a graphics card.
  economy: {
    fpsLimit: 30,
    particles: 0,
    glow: false,
    dust: false,
    bgAnim: false,
    renderScale: 100,
    spinQuality: 'low',
    parallax: false,
    decor: 'off',
  },
  balanced: {
    fpsLimit: 60,
    particles: 60,
    glow: true,
    dust: true,
    bgAnim: true,
    renderScale: 100,
    spinQuality: 'high',
    parallax: true,
    decor: 'auto',
  },
  max: {
    fpsLimit: 0,
    particles: 100,
    glow: true,
    dust: true,
    bgAnim: true,
    renderScale: 125,
    spinQuality: 'high',
    parallax: true,
    decor: 'high',
  },
};

/** Texts that a setting may hold, where not any text will do. */
const CHOICES: Readonly<Partial<Record<keyof Settings, readonly unknown[]>>> = {
  lastSize: ['tiny', 'small', 'medium', 'large', 'huge'],
  device: ['auto', 'phone', 'tablet', 'pc'],
  preset: ['economy', 'balanced', 'max', 'custom'],
  spinQuality: ['low', 'mid', 'high'],
  decor: ['auto', 'off', 'low', 'mid', 'high'],
  colorFilter: ['none', 'cold', 'cinema', 'dark'],
  lang: [null, 'ru', 'en', 'uk'],
  smoothing: ['auto', 'high', 'low', 'off'],
  боиПоказ: ['экран', 'уголок', 'итог'],
};

/** Between these a number keeps the game usable, also where the settings screen offers fewer. */
const LIMITS: Readonly<Partial<Record<keyof Settings, readonly [least: number, most: number]>>> = {
  lastOpponents: [1, 7],
  fpsLimit: [0, 1000],
  particles: [0, 100],
  renderScale: [25, 200],
  brightness: [60, 140],
  contrast: [60, 140],
  saturation: [0, 160],
  uiScale: [80, 140],
  textScale: [80, 140],
  volMaster: [0, 100],
  volMusic: [0, 100],
  volSfx: [0, 100],
  sharpen: [0, 40],
  bloom: [0, 100],
  vignette: [0, 60],
  grain: [0, 30],
  autoSaveYears: [0, 1000],
  speedDefault: [1, 3],
  gameSpeed: [1, 3],
};

/** The kinds of values that the defaults leave out. */
const MORE_KINDS: Readonly<Partial<Record<keyof Settings, string>>> = {
  lastRace: 'string',
  lastColor: 'string',
  lastVictory: 'string',
  lastDifficulty: 'string',
  skipBattles: 'boolean',
  shadows: 'boolean',
  hints: 'object',
  бойТиками: 'boolean',
  планетыУВсех: 'boolean',
};

/** The text of a record when it was last read or written: what differs from it has been changed here since. */
const lastTexts = new WeakMap<Settings, string>();

/** The settings of this run. On a server, which has none, every one of them is missing. */
export let settings: Settings = {} as Settings;

/** Makes a record the settings in force. */
export function setSettings(record: Settings | null): void {
  settings = record ?? ({} as Settings);
}

export function defaultSettings(): Settings {
  return {
    lastCorpName: '',
    lastSpec: 'UNIV',
    lastOpponents: 3,
    lastSize: 'medium',
    reduceMotion: false,
    musicOn: true,
    vibration: false,
    notifications: true,
    sfxOn: true,
    device: 'auto',
    respectCutout: false,
    preset: 'balanced',
    fpsLimit: 60,
    particles: 100,
    glow: true,
    dust: true,
    bgAnim: true,
    renderScale: 100,
    spinQuality: 'high',
    decor: 'auto',
    brightness: 100,
    contrast: 100,
    saturation: 100,
    colorFilter: 'none',
    lang: null,
    uiScale: 100,
    textScale: 100,
    showHints: true,
    showFps: false,
    volMaster: 80,
    volMusic: 55,
    volSfx: 70,
    smoothing: 'auto',
    sharpen: 0,
    bloom: 35,
    vignette: 20,
    grain: 0,
    autoPause: true,
    confirmRisky: true,
    autoSaveYears: 25,
    speedDefault: 1,
    showOrbits: true,
    showStarNames: true,
    showFleetLines: true,
    showRangeRing: false,
    parallax: true,
    keys: {
      endTurn: 'Space',
      pause: 'KeyP',
      map: 'KeyM',
      colonies: 'KeyC',
      fleet: 'KeyF',
      yard: 'KeyY',
      science: 'KeyR',
      menu: 'Escape',
      zoomIn: 'Equal',
      zoomOut: 'Minus',
      fullscreen: 'KeyF11',
    },
  };
}

/** The stored record over the defaults. One value that makes no sense is left out, or it could lock the game for good. */
export function loadSettings(): Settings {
  const defaults = defaultSettings();
  const stored = Object.entries(storedSettings() ?? {});
  const sound = stored.filter(([key, value]) => isSoundSetting(key, value, defaults));
  const record = { ...defaults, ...Object.fromEntries(sound) };
  lastTexts.set(record, JSON.stringify(record));
  return record;
}

/**
 * Writes the settings that have changed here: another window may have changed others meanwhile. When the store
 * refuses, the record in memory stays in force for the run.
 */
export function saveSettings(record: Settings): void {
  try {
    const [stored, before] = [storedSettings(), lastTexts.get(record)];
    const written = stored && before ? withChanges(stored, JSON.parse(before), { ...record }) : record;
    host.store?.setItem(SETTINGS_KEY, JSON.stringify(written));
    lastTexts.set(record, JSON.stringify(record));
  } catch {}
}

/** Overlays a preset on the settings in force; an unknown name changes nothing. */
export function applyPreset(name: string): void {
  if (Object.hasOwn(GFX_PRESETS, name)) {
    Object.assign(settings, GFX_PRESETS[name as PresetName], { preset: name });
  }
}

/** A record as JSON makes it, and not a list. */
export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

function storedSettings(): Record<string, unknown> | null {
  try {
    const stored: unknown = JSON.parse(host.store?.getItem(SETTINGS_KEY) ?? 'null');
    return isPlainRecord(stored) ? stored : null;
  } catch {
    return null;
  }
}

/** The stored record with all that differs between the other two. Each key and each hint is a setting of its own. */
function withChanges(
  stored: Record<string, unknown>,
  before: Record<string, unknown>,
  now: Record<string, unknown>,
): Record<string, unknown> {
  const result = { ...stored };
  for (const [name, value] of Object.entries(now)) {
    const [was, other] = [before[name], stored[name]];
    if (isPlainRecord(value) && isPlainRecord(other)) {
      result[name] = withChanges(other, isPlainRecord(was) ? was : {}, value);
    } else if (JSON.stringify(value) !== JSON.stringify(was)) result[name] = value;
  }
  return result;
}

function isSoundSetting(key: string, value: unknown, defaults: Settings): boolean {
  const name = key as keyof Settings;
  const choices = Object.hasOwn(CHOICES, key) && CHOICES[name];
  if (choices) return choices.includes(value);
  const limits = Object.hasOwn(LIMITS, key) && LIMITS[name];
  if (limits) return typeof value === 'number' && value >= limits[0] && value <= limits[1];
  const kind = Object.hasOwn(defaults, key) ? typeof defaults[name] : MORE_KINDS[name];
  if (kind === 'object') return isPlainRecord(value);
  // A later version's setting waits for it.
  return kind === undefined || typeof value === kind;
}
