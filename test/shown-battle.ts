/** Opens a recorded battle on the page of a running party, whose place its own party takes. */
import type { Page } from 'playwright-core';
import type { keepBattleOn, showBattleReport } from '../src/battle/battle-screen';
import type { отчётСоСвоейСтороны } from '../src/battle/own-side';
import { G, type setG } from '../src/rules';
import { BATTLES } from './recorded-battles';

/** What the page's code files share. */
declare const ЗВ: {
  readonly setG: typeof setG;
  readonly keepBattleOn: typeof keepBattleOn;
  readonly showBattleReport: typeof showBattleReport;
  readonly отчётСоСвоейСтороны: typeof отчётСоСвоейСтороны;
};

export async function showBattle(page: Page, name: string, isCorner = false): Promise<void> {
  const report = BATTLES[name]();
  await page.evaluate(
    ([party, shown, corner]) => {
      ЗВ.keepBattleOn('menu');
      ЗВ.setG(party);
      ЗВ.showBattleReport(ЗВ.отчётСоСвоейСтороны(shown), undefined, { вУглу: corner });
    },
    [G, report, isCorner] as const,
  );
}
