/** The chronicle of the realm, as the score panel, the end of a party and the hall of fame show it. */
import { notifyIcon } from '../../hud/icon-choice';
import { html, type Markup, t } from '../../lang';
import { type ChronicleLine, G, gameYear, моёМесто, хроникаКоротко } from '../../rules/state';
import { emptyHint } from '../cards';

const ICON_SIZE = 16;

/** Chronicle kinds that borrow the picture of another kind of news. */
export const ЗНАЧОК_ХРОНИКИ: Readonly<Record<string, string>> = {
  war: 'capture_loss',
  peace: 'capture_win',
  neutral: 'star',
  contact: 'star',
  event: 'artifact',
};

/** The weightiest entries in the order of their years with `кратко`, else the latest ones, newest first. */
export function хроникаHtml(n: number, кратко = false): Markup {
  const lines = кратко ? хроникаКоротко(n) : latest(n);
  if (!lines.length) return emptyHint(t('score.eventsEmpty'));
  return html`<ol class="chron">${lines.map(
    ({ год, kind, text }) =>
      html`<li class="chron-line chron-${kind}"><b>${год}</b>${значокХроники(kind)}<span>${text}</span></li>`,
  )}</ol>`;
}

export function значокХроники(kind: string): Markup {
  return notifyIcon(Object.hasOwn(ЗНАЧОК_ХРОНИКИ, kind) ? ЗНАЧОК_ХРОНИКИ[kind] : kind, {}, ICON_SIZE);
}

function latest(n: number): ChronicleLine[] {
  const mine = (G.хроника ?? []).filter(({ кому }) => кому == null || кому === моёМесто());
  return mine
    .slice(-n)
    .reverse()
    .map(({ turn, kind, text }) => ({ год: gameYear(turn), kind, text }));
}
