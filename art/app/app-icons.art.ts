/*
 * Draws the app's icon as an SVG text and turns it into PNG files of several sizes. Each entry of
 * `assets` calls `draw`, which has `sign` write the SVG for its scale and corner and hands that to
 * sharp. The drawing is laid out on a square of 512 units, whatever the size of the result.
 */
import sharp from 'sharp';
import type { Asset } from '../asset';

/** The sign under which the game stands on a phone's home screen: a sun and its world on a tilted orbit. */
const EDGE = 512;

export const assets: readonly Asset[] = [
  { out: 'icons/app-192.png', make: () => draw(192) },
  { out: 'icons/app-512.png', make: () => draw(512) },
  // The system cuts this one to its own shape, so it reaches to the edges and keeps its middle smaller.
  { out: 'icons/app-maskable.png', make: () => draw(512, { scale: 0.74, corner: 0 }) },
];

function draw(size: number, { scale = 1, corner = 112 } = {}): Promise<Uint8Array> {
  // The density makes sharp rasterise the vectors at the final size instead of shrinking a larger
  // picture: 192 pixels need 72 * 192 / 512 = 27 dots per inch, 512 need the usual 72.
  const picture = sharp(Buffer.from(sign(scale, corner)), { density: (72 * size) / EDGE });
  return picture.resize(size, size).png({ palette: false, compressionLevel: 9 }).toBuffer();
}

function sign(scale: number, corner: number): string {
  // Half an ellipse, shared by both paths. Sweep 1 runs clockwise on the screen, so the path from
  // left to right is the upper, far half and the one from right to left the lower, near half. The
  // sun is painted between them, so the orbit passes behind it and then in front.
  const orbit = 'A196 70 0 0 1';
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${EDGE}" height="${EDGE}" viewBox="0 0 512 512">
<defs>
<radialGradient id="sky" cx=".5" cy=".46" r=".75"><stop offset="0" stop-color="#22397c"/><stop offset=".55" stop-color="#101a3c"/><stop offset="1" stop-color="#050816"/></radialGradient>
<radialGradient id="glow"><stop offset="0" stop-color="#8fe6ff" stop-opacity=".9"/><stop offset=".4" stop-color="#3f9dff" stop-opacity=".4"/><stop offset="1" stop-color="#3f6dff" stop-opacity="0"/></radialGradient>
<radialGradient id="sun" cx=".42" cy=".4"><stop offset="0" stop-color="#fff"/><stop offset=".5" stop-color="#c9f3ff"/><stop offset="1" stop-color="#45b6ff"/></radialGradient>
<linearGradient id="ring"><stop offset="0" stop-color="#ffcf6b"/><stop offset=".5" stop-color="#fff1cf"/><stop offset="1" stop-color="#4fd0ff"/></linearGradient>
<linearGradient id="far"><stop offset="0" stop-color="#ffcf6b"/><stop offset=".3" stop-color="#6a6f96"/><stop offset=".7" stop-color="#3f679c"/><stop offset="1" stop-color="#4fd0ff"/></linearGradient>
<radialGradient id="world" cx=".34" cy=".32" r=".8"><stop offset="0" stop-color="#fff3d2"/><stop offset=".45" stop-color="#ffb648"/><stop offset="1" stop-color="#7a2d12"/></radialGradient>
</defs>
<rect width="512" height="512" rx="${corner}" fill="url(#sky)"/>
<g fill="#dcecff"><circle cx="92" cy="110" r="5"/><circle cx="402" cy="84" r="4"/><circle cx="438" cy="390" r="5"/><circle cx="120" cy="420" r="4"/><circle cx="262" cy="56" r="3"/></g>
<g transform="translate(256 256) scale(${scale}) rotate(-26)">
<circle r="190" fill="url(#glow)"/>
<path d="M-196 0${orbit} 196 0" fill="none" stroke="url(#far)" stroke-width="17"/>
<circle r="86" fill="url(#sun)"/>
<path d="M196 0${orbit} -196 0" fill="none" stroke="url(#ring)" stroke-width="17"/>
<circle cx="118" cy="56" r="42" fill="url(#world)"/>
</g>
</svg>`;
}
