/** The event log: all that was reported to the player, the newest first. */
import { html, type Markup, t } from '../../lang';
import { G, type LogMessage, messageVisibleToHuman, моёМесто } from '../../rules/state';
import { emptyHint } from '../cards';
import { openPanel } from '../sliding-panel';

/**
 * Passes itself as the redraw, so each redraw filters the messages anew for the seat. Nothing is
 * sorted here: the list keeps the order in which G.messages holds its entries.
 */
export function openLogPanel(): void {
  const seat = моёМесто();
  const mine = G.messages.filter((entry) => messageVisibleToHuman(entry, seat));
  const body = mine.length ? html`<ol class="log">${mine.map(logLine)}</ol>` : emptyHint(t('log.empty'));
  openPanel(t('panel.log'), body, { key: 'log', redraw: openLogPanel });
}

function logLine({ turn, text }: LogMessage): Markup {
  return html`<li><span class="gold">${turn}</span><span>${text}</span></li>`;
}
