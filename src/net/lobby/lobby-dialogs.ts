/** The two small cards over the lobby: the player's name, and the code of a friend's room. */
import { keepText } from '../../client/device-texts';
import { type OverlayCard, openOverlayCard } from '../../client/overlay-card';
import { html, type Markup, t } from '../../lang';
import { NAME_KEY, ЛОББИ, войтиВКомнату, лоббиИмя, открытьСетевоеЛобби } from './lobby';

/**
 * Both dialogs take the same path: `openDialog` puts their markup on an overlay card, and
 * `onConfirm` leads the button and the Enter key to one callback. That callback closes the card
 * before it hands over to the lobby, which opens anew with the new name or enters the room of the
 * code. The lobby imports this module too, which works because each uses the other only inside
 * functions, after both have loaded.
 */
const CODE_LENGTH = 4;
const FOCUS_AFTER = 50;

export function показатьНастройкиСвязи(): void {
  const card = openDialog(html`
    <h2 class="card-title">${t('net.yourName')}</h2>
    <p class="dim">${t('net.yourNameSub')}</p>
    <input class="text-input net-input" type="text" maxlength="16" value="${лоббиИмя()}" autocomplete="off" spellcheck="false" enterkeyhint="done" aria-label="${t('net.yourName')}">
    <p class="field-note">${t('net.nameNote')}</p>
    ${buttons(t('net.save'))}`);
  const field = card.layer.querySelector('input')!;
  field.focus();
  field.select();
  onConfirm(card, field, () => {
    // Trimming comes first, so that a name of mere spaces also falls back to the nameless one; "
    // ann " becomes "ANN".
    ЛОББИ.имя = (field.value.trim() || t('net.nameless')).toUpperCase();
    keepText(NAME_KEY, ЛОББИ.имя);
    card.close();
    // The lobby's markup holds the name as it was when drawn, so it is drawn again.
    открытьСетевоеЛобби();
  });
}

export function показатьВводКода(): void {
  const card = openDialog(html`
    <h2 class="card-title">⌨ ${t('net.byCode')}</h2>
    <p class="dim">${t('net.byCodeSub')}</p>
    <input class="text-input net-input net-code-input" type="text" maxlength="4" placeholder="••••" autocomplete="off" autocapitalize="characters" spellcheck="false" enterkeyhint="go" aria-label="${t('net.byCode')}">
    <p class="field-note" data-note>${t('net.codeHint')}</p>
    ${buttons(t('net.enter'))}`);
  const field = card.layer.querySelector('input')!;
  const note = card.layer.querySelector<HTMLElement>('[data-note]')!;
  const enter = card.layer.querySelector<HTMLButtonElement>('[data-yes]')!;
  // The field's `maxlength` repeats `CODE_LENGTH` as a plain 4, so the two must change together.
  const isReady = () => field.value.length === CODE_LENGTH;
  const check = () => {
    // Setting the value from a script fires no `input` event, so this doesn't call itself again.
    field.value = roomCode(field.value);
    enter.disabled = !isReady();
    note.textContent = t(isReady() ? 'net.codeReady' : 'net.codeHint');
    note.classList.toggle('green', isReady());
  };
  field.addEventListener('input', check);
  check();
  setTimeout(() => field.focus(), FOCUS_AFTER);
  onConfirm(card, field, () => {
    // Enter in the field gets here even while the button is disabled.
    if (!isReady()) return;
    card.close();
    void войтиВКомнату(field.value);
  });
}

/** Codes are letters, of any keyboard on which they look the same: all else has slipped in by typing. */
function roomCode(typed: string): string {
  // Capitals come before the filter, which would drop small letters, and the cut comes last, so
  // that strays take no letter's place: "a-1b cde" gives "ABCD". Ё and І are named because they
  // lie outside the range А-Я.
  return typed
    .toUpperCase()
    .replace(/[^A-ZА-ЯЁІ]/g, '')
    .slice(0, CODE_LENGTH);
}

function openDialog(body: Markup): OverlayCard {
  const card = openOverlayCard(body, { layer: 'lobby-dialog', card: 'net-dialog' });
  card.layer.querySelector('[data-no]')?.addEventListener('click', card.close);
  return card;
}

/**
 * `openDialog` and `onConfirm` find these buttons by `data-no` and `data-yes`.
 */
function buttons(yes: string): Markup {
  return html`<p class="field-note touch-only">${t('net.closeSwipe')}</p>
    <div class="card-actions stays">
      <button class="btn btn-quiet mouse-only" data-no type="button">${t('net.back')}</button>
      <button class="btn btn-primary" data-yes type="button">${yes}</button>
    </div>`;
}

function onConfirm({ layer }: OverlayCard, field: HTMLInputElement, confirm: () => void): void {
  layer.querySelector('[data-yes]')?.addEventListener('click', confirm);
  field.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter') return;
    // Closing gives the focus back to the button that opened the dialog, which the same key would press again.
    event.preventDefault();
    confirm();
  });
}
