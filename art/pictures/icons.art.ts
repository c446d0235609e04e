/*
 * Builds the icons as SVG text and renders each to a PNG. The shapes are strings put together
 * once, when the module loads, from a few shared style attributes; `drawIcon` later wraps one
 * string in a frame that defines the gradients those attributes point to. Style and frame
 * therefore belong together: a shape drawn without the frame would have no paint for its lines.
 * The table is the single source for the output, since its keys become the file names.
 */
import sharp from 'sharp';
import type { Asset } from '../asset';

/**
 * The small signs of the navigation and the game menu: light lines on nothing, a faint filling, and
 * one warm accent each, so that they read as one set at 24 pixels. Drawn on a field of 64 units.
 */
const ICON_SIZE = 128;
/**
 * `#line` is defined in `drawIcon`, and the two names must agree. A stroke of 4 units is 8 pixels
 * in the file and 4 * 24 / 64 = 1.5 pixels when shown at 24.
 */
const LINE =
  'fill="none" stroke="url(#line)" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"';
/**
 * Carries an outline as well as the filling, so a shape with FILL needs no second path for its
 * edge.
 */
const FILL = 'fill="url(#fill)" stroke="url(#line)" stroke-width="4" stroke-linejoin="round"';
const ACCENT = 'fill="#ffc94d"';
const ACCENT_LINE =
  'fill="none" stroke="#ffc94d" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"';

/**
 * Later shapes cover earlier ones, so the order inside an entry matters: in `nav_map` the discs
 * come after the lanes and hide their ends. The style constants must stand above this table
 * because it reads them while loading; `gear` may stand below, being a hoisted function.
 */
const ICONS: Record<string, string> = {
  // Stars joined by lanes.
  nav_map: `
    <path d="M12 44 L27 22 L45 31 L53 13 M27 22 L35 51 L45 31 M35 51 L12 44" ${LINE}/>
    <g fill="url(#line)"><circle cx="12" cy="44" r="6"/><circle cx="45" cy="31" r="5.5"/>
    <circle cx="35" cy="51" r="5.5"/><circle cx="53" cy="13" r="6"/></g>
    <circle cx="27" cy="22" r="7" ${ACCENT}/>`,
  // A ringed world.
  nav_colonies: `
    <circle cx="32" cy="32" r="16" ${FILL}/>
    <path d="M17.5 39 C7 45 3 50 5.5 53 C9.5 57.5 27 49.5 41 37 C55 24.5 62 13 58.5 9.5 C56 7 49 10 42 15" ${LINE}/>
    <circle cx="27" cy="26" r="4" ${ACCENT}/>`,
  // A ship climbing, seen from above, with its escort.
  nav_fleet: `
    <path d="M32 6 C38 15 40 24 40 33 L53 47 L53 52 L39 48 L37 53 L27 53 L25 48 L11 52 L11 47 L24 33 C24 24 26 15 32 6 Z" ${FILL}/>
    <path d="M32 20 L32 33" ${LINE}/>
    <path d="M29 58.5 L35 58.5" ${ACCENT_LINE}/>`,
  // A hull in the dock.
  nav_yard: `
    <path d="M8 56 L8 12 L56 12 L56 56 M8 56 L18 56 M46 56 L56 56 M20 12 L20 20 M44 12 L44 20" ${LINE}/>
    <path d="M32 24 C37 30 39 37 39 43 L44 50 L20 50 L25 43 C25 37 27 30 32 24 Z" ${FILL}/>
    <circle cx="32" cy="40" r="3.6" ${ACCENT}/>`,
  // Orbits about a core.
  nav_science: `
    <ellipse cx="32" cy="32" rx="26" ry="10" ${LINE}/>
    <ellipse cx="32" cy="32" rx="26" ry="10" transform="rotate(60 32 32)" ${LINE}/>
    <ellipse cx="32" cy="32" rx="26" ry="10" transform="rotate(120 32 32)" ${LINE}/>
    <circle cx="32" cy="32" r="5.5" ${ACCENT}/>`,
  // Two voices.
  nav_diplo: `
    <path d="M8 12 H40 A5 5 0 0 1 45 17 V32 A5 5 0 0 1 40 37 H24 L14 46 V37 H11 A5 5 0 0 1 6 32 V17 A5 5 0 0 1 11 12 Z" ${FILL}/>
    <path d="M52 25 H53 A5 5 0 0 1 58 30 V44 A5 5 0 0 1 53 49 H51 V57 L42 49 H31" ${ACCENT_LINE}/>
    <path d="M16 24.5 H35" ${LINE}/>`,
  m_map: `
    <path d="M7 16 L23 9 L41 16 L57 9 V48 L41 55 L23 48 L7 55 Z" ${FILL}/>
    <path d="M23 9 V48 M41 16 V55" ${LINE}/>
    <circle cx="32" cy="30" r="4.5" ${ACCENT}/>`,
  m_score: `
    <path d="M19 9 H45 V25 C45 34 40 39 32 39 C24 39 19 34 19 25 Z" ${FILL}/>
    <path d="M19 14 H8 C8 24 12 29 20 30 M45 14 H56 C56 24 52 29 44 30 M32 39 V48 M20 55 H44 M25 55 C25 50 28 48 32 48 C36 48 39 50 39 55" ${LINE}/>
    <path d="M32 15 L34.6 20.6 L40.5 21.3 L36.1 25.4 L37.3 31.3 L32 28.3 L26.7 31.3 L27.9 25.4 L23.5 21.3 L29.4 20.6 Z" ${ACCENT}/>`,
  m_tax: `
    <path d="M8 44 V51 C8 55 15 58 24 58 C33 58 40 55 40 51 V44 M8 34 V44 C8 48 15 51 24 51 C33 51 40 48 40 44 V34" ${LINE}/>
    <ellipse cx="24" cy="34" rx="16" ry="7" ${FILL}/>
    <circle cx="43" cy="19" r="13" ${ACCENT_LINE}/>
    <path d="M47 15.5 A5.2 5.2 0 1 0 47 22.5 M43 10.8 V27.2" ${ACCENT_LINE}/>`,
  m_log: `
    <path d="M14 7 H42 L52 17 V57 H14 Z" ${FILL}/>
    <path d="M42 7 V17 H52 M23 37 H43 M23 47 H37" ${LINE}/>
    <path d="M23 27 H43" ${ACCENT_LINE}/>`,
  m_settings: `
    <path d="${gear(32, 32, 8, 25, 18.5)}" ${FILL}/>
    <circle cx="32" cy="32" r="7" ${ACCENT_LINE}/>`,
  m_save: `
    <path d="M9 9 H45 L55 19 V55 H9 Z" ${FILL}/>
    <path d="M20 9 V22 H40 V9" ${LINE}/>
    <path d="M32 31 V46 M25 40 L32 47 L39 40" ${ACCENT_LINE}/>`,
  m_help: `
    <circle cx="32" cy="32" r="25" ${FILL}/>
    <path d="M24 25 C24 19.5 27.5 17 32 17 C36.5 17 40 20 40 24.5 C40 31 32 30.5 32 37.5" ${LINE}/>
    <circle cx="32" cy="46" r="3.2" ${ACCENT}/>`,
  m_exit: `
    <path d="M38 20 V9 H10 V55 H38 V44" ${FILL}/>
    <path d="M24 32 H56 M46 22 L56 32 L46 42" ${ACCENT_LINE}/>`,
};

