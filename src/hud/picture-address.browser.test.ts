import sharp from 'sharp';
import { expect, it } from 'vitest';
import { openSavedParty } from '../../test/saved-party';

/** The browser gives a glaring colour for every pixel that a page asks back. */
function hideDrawings(): void {
  const fill = (levels: ArrayBufferView) => {
    const bytes = new Uint8Array(levels.buffer, levels.byteOffset, levels.byteLength);
    for (let i = 0; i < bytes.length; i++) bytes[i] = i % 4 === 1 ? 0 : 255;
  };
  const { getImageData } = CanvasRenderingContext2D.prototype;
  CanvasRenderingContext2D.prototype.getImageData = function (...place: Parameters<typeof getImageData>) {
    const image = getImageData.apply(this, place);
    fill(image.data);
    return image;
  };
  WebGLRenderingContext.prototype.readPixels = (...[, , , , , , pixels]: unknown[]) =>
    fill(pixels as ArrayBufferView);
  const { toDataURL } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.toDataURL = function () {
    const glare = document.createElement('canvas');
    glare.width = this.width;
    glare.height = this.height;
    const pen = glare.getContext('2d')!;
    pen.fillStyle = '#f0f';
    pen.fillRect(0, 0, glare.width, glare.height);
    return toDataURL.call(glare);
  };
}

it('shows ships and worlds where the browser hides from pages what they have drawn', async () => {
  const { page, settle, close, failures } = await openSavedParty({ paints: true, inPage: [hideDrawings] });
  await settle();
  for (const [panel, place] of [
    ['colonies', '#panel .world-box'],
    ['yard', '#panel [data-inspect]'],
  ]) {
    await page.click(`.nav-btn[data-panel="${panel}"]`);
    const look = async () => coloursIn(await page.locator(place).first().screenshot());
    await expect.poll(look).toMatchObject({ glaring: 0, isPicture: true });
  }
  expect(failures).toEqual([]);
  await close();
});

async function coloursIn(png: Buffer): Promise<{ glaring: number; isPicture: boolean }> {
  const pixels = await sharp(png).removeAlpha().raw().toBuffer();
  const colours = new Set<number>();
  let glaring = 0;
  for (let i = 0; i < pixels.length; i += 3) {
    const [red, green, blue] = pixels.subarray(i, i + 3);
    if (Math.min(red, blue) > green + 100) glaring++;
    colours.add(pixels.readUIntBE(i, 3));
  }
  return { glaring, isPicture: colours.size > 300 };
}
