/** Puts the settings into effect on the page, and saves them. */

import {
  type DeviceClass,
  РАЗМЕРЫ_УСТРОЙСТВ,
  определитьУстройство,
  устройствоСейчас,
} from '../../client/device';
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { syncShellMetrics } from '../../client/shell-metrics';
import { G, type Settings, saveSettings, settings } from '../../rules/state';
import { sizeStageDust } from '../screens/stage-dust';

/** Each a short sequence of filter operations of the style sheet's own language. */
export const ЦВЕТОФИЛЬТРЫ: Readonly<Record<Settings['colorFilter'], readonly string[]>> = {
  none: [],
  cold: ['hue-rotate(-12deg)', 'saturate(1.1)'],
  cinema: ['sepia(0.18)', 'contrast(1.08)', 'saturate(0.92)'],
  dark: ['brightness(0.86)', 'contrast(1.12)', 'saturate(0.9)'],
};

/**
 * The vignette setting at which its layer is fully opaque: 30 gives an opacity of 0.5.
 */
const FULL_VIGNETTE = 60;

/**
 * Applies the whole record whichever setting changed, so callers just write their field first.
 * Device classes and scales go before the background, where the dust is measured against the
 * stage's current size. Each call also saves, even those made while a slider is moving.
 */
export function applySettings(): void {
  applyDeviceClass();
  applyScales();
  applySceneFilter();
  applyFilmEffects();
  applyBackground();
  neighbours.applyMusicVolume?.();
  // Without a galaxy there is no map to size or draw.
  if (G?.galaxy) {
    neighbours.sizeMapCanvas?.();
    neighbours.renderMap?.();
  }
  saveSettings(settings);
}

/** A choice of device also brings the sizes that suit it. */
export function применитьУстройство(вид: DeviceClass | 'auto'): void {
  // For 'auto' the sizes come from the device found now, while the setting itself stays 'auto'.
  const sizes = РАЗМЕРЫ_УСТРОЙСТВ[вид === 'auto' ? определитьУстройство() : вид];
  // Later sources win, so the device and the preset stand whatever the sizes contain.
  Object.assign(settings, sizes, { device: вид, preset: 'custom' });
  applySettings();
}

/** The operations over the game scene, in their order; empty when everything is neutral. */
export function sceneFilter(record: Partial<Settings>): string {
  // The defaults stand in for fields that are left out, so a partial record works too.
  const { brightness = 100, contrast = 100, saturation = 100, sharpen = 0, colorFilter = 'none' } = record;
  const operations: string[] = [];
  // Per cent become factors, 120 giving 1.2. A neutral 100 adds no operation at all.
  if (brightness !== 100) operations.push(`brightness(${brightness / 100})`);
  if (contrast !== 100) operations.push(`contrast(${contrast / 100})`);
  if (saturation !== 100) operations.push(`saturate(${saturation / 100})`);
  // A stored name may be unknown. The check for an own key also keeps out inherited names such as
  // toString, whose value can't be spread and would throw.
  operations.push(...(Object.hasOwn(ЦВЕТОФИЛЬТРЫ, colorFilter) ? ЦВЕТОФИЛЬТРЫ[colorFilter] : []));
  // Sharpness is imitated by more contrast and colour: 52 gives contrast(1.2) and saturate(1.13).
  if (sharpen > 0) operations.push(`contrast(${1 + sharpen / 260})`, `saturate(${1 + sharpen / 400})`);
  return operations.join(' ');
}

function applyDeviceClass(): void {
  const device = устройствоСейчас();
  setBodyClasses({
    'dev-phone': device === 'phone',
    'dev-tablet': device === 'tablet',
    'dev-pc': device === 'pc',
    'dev-touch': device !== 'pc',
    'no-safe-top': !settings.respectCutout,
  });
  // Comes after the classes, so that the metrics are taken with the new device's styles in place.
  syncShellMetrics();
}

function applyScales(): void {
  const root = document.documentElement.style;
  root.setProperty('--ui-scale', String((settings.uiScale ?? 100) / 100));
  root.setProperty('--text-scale', String((settings.textScale ?? 100) / 100));
}

function applySceneFilter(): void {
  const stage = byId('stage');
  if (stage) stage.style.filter = sceneFilter(settings);
}

function applyFilmEffects(): void {
  const effects = byId('stage-fx');
  if (!effects) return;
  const { vignette = 0, grain = 0 } = settings;
  setOpacity(effects, '.fx-vignette', vignette / FULL_VIGNETTE);
  setOpacity(effects, '.fx-grain', grain / 100);
  // One effect above zero is enough to switch the container on.
  effects.classList.toggle('on', vignette > 0 || grain > 0);
}

function applyBackground(): void {
  const dust = byId('stage-dust');
  if (dust) dust.style.display = settings.dust ? '' : 'none';
  // Makes the motes anew, which is how a changed particle setting takes effect.
  sizeStageDust();
  // Parallax counts as on unless it is exactly false, so a record without the field keeps it;
  // drawStageDust applies the same test.
  setBodyClasses({
    'no-bg-anim': !settings.bgAnim,
    'no-parallax': settings.parallax === false,
    'no-glow': !settings.glow,
    'show-fps': settings.showFps,
    'no-hints': !settings.showHints,
  });
  neighbours.двигатьФон?.();
}

function setBodyClasses(classes: Readonly<Record<string, boolean>>): void {
  // The second argument sets the class rather than flipping it, so applying the same settings
  // twice changes nothing. It must be a real boolean: with undefined, toggle would flip.
  for (const [name, on] of Object.entries(classes)) document.body.classList.toggle(name, on);
}

function setOpacity(root: HTMLElement, selector: string, opacity: number): void {
  const layer = root.querySelector<HTMLElement>(selector);
  if (!layer) return;
  layer.style.opacity = String(opacity);
  // What can't be seen would still keep its animation going.
  layer.hidden = !opacity;
}