/** The outline of a cog wheel with softly bevelled teeth. */
function gear(x: number, y: number, teeth: number, outer: number, inner: number): string {
  const points: string[] = [];
  for (let tooth = 0; tooth < teeth; tooth++) {
    // Offsets are parts of one tooth's pitch: the flank rises from -0.3 to -0.17, the tip runs to
    // 0.17 and the foot is reached at 0.3. The gap to the next tooth is the straight line from 0.3
    // to 0.7.
    for (const [part, radius] of [
      [-0.3, inner],
      [-0.17, outer],
      [0.17, outer],
      [0.3, inner],
    ] as const) {
      // Angles start at the top and run clockwise, so tooth 0 points up. With the call in
      // `m_settings`, its second point has the angle -0.17 / 8 * 2π = -0.134 and lands at 28.67
      // 7.22.
      const angle = ((tooth + part) / teeth) * 2 * Math.PI;
      points.push(
        `${(x + radius * Math.sin(angle)).toFixed(2)} ${(y - radius * Math.cos(angle)).toFixed(2)}`,
      );
    }
  }
  return `M${points.join(' L')} Z`;
}

function drawIcon(shapes: string): Promise<Uint8Array> {
  // The viewBox doubles 64 units to 128 pixels. Both gradients use the units of the field, not of
  // the shape, so light falls alike across an icon. It also lets a straight upright line, such as
  // the one in `nav_fleet`, take the gradient: a box without width could not carry one.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${ICON_SIZE}" height="${ICON_SIZE}" viewBox="0 0 64 64">
    <defs>
      <linearGradient id="line" gradientUnits="userSpaceOnUse" x1="12" y1="4" x2="48" y2="60">
        <stop offset="0" stop-color="#f4faff"/><stop offset="1" stop-color="#8cc4f4"/>
      </linearGradient>
      <linearGradient id="fill" gradientUnits="userSpaceOnUse" x1="12" y1="4" x2="48" y2="60">
        <stop offset="0" stop-color="#9fd4ff" stop-opacity="0.42"/><stop offset="1" stop-color="#4f8fd8" stop-opacity="0.16"/>
      </linearGradient>
    </defs>${shapes}</svg>`;
  // The palette holds at most 256 colours, transparency included, which suits these few soft tones
  // but loses detail in richer drawings.
  return sharp(Buffer.from(svg)).png({ compressionLevel: 9, effort: 8, palette: true }).toBuffer();
}

export const assets: readonly Asset[] = Object.entries(ICONS).map(([name, shapes]) => ({
  out: `icons/${name}.png`,
  make: () => drawIcon(shapes),
}));
