/** The three save slots side by side: continue one, erase one, carry all to a file and back. */

import { askPlayer } from '../../client/overlay-card';
import { byId, onClick } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { translatedText } from '../../client/translated-text';
import { html, type Markup, msg, t } from '../../lang';
import { raceById } from '../../rules/content';
import {
  claimSlot,
  currentSlot,
  deleteSlot,
  isSlotEmpty,
  loadGame,
  SAVE_SLOTS,
  setCurrentSlot,
  slotSummary,
  slotsInFile,
  выгрузитьСохранения,
  занестиСохранения,
} from '../../rules/party';
import { setG } from '../../rules/state';
import { isOpenElsewhere, takeOver } from '../party/open-elsewhere';
import { startWithLoading } from '../party/party-loading';
import { внутриОбёртки } from '../phone-wrapper';
import { tellOnceStored } from '../record-copies';
import { leaveNetworkParty } from './game-menu';
import { lastScreen, openPage, showWayToParties } from './screens';

/** An armed erase button forgets the first press after this time. */
const ARMED_MS = 4000;
/**
 * Exactly six hex digits: #1A2b3C passes, while #fff or a colour name fails and gives way to the
 * colour of the race.
 */
const COLOUR = /^#[0-9a-f]{6}$/i;

/**
 * Also serves as the redraw after erasing or importing. Each call replaces the page's elements, so
 * the handlers have to be attached again, and none pile up.
 */
export function openSavesScreen(): void {
  openPage(
    'saves',
    html`<div class="save-list">${SAVE_SLOTS.map(slotCard)}</div>
      <div class="save-transfer">
        <button id="btn-save-out" class="btn" type="button">${t('saves.export')}</button>
        <button id="btn-save-in" class="btn" type="button">${t('saves.import')}</button>
        <input id="save-file" type="file" accept=".json,application/json" hidden>
        <p class="field-note">${t(browserForgets() ? 'saves.hintForgets' : 'saves.hint')}</p>
      </div>`,
  );
  // An empty slot's card has no data-slot and is passed over. A damaged one has it, so that it can
  // be erased.
  for (const card of byId('page-body')?.querySelectorAll<HTMLElement>('.save-card[data-slot]') ?? []) {
    wireCard(card, Number(card.dataset.slot));
  }
  onClick('btn-save-out', exportSaves);
  // The file input is hidden, and this button opens its file dialog in its place.
  onClick('btn-save-in', () => byId('save-file')?.click());
  byId<HTMLInputElement>('save-file')?.addEventListener('change', importSaves);
}

/** Again, after they have changed while the menu or this page was open. */
export function showStoredParties(): void {
  // In the menu only the button to the parties can have changed. `page` stands for several pages,
  // so the list itself is looked for before the saves page is drawn again.
  if (lastScreen === 'menu') showWayToParties();
  else if (lastScreen === 'page' && document.querySelector('.save-list')) openSavesScreen();
}

function slotCard(slot: number): Markup {
  const summary = slotSummary(slot);
  // Slots are shown one higher than they are stored, here and in the question about replacing.
  const label = html`<span class="save-slot">СЛОТ ${slot + 1}</span>`;
  // Something is stored but no summary can be made of it. This case must come before the empty
  // one, or a damaged slot would be announced as free and could not be erased.
  if (!summary && !isSlotEmpty(slot)) {
    return html`<div class="save-card empty damaged" data-slot="${slot}">
      ${label}<strong class="save-name">${t('saves.damaged')}</strong><span class="save-facts">${t('saves.damagedHint')}</span>
      ${eraseButton()}
    </div>`;
  }
  if (!summary) {
    return html`<div class="save-card empty">
      ${label}<strong class="save-name">пусто</strong><span class="save-facts">Здесь появится новая партия</span>
    </div>`;
  }
  // A summary without a race is drawn as terran, so emblem, name and fallback colour are at hand
  // below.
  const race = raceById(summary.race ?? 'terran');
  const current = slot === currentSlot();
  // The summary's values are narrowed before they are shown: the colour passes through ownColour,
  // the year must be a finite number, and colonies are turned into a number. An empty corporation
  // name gives way to the race's name.
  return html`<div class="save-card ${current && 'sel'}" data-slot="${slot}" style="--power:${ownColour(summary.color, race.color)}">
    <button class="save-open" type="button">
      ${label}${current && html`<span class="tag">текущий</span>`}
      ${Number.isFinite(summary.year) && html`<span class="save-year">${summary.year} год</span>`}
      <strong class="save-name"><span class="emblem">${race.emblem}</span> <span>${summary.corp || race.name}</span></strong>
      <span class="save-facts">
        <span>🪐 ${Number(summary.colonies)}</span>
        ${summary.where && html`<span>📍 ${summary.where}</span>`}
        ${Number(summary.score) !== 0 && html`<span>★ ${Math.round(Number(summary.score))}</span>`}
      </span>
      <span class="save-play" aria-hidden="true">▶</span>
    </button>
    ${eraseButton()}
  </div>`;
}

function eraseButton(): Markup {
  return html`<button class="save-erase" type="button" title="${translatedText('Стереть')}">✕</button>`;
}

/** Apple's browsers erase what a page has stored after a week without a visit, unless it is on the home screen. */
function browserForgets(): boolean {
  // `standalone` is true only for a page started from the home screen and undefined where the
  // browser does not know it, so that case counts as an ordinary page.
  return navigator.vendor.startsWith('Apple') && !navigator.standalone && !внутриОбёртки();
}

