/** The setup screen: the player's power, its rivals and the very galaxy that will be played. */

import { byId, onDataClick, setText, show } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { translatedText } from '../../client/translated-text';
import { крутитьФлагман, пуститьВыстрелы } from '../../hud/new-party/flagship';
import { рисоватьГалактику } from '../../hud/new-party/galaxy-preview';
import { SIZE_LABEL, SIZE_NOTE } from '../../hud/new-party/galaxy-sizes';
import { разметкаКарточкиРасы, разметкаНаправлений } from '../../hud/new-party/race-card';
import { countedText, fixedNumber, html, markupText, msg, tHtml, tИмя } from '../../lang';
import {
  RACES,
  type Race,
  type RaceId,
  raceById,
  type SpecCode,
  VICTORY_MODES,
  victoryModeById,
} from '../../rules/content';
import { host } from '../../rules/host';
import { type Difficulty, SIZE_CFG, SIZE_ORDER, случайноеСемя } from '../../rules/state';
import { расаОткрыта } from '../../rules/threats';
import { sliderShare } from '../settings/settings-controls';
import { показатьПутёвку } from './setup-brief';
import {
  DIFF_NOTE,
  DIFF_TITLE,
  matchingPreset,
  SETUP_DEFAULT,
  SETUP_PRESETS,
  type SetupPreset,
} from './setup-choices';
import {
  clampOpponents,
  MOST_OPPONENTS,
  openSetupState,
  powerName,
  rememberedName,
  rememberPreview,
  setupRace,
  setupState,
  typedName,
} from './setup-state';

/** Every opening starts from the remembered choices; its handlers replace those of the last one. */
export function initSetupScreen(): void {
  // Everything below reads the setup state, so it has to be filled first.
  openSetupState();
  const field = nameField();
  field.value = rememberedName();
  // A non-empty mark means that the name is the player's own. A remembered name counts as such, so
  // choosing another race will not clear it.
  field.dataset.touched = field.value ? '1' : '';
  show(byId('rename-row'), false);
  drawRaceGrid();
  // Comes before the cards of victory and path are drawn: the clicks are taken on the grids, which
  // stay, and not on the cards, which are replaced at each redraw.
  wireControls();
  markDifficulty();
  placeSizeSlider();
  drawVictory();
  drawRace();
  drawSpec();
  drawName();
  refreshSetupSummary();
}

/** Recomputes all that follows from the choices: notes, preview, rivals' room. */
export function refreshSetupSummary(): void {
  const { size, difficulty, opponents, seed } = setupState;
  setText(byId('size-note'), translatedText(SIZE_NOTE[size]));
  setText(byId('size-value'), translatedText(SIZE_LABEL[size]));
  setText(byId('diff-title'), translatedText(DIFF_TITLE[difficulty]));
  setText(byId('diff-note'), translatedText(DIFF_NOTE[difficulty]));
  // Assigning the whole className drops the class of the previous difficulty, which an added class
  // would leave behind.
  byId('diff-card')!.className = `diff-card ${difficulty}`;

  const powers = opponents + 1;
  const preview = byId<HTMLCanvasElement>('galaxy-preview');
  // Drawing also returns the counts of this galaxy. They are kept for the brief, whose relic goal
  // is worked out from them, so every change of size, seed or rivals must pass through here.
  rememberPreview(рисоватьГалактику(preview, { size, seed, держав: powers }));
  setText(byId('opp-val'), String(opponents));
  // The buttons stop at the same bounds that clampOpponents is there to keep: one opponent at
  // least, MOST_OPPONENTS at most.
  byId<HTMLButtonElement>('opp-minus')!.disabled = opponents === 1;
  byId<HTMLButtonElement>('opp-plus')!.disabled = opponents === MOST_OPPONENTS;
  // Powers include the player: 3 opponents in a galaxy of 40 stars give 4 powers and 10 stars for
  // each.
  const hint = {
    n: powers,
    расы: countedText('setup.race', powers),
    звёзд: fixedNumber(SIZE_CFG[size].stars / powers),
  };
  setText(byId('opp-hint'), msg('setup.racesHint', hint));
  syncPresetHighlight();
}

/** A new galaxy with new rivals. */
export function обновитьЖребий(): void {
  setupState.seed = случайноеСемя();
  refreshSetupSummary();
}

/**
 * Changes only the four values of a preset; race, path, name and seed stay. The number of
 * opponents needs no call of its own, as the summary draws it.
 */
export function applySetup(preset: SetupPreset): void {
  const { size, opponents, difficulty, victory } = preset;
  Object.assign(setupState, { size, opponents, difficulty, victory });
  drawVictory();
  placeSizeSlider();
  markDifficulty();
  refreshSetupSummary();
}

