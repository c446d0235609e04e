/** The page elements of the battle screen. */
import { html, type Markup, markupText, t } from '../lang';
import { sideTitle } from './battle';
import { type OwnReport, sideLine } from './own-side';
import { safeColour } from './summary';

export interface ScreenOptions {
  readonly isCorner: boolean;
  readonly isNetwork: boolean;
  /** Battles that wait behind this one. */
  readonly waiting: number;
}

export function makeBattleScreen(report: OwnReport, options: ScreenOptions): HTMLElement {
  const root = document.createElement('div');
  root.id = 'battle-screen';
  root.tabIndex = -1;
  root.className = options.isCorner ? 'в-углу' : '';
  root.innerHTML = markupText(
    html`${screenMarkup(report, options)}${options.isCorner && cornerStrip(report, options)}`,
  );
  return root;
}

function screenMarkup(report: OwnReport, { isNetwork, waiting }: ScreenOptions): Markup {
  return html`
    <button class="battle-button" id="battle-skip" type="button">${t('battle.skip')} ▶▶</button>
    ${isNetwork && waiting > 0 && html`<button class="battle-button" id="battle-skip-all" type="button">${t('battle.skipAll')} ⏭</button>`}
    <button class="battle-button" id="battle-pause" type="button">${t('battle.pause')}</button>
    <header class="battle-header">
      <div class="battle-where">${t(report.scene?.вПустоте ? 'battle.inVoid' : 'battle.at')}</div>
      <div class="battle-star">${report.starName}</div>
      <div class="battle-phase" id="battle-phase">${t('battle.approach')}</div>
      ${isNetwork && html`<div class="battle-clock">${t('battle.timeRuns')}</div>`}
    </header>
    <div class="battle-sides">${sideBlock(report, true)}${sideBlock(report, false)}</div>
    <div class="battle-field" id="battle-field">
      <div class="battle-backdrop"></div>
      <div class="battle-world"></div>
      <div class="battle-labels"></div>
    </div>
    <footer class="battle-footer">
      <div class="battle-result scrolls" id="battle-result"></div>
      <button class="btn btn-primary btn-wide hidden" id="battle-close" type="button">${t('battle.close')}</button>
    </footer>`;
}

function sideBlock(report: OwnReport, isLeft: boolean): Markup {
  const [id, name, colour, ships] = isLeft
    ? (['bs-att', report.attackerName, report.attackerColor, report.attackerShips] as const)
    : (['bs-def', report.defenderName, report.defenderColor, report.defenderShips] as const);
  return html`
    <div>
      <b id="${id}" style="color:${safeColour(colour)}">${sideTitle(name, ships.length)}</b>
      <div class="bs-weapon">${sideLine(report, isLeft)}</div>
    </div>`;
}

function cornerStrip({ starName }: OwnReport, { waiting }: ScreenOptions): Markup {
  return html`
    <div class="уг-шапка">
      <span class="уг-имя">${starName}</span>
      ${waiting > 0 && html`<span class="уг-ещё" id="уг-ещё">+${waiting}</span><button class="уг-кнопка" id="уг-все" type="button">${t('battle.cornerAll')}</button>`}
      <button class="уг-кнопка" id="уг-закрыть" type="button" aria-label="${t('battle.close')}">✕</button>
    </div>`;
}
