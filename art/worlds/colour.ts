/** Colours as three numbers 0..1, and the scales of colour that surfaces are painted with. */
export type Rgb = [number, number, number];

export function rgb(hex: string): Rgb {
  const whole = Number.parseInt(hex.slice(1), 16);
  return [(whole >> 16) / 255, ((whole >> 8) & 255) / 255, (whole & 255) / 255];
}

export const clamp01 = (value: number): number => (value < 0 ? 0 : Math.min(value, 1));

export const mix = (from: number, to: number, share: number): number => from + (to - from) * share;

/** 0 up to `from`, 1 past `to`, smooth between; works downwards too. */
export function smooth(from: number, to: number, value: number): number {
  const share = clamp01((value - from) / (to - from));
  return share * share * (3 - 2 * share);
}

/** Writes the colour of a place on the scale into `into`. */
export type ColourScale = (at: number, into: Rgb) => void;

const SCALE_STEPS = 1024;

/** A scale over 0..1 through the given stops, looked up from a table because it is asked per pixel. */
export function colourScale(...stops: readonly (readonly [at: number, hex: string])[]): ColourScale {
  const table = new Float32Array((SCALE_STEPS + 1) * 3);
  const colours = stops.map(([at, hex]) => ({ at, colour: rgb(hex) }));
  for (let step = 0; step <= SCALE_STEPS; step++) {
    const at = step / SCALE_STEPS;
    const after = colours.findIndex((stop) => stop.at >= at);
    const to = colours[after < 0 ? colours.length - 1 : after];
    const from = colours[after < 0 ? colours.length - 1 : Math.max(0, after - 1)];
    const share =
      to.at > from.at
        ? smooth(from.at, to.at, at) * 0.4 + clamp01((at - from.at) / (to.at - from.at)) * 0.6
        : 0;
    for (let channel = 0; channel < 3; channel++) {
      table[step * 3 + channel] = mix(from.colour[channel], to.colour[channel], share);
    }
  }
  return (at, into) => {
    const step = (clamp01(at) * SCALE_STEPS + 0.5) | 0;
    into[0] = table[step * 3];
    into[1] = table[step * 3 + 1];
    into[2] = table[step * 3 + 2];
  };
}

/** Blends `over` onto `base` in place. */
export function blend(base: Rgb, over: Readonly<Rgb>, share: number): void {
  if (share <= 0) return;
  base[0] += (over[0] - base[0]) * share;
  base[1] += (over[1] - base[1]) * share;
  base[2] += (over[2] - base[2]) * share;
}

/** Adds light of a colour in place. */
export function glow(base: Rgb, light: Readonly<Rgb>, strength: number): void {
  base[0] += light[0] * strength;
  base[1] += light[1] * strength;
  base[2] += light[2] * strength;
}

export function dim(base: Rgb, factor: number): void {
  base[0] *= factor;
  base[1] *= factor;
  base[2] *= factor;
}

/** Light or shade on a slope: shade darkens, light brightens without burning the colour out. */
export function slope(base: Rgb, light: number, strength: number): void {
  const gain = 1 + light * strength * (light > 0 ? 0.7 : 1);
  for (let channel = 0; channel < 3; channel++) {
    const lit = base[channel] * gain;
    base[channel] = lit > 0.72 && light > 0 ? Math.max(base[channel], 0.72 + (lit - 0.72) * 0.45) : lit;
  }
}