export function syncPresetHighlight(): void {
  // Null when the choices fit no preset. No chip's data-preset is null, so all of them go dark.
  const lit = matchingPreset(setupState);
  for (const chip of document.querySelectorAll<HTMLElement>('.tpl-chip')) {
    mark(chip, chip.dataset.preset === lit);
  }
}

/** The card shows the race that is played, or a locked one that is looked at. */
export function drawRace(): void {
  const played = setupRace();
  // `смотрим` is set only while a locked race is being looked at; otherwise the card shows the
  // played one.
  const shown = raceById(setupState.смотрим ?? played.id);
  const locked = !расаОткрыта(shown.id);
  for (const cell of byId('race-grid')!.querySelectorAll<HTMLElement>('.race-cell')) {
    const race = cell.dataset.race;
    mark(cell, race === played.id);
    cell.classList.toggle('смотрим', race === shown.id && shown !== played);
  }
  const card = byId('race-detail')!;
  // For a locked race the played one is handed over too, so the card can refer to both.
  const markup = разметкаКарточкиРасы(shown, 'rd-ship', locked, locked ? played : null);
  card.innerHTML = tHtml(markupText(markup));
  card.classList.toggle('заперта', locked);
  card.style.setProperty('--power', shown.color);
  // Has to follow the innerHTML above, which creates this canvas. Each redraw makes a new element,
  // so both calls must be repeated for it.
  крутитьФлагман(byId<HTMLCanvasElement>('rd-ship'), shown.id);
  пуститьВыстрелы(card.querySelector<HTMLElement>('.rd-ship'));
}

export function drawSpec(): void {
  byId('spec-grid')!.innerHTML = tHtml(markupText(разметкаНаправлений(setupState.race, setupState.spec)));
}

export function drawVictory(): void {
  const cards = VICTORY_MODES.map(
    ({ id, icon, name, short }) => html`<button class="victory-card" data-mode="${id}" type="button">
      <span class="victory-icon">${icon}</span><strong>${name}</strong><small>${short}</small>
    </button>`,
  );
  const grid = byId('victory-grid')!;
  grid.innerHTML = markupText(html`${cards}`);
  // Marked after they are in the page, because the markup itself says nothing about which one is
  // chosen.
  for (const card of grid.children)
    mark(card as HTMLElement, (card as HTMLElement).dataset.mode === setupState.victory);
  setText(byId('victory-note'), victoryModeById(setupState.victory).desc);
}

function drawRaceGrid(): void {
  // A locked race gets a class and a lock but not the disabled attribute: it must still take a
  // press, so that it can be looked at.
  const cell = (race: Race) => {
    const open = расаОткрыта(race.id);
    return html`<button class="race-cell ${!open && 'закрыта'}" data-race="${race.id}" type="button" style="--power:${race.color}">
      <span class="race-emblem emblem">${open ? race.emblem : '🔒'}</span><span class="race-name">${race.name}</span>
    </button>`;
  };
  byId('race-grid')!.innerHTML = markupText(html`${RACES.map(cell)}`);
}

function wireControls(): void {
  onDataClick(byId('race-grid'), 'race', (id) => pressRace(id as RaceId));
  onDataClick(byId('spec-grid'), 'spec', pressSpec);
  onDataClick(byId('victory-grid'), 'mode', (id) => {
    // Going through victoryModeById turns the text from the page into an id of the proper type.
    setupState.victory = victoryModeById(id).id;
    focusAgain('victory-grid', 'mode', id, drawVictory);
    refreshSetupSummary();
  });
  onDataClick(byId('difficulty-seg'), 'v', (key) => {
    setupState.difficulty = key as Difficulty;
    // These buttons are only marked anew and not redrawn, so the focus stays where it is and
    // focusAgain is not needed.
    markDifficulty();
    refreshSetupSummary();
  });
  onDataClick(document.querySelector<HTMLElement>('.tpl-chips'), 'preset', (key) => {
    // A press on the chip that is already lit takes the preset off and goes back to the default
    // choices.
    applySetup(matchingPreset(setupState) === key ? SETUP_DEFAULT : SETUP_PRESETS[key]);
  });
  byId('opp-minus')!.onclick = () => changeOpponents(-1);
  byId('opp-plus')!.onclick = () => changeOpponents(1);
  byId('size-slider')!.oninput = () => {
    // The slider holds a position in SIZE_ORDER, not a number of stars.
    setupState.size = SIZE_ORDER[Number(byId<HTMLInputElement>('size-slider')!.value)];
    placeSizeSlider();
    refreshSetupSummary();
  };
  // The new seed is drawn before the brief opens. The refresh that goes with it redraws the
  // preview and remembers its counts, so the brief describes the galaxy that will be played. In
  // the other order its goal would belong to the old one.
  byId('btn-launch')!.onclick = () => {
    обновитьЖребий();
    показатьПутёвку();
  };
  wireName();
}

