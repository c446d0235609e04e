/** The shared hall of fame at the foot of the hall's page, and what became of the player's own last score. */
import { byId } from '../../client/page-elements';
import { html, type Markup, markupText, t } from '../../lang';
import { type SharedHallEntry, кабинетВершина } from './account';
import { кабинетКлюч } from './device-key';
import { кабинетЗаписатьОтправку, кабинетОтправкаСловами, кабинетПоследняяОтправка } from './score-upload';
import { КАБИНЕТ } from './site-requests';

const TONES: Readonly<Record<string, string>> = { вЗале: 'gold', неУшло: 'red', безПодписи: 'red' };

/** The page is open already: the hall also shows where there is no connection. */
export async function наполнитьОбщийЗал(): Promise<void> {
  показатьСвоюЗапись();
  const card = byId('obshchiy-zal');
  if (!card || !кабинетКлюч()) return;
  try {
    const rows = await кабинетВершина();
    if (!card.isConnected) return;
    const ownName = КАБИНЕТ.человек?.name || КАБИНЕТ.человек?.login;
    if (ownName) noteOwnPlace(rows, ownName);
    card.innerHTML = markupText(
      rows.length
        ? html`${rows.map((row) => hallRow(row, ownName))}`
        : html`<p class="set-row">${t('hall.sharedEmpty')}</p>`,
    );
  } catch {
    if (card.isConnected) card.innerHTML = markupText(html`<p class="set-row">${t('hall.sharedFail')}</p>`);
  }
}

function показатьСвоюЗапись(): void {
  const place = byId('moya-zapis');
  if (!place) return;
  const record = кабинетПоследняяОтправка();
  const words = кабинетОтправкаСловами(record);
  place.innerHTML =
    record && words
      ? markupText(html`<div class="own-upload ${TONES[record.состояние] ?? 'dim'}">
          <div><strong>${t('hall.mine')}</strong><span>${words}</span></div>
          <b class="hall-points">${Number(record.счёт) || 0}</b>
        </div>`)
      : '';
}

/** Only the list itself proves that a score has arrived. */
function noteOwnPlace(rows: readonly SharedHallEntry[], ownName: string): void {
  const record = кабинетПоследняяОтправка();
  if (!record || record.состояние === 'вЗале') return;
  const own = rows.find(({ name, score }) => name === ownName && Number(score) === Number(record.счёт));
  if (!own) return;
  кабинетЗаписатьОтправку('вЗале', record.счёт, { место: own.place });
  показатьСвоюЗапись();
}

function hallRow({ place, name, score }: SharedHallEntry, ownName: string | undefined): Markup {
  return html`<div class="set-row shared-row ${name !== undefined && name === ownName && 'gold'}">
    <span class="hall-place">${place}</span><span class="hall-name">${name || '—'}</span>
    <b class="hall-points">${Number(score) || 0}</b>
  </div>`;
}
