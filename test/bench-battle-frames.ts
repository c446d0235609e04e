/** How long a frame of the battle screen takes its script, with as many ships in full fire as it shows. */
import { measureInParty } from './bench-page';
import { giveTimeToHand, holdTime, passTime, timeFrames } from './held-time';
import { battleWaits } from './recorded-battles';

const BATTLE = 'sixty ships at a colony';
/** Models come and the fleets meet before. */
const FROM = 4000;
const LASTS = 6000;

export function timeBattleFrames(): Promise<number[]> {
  return measureInParty(
    Object.entries(battleWaits(BATTLE)),
    async (page) => {
      // On a slow machine a year may have passed already, and its end shows the battle.
      if (!(await page.$('#battle-screen'))) await page.keyboard.press('Space');
      await page.waitForSelector('#battle-screen');
      await holdTime(page);
      await passTime(page, FROM);
      return timeFrames(page, LASTS);
    },
    giveTimeToHand,
  );
}
