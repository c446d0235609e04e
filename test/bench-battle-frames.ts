/** What a frame of the battle screen takes, with as many ships in full fire as it shows. */
import { type MeasuredFrames, measureInParty } from './bench-page';
import { measureGarbage } from './garbage';
import { giveTimeToHand, holdTime, passTime, timeFrames } from './held-time';
import { battleWaits } from './recorded-battles';
import { showBattle } from './shown-battle';

const BATTLE = 'sixty ships at a colony';
/** Models come and the fleets meet before. */
const FROM = 4000;
const LASTS = 6000;
/** Battles until the browser has compiled their code for good. */
const WARM_BATTLES = 4;

export function measureBattleFrames(): Promise<MeasuredFrames> {
  return measureInParty(
    Object.entries(battleWaits(BATTLE)),
    async (page) => {
      // On a slow machine a year may have passed already, and its end shows the battle.
      if (!(await page.$('#battle-screen'))) await page.keyboard.press('Space');
      await page.waitForSelector('#battle-screen');
      await holdTime(page);
      await passTime(page, FROM);
      const times = await timeFrames(page, LASTS);
      for (let i = 0; i < WARM_BATTLES; i++) {
        await showBattle(page, BATTLE);
        await timeFrames(page, FROM + LASTS);
      }
      await showBattle(page, BATTLE);
      await timeFrames(page, FROM);
      return { times, garbage: await measureGarbage(page, () => timeFrames(page, LASTS)) };
    },
    giveTimeToHand,
  );
}
