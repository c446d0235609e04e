/*
 * Runs the built game from its local files in a browser and follows its plain audio players, so
 * dist/game must be built first. A wrapper around play notes each file that gets past its
 * beginning, and the test waits on that set before it switches the music off.
 */
import { pathToFileURL } from 'node:url';
import { expect, it } from 'vitest';
import { openBrowser, openMenu } from '../../../test/browser';
import { lightDevice } from '../../../test/light-device';

/** The files whose players have got past their beginning. */
declare const heard: Set<string>;

function listen(): void {
  const files = new Set<string>();
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function () {
    // A call to play proves nothing yet: only a position above zero shows that the file really
    // runs.
    this.ontimeupdate = () => this.currentTime > 0 && files.add(this.src.split('/').at(-1)!);
    return play.call(this);
  };
  Object.assign(globalThis, { heard: files });
}

it('plays music and effects in a game that is opened from local files', async () => {
  const browser = await openBrowser();
  try {
    const device = await lightDevice(browser);
    await device.addInitScript(listen);
    const page = await device.newPage();
    await openMenu(page, { address: pathToFileURL('dist/game/index.html').href, close() {} });
    await page.waitForFunction(() => heard.has('theme.mp3') && heard.has('click.mp3'));
    await page.click('#btn-music-toggle');
    expect(await page.$eval('#bg-music', (player: HTMLAudioElement) => player.paused)).toBe(true);
  } finally {
    await browser.close();
  }
});