/** A slot can come from a file, and its colour goes into a style. */
function ownColour(colour: unknown, otherwise: string): string {
  return typeof colour === 'string' && COLOUR.test(colour) ? colour : otherwise;
}

function wireCard(card: HTMLElement, slot: number): void {
  // A damaged card has no such button, so only its erase button is wired.
  card.querySelector('.save-open')?.addEventListener('click', () => continueParty(slot));
  const erase = card.querySelector<HTMLElement>('.save-erase');
  erase?.addEventListener('click', () => pressErase(card, erase, slot));
}

async function continueParty(slot: number): Promise<void> {
  // The question is asked only if the party is open elsewhere; a refusal leaves everything as it
  // was.
  if (!(await isOpenElsewhere(slot)) || (await takesOver())) openSaved(slot);
}

/** Another window that has the party open stops. */
export function openSaved(slot: number): void {
  // Read before anything is given up: if the slot is unreadable, the present party and its network
  // room stay untouched.
  const party = loadGame(slot);
  if (!party) {
    neighbours.showToast?.(t('toast.saveUnreadable'));
    return;
  }
  leaveNetworkParty();
  // Refused while another party is opening, whose slot then stays the current one.
  void startWithLoading(async () => {
    // Another holder is dealt with before the slot is read again, and what it hands over goes into
    // that second reading. If this yields nothing, the party read at the start is used.
    const handedOver = await takeOver(slot);
    setCurrentSlot(slot);
    // A newer copy may have come back while the pictures were loading.
    setG(loadGame(slot, handedOver) ?? party);
    // Takes no slot as argument, so it comes last, after the current slot and the state have been
    // set.
    claimSlot();
  });
}

function takesOver(): Promise<boolean> {
  return askPlayer({
    title: t('saves.openTitle'),
    text: t('saves.openText'),
    yes: t('saves.openHere'),
    no: t('saves.openNot'),
  });
}

/** The first press arms the button, the second erases. */
function pressErase(card: HTMLElement, button: HTMLElement, slot: number): void {
  // The class on the card is the only memory of the first press. Within 4000 ms a second press
  // passes this test and erases; later the timer has restored the button, and a press arms it
  // again.
  if (!card.classList.contains('confirm')) {
    card.classList.add('confirm');
    button.textContent = translatedText('СТЕРЕТЬ?');
    button.dataset.sure = '';
    setTimeout(() => {
      card.classList.remove('confirm');
      delete button.dataset.sure;
      button.textContent = '✕';
    }, ARMED_MS);
    return;
  }
  // The outcome is fixed before the page is redrawn. The redraw happens after a failure too and
  // brings a fresh, unarmed button; a timer still running then touches only the old card.
  const outcome = deleteSlot(slot) ? 'toast.saveWiped' : 'toast.wipeFailed';
  openSavesScreen();
  void tellOnceStored(t(outcome));
}

async function exportSaves(): Promise<void> {
  const tell = (text: string) => neighbours.showToast?.(text);
  const result = выгрузитьСохранения();
  // Tells two refusals apart: with all slots empty there was nothing to export, otherwise the
  // export itself was refused.
  if (!result.ок) return tell(t(SAVE_SLOTS.every(isSlotEmpty) ? 'saves.nothing' : 'saves.refused'));
  try {
    // Only an explicit false keeps quiet. Any other result, undefined included, reports the number
    // of slots, and a rejected promise ends in the catch.
    if ((await result.isTaken) !== false) tell(msg('saves.exported', { n: result.ячеек }));
  } catch {
    tell(t('saves.refused'));
  }
}

async function importSaves(event: Event): Promise<void> {
  const input = event.target as HTMLInputElement;
  const file = input.files?.[0];
  // The same file can be picked again.
  const text = await file?.text().catch(() => null);
  input.value = '';
  // Three outcomes are told apart: undefined means that no file was picked and ends silently, null
  // that reading failed, and a string goes on, even an empty one.
  if (text === undefined) return;
  if (text === null) return neighbours.showToast?.(t('saves.badFile'));
  // Asked before the import writes anything, so a refusal leaves the stored parties as they are.
  if (!(await mayReplace(text))) return;
  const result = занестиСохранения(text);
  if (result.ок) {
    openSavesScreen();
    await tellOnceStored(msg('saves.imported', { n: result.ячеек }), t('toast.saveFailed'));
  } else {
    // If slots can be found in the file, the storing must have failed; if not, the file is to
    // blame. A reason given by the import itself takes precedence over both.
    const refusal = slotsInFile(text).length ? 'toast.saveFailed' : 'saves.badFile';
    neighbours.showToast?.('причина' in result ? translatedText(result.причина) : t(refusal));
  }
}

/** Parties on this device are not overwritten without a question. */
async function mayReplace(text: string): Promise<boolean> {
  // Only slots that are both in the file and filled here matter. If the file holds slots 0 and 2
  // and only 2 is filled, the question names 3; without an overlap nothing is asked.
  const taken = slotsInFile(text).filter((slot) => !isSlotEmpty(slot));
  if (!taken.length) return true;
  return askPlayer({
    title: t('saves.replaceTitle'),
    text: msg('saves.replaceText', { slots: taken.map((slot) => slot + 1).join(', ') }),
    yes: t('saves.replace'),
    no: t('saves.keep'),
  });
}