function wireName(): void {
  const row = byId('rename-row')!;
  const field = nameField();
  const button = byId('btn-rename')!;
  const openRow = (open: boolean) => {
    show(row, open);
    button.setAttribute('aria-expanded', String(open));
  };
  // Clearing the field takes the mark away again, and the name follows the race from then on.
  const takeName = () => {
    field.dataset.touched = typedName() ? '1' : '';
    drawName();
  };
  button.onclick = () => {
    // A hidden row is opened and an open one hidden. The class is then read a second time, now
    // with its new state, so the text is selected only after an opening.
    openRow(row.classList.contains('hidden'));
    if (!row.classList.contains('hidden')) field.select();
  };
  field.oninput = takeName;
  const confirm = () => {
    takeName();
    openRow(false);
  };
  byId('btn-rename-ok')!.onclick = confirm;
  field.onkeydown = (event) => {
    if (event.key === 'Enter') confirm();
  };
}

/** A locked race is only looked at; nothing else changes. */
function pressRace(id: RaceId): void {
  if (!расаОткрыта(id)) {
    // Only the race being looked at changes; the played one, its path and colour stay as they
    // were.
    setupState.смотрим = id;
    drawRace();
    host.звук?.('click');
    return;
  }
  const race = raceById(id);
  // The path is kept if the new race has it among its schools; otherwise the race's own takes its
  // place. Without this a race could start on a path closed to it.
  const spec = race.schools.includes(setupState.spec) ? setupState.spec : race.spec;
  Object.assign(setupState, { смотрим: null, race: id, color: race.color, spec });
  // An untouched field is emptied so that the placeholder, the name of the new race, shows
  // through. It runs before drawName, which puts the power's name into the heading.
  if (!nameField().dataset.touched) nameField().value = '';
  drawRace();
  drawSpec();
  drawName();
  refreshSetupSummary();
}

function pressSpec(code: string, card: HTMLElement): void {
  // The mark is set in the markup of the card. A closed path stays pressable, so that the player
  // is told why it cannot be taken.
  if (card.dataset.ok !== '1') {
    neighbours.showToast?.(msg('toast.raceNoPath', { кто: tИмя(setupRace().name) }));
    return;
  }
  setupState.spec = code as SpecCode;
  focusAgain('spec-grid', 'spec', code, drawSpec);
  refreshSetupSummary();
}

function changeOpponents(step: number): void {
  // The clamp guards the range even if a press comes while its button should be disabled.
  setupState.opponents = clampOpponents(setupState.opponents + step);
  refreshSetupSummary();
}

function drawName(): void {
  const { name, color } = setupRace();
  const heading = byId('race-head-name')!;
  // textContent, because the name may be typed by the player and must not be read as markup.
  heading.textContent = powerName();
  heading.style.color = color;
  nameField().placeholder = name;
}

function markDifficulty(): void {
  for (const button of byId('difficulty-seg')!.querySelectorAll<HTMLElement>('[data-v]')) {
    mark(button, button.dataset.v === setupState.difficulty);
  }
}

function placeSizeSlider(): void {
  const slider = byId<HTMLInputElement>('size-slider')!;
  const place = SIZE_ORDER.indexOf(setupState.size);
  slider.value = String(place);
  // A screen reader would otherwise say the bare position; this makes it say the name of the size.
  // Setting the value from code fires no input event, so the handler that calls this is not
  // started again.
  slider.setAttribute('aria-valuetext', translatedText(SIZE_LABEL[setupState.size]));
  slider.style.setProperty('--share', sliderShare(place, 0, SIZE_ORDER.length - 1));
}

/**
 * The class is for the eye and aria-pressed for screen readers, so they are always set together.
 */
function mark(button: HTMLElement, selected: boolean): void {
  button.classList.toggle('sel', selected);
  button.setAttribute('aria-pressed', String(selected));
}

/** Redrawn cards are new elements, and the keyboard must not lose its place. */
function focusAgain(grid: string, attribute: string, value: string, draw: () => void): void {
  draw();
  // The pressed element is gone, so its successor is found by the same data attribute.
  // preventScroll keeps the page from jumping to it, and if nothing matches, no focus is set.
  byId(grid)?.querySelector<HTMLElement>(`[data-${attribute}="${value}"]`)?.focus({ preventScroll: true });
}

function nameField(): HTMLInputElement {
  return byId<HTMLInputElement>('inp-corpname')!;
}
