/** What kind of device the game runs on, and what that device can do. */
import { type Settings, settings } from '../rules/state';

export type DeviceClass = 'phone' | 'tablet' | 'pc';

/** A window whose smaller side is below this, in layout pixels, is a phone's. */
const PHONE_SIDE = 600;

type DeviceSizes = Pick<Settings, 'uiScale' | 'textScale' | 'renderScale' | 'spinQuality' | 'particles'>;

/** What a choice of device sets. */
export const РАЗМЕРЫ_УСТРОЙСТВ: Readonly<Record<DeviceClass, Readonly<DeviceSizes>>> = {
  phone: { uiScale: 100, textScale: 100, renderScale: 75, spinQuality: 'mid', particles: 70 },
  tablet: { uiScale: 100, textScale: 100, renderScale: 100, spinQuality: 'high', particles: 90 },
  pc: { uiScale: 100, textScale: 100, renderScale: 100, spinQuality: 'high', particles: 100 },
};

/** The main pointer is fine: a mouse or the like. */
export function естьМышь(): boolean {
  try {
    return matchMedia('(pointer: fine)').matches;
  } catch {
    return true;
  }
}

export function естьКасание(): boolean {
  return navigator.maxTouchPoints > 0 || 'ontouchstart' in window;
}

/** Some computers claim vibration, but there is nothing in them to vibrate. */
export function естьВибрация(): boolean {
  return 'vibrate' in navigator && естьКасание() && !естьМышь();
}

/** A real keyboard comes with a fine pointer. */
export function естьКлавиатура(): boolean {
  return естьМышь();
}

export function определитьУстройство(): DeviceClass {
  if (естьМышь()) return 'pc';
  return Math.min(innerWidth, innerHeight) < PHONE_SIDE ? 'phone' : 'tablet';
}

/** The class in force: the player's choice, or what the device says. */
export function устройствоСейчас(): DeviceClass {
  const chosen = settings.device ?? 'auto';
  return chosen === 'auto' ? определитьУстройство() : chosen;
}
