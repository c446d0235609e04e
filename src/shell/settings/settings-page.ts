/** The settings page: the list of sections, or one of them open. Rebuilt whole after every change. */

import { естьКлавиатура } from '../../client/device';
import { byId, isShown, onClick } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { html, type Markup, t } from '../../lang';
import { applyPreset, defaultSettings, type KeyAction, saveSettings, settings } from '../../rules/state';
import { awaitKeyFor } from '../keyboard';
import { openPage } from '../screens/screens';
import { applySettings } from './apply-settings';
import {
  type Control,
  groupMarkup,
  type SegmentControl,
  type SliderControl,
  type SwitchControl,
  sliderShare,
} from './settings-controls';
import { keysMarkup, type SectionId, type SettingsSection, settingsSections } from './settings-sections';

/** The open section; remembered while the game runs. */
export let settingsTab: SectionId | null = null;

/**
 * Draws whatever settingsTab names: callers change the tab or a setting and then call this. The
 * order matters: the place is noted while the old markup stands, openPage puts in the new one, and
 * only then can the handlers be attached and the place restored.
 */
export function openSettingsScreen(): void {
  const sections = settingsSections();
  const open = sections.find(({ id }) => id === settingsTab);
  // A remembered section may be absent from the current list; the page then falls back to the list
  // of sections.
  if (!open) settingsTab = null;
  // True when the same section is drawn over itself. The list never counts as redrawn, because its
  // missing id is undefined while drawnTab is null.
  const isRedrawn = open?.id === drawnTab && isShown('screen-page');
  const returnToPlace = open && isRedrawn ? placeOnPage() : null;
  // Coming from elsewhere ends any wait for a key. A redraw must not, since wireKeys starts the
  // wait and then redraws to show it.
  if (!isRedrawn) awaitKeyFor(null);
  drawnTab = settingsTab;
  openPage('settings', open ? sectionMarkup(open) : sectionList(sections));
  wireSectionList();
  if (open) wireSection(open);
  returnToPlace?.();
}

/**
 * The section as last drawn. It differs from settingsTab between a choice of section and the
 * drawing that follows, and that difference tells a new page from a redraw.
 */
let drawnTab: SectionId | null = null;

/** A section drawn anew after a change stays where the player's eyes and keyboard are. */
function placeOnPage(): () => void {
  const scroll = document.querySelector('#screen-page .setup-scroll');
  const top = scroll?.scrollTop ?? 0;
  const { id, dataset } = (document.activeElement ?? document.body) as HTMLElement;
  // An element without an id is found again by its data attributes: a choice button gives
  // [data-choice="…"][data-v="…"]. The attribute names have to be single words, because dataset
  // turns data-two-words into twoWords, which would not match.
  const marks = Object.entries(dataset).map(([name, value]) => `[data-${name}="${CSS.escape(value ?? '')}"]`);
  const selector = id ? `#${CSS.escape(id)}` : marks.join('');
  // To be called once the new markup is in place: the old element is gone, so its counterpart is
  // looked up afresh. Focusing without scrolling keeps the position set just before.
  return () => {
    scroll?.scrollTo(0, top);
    if (selector) byId('page-body')?.querySelector<HTMLElement>(selector)?.focus({ preventScroll: true });
  };
}

/** Back to the list of sections; answers false when it is already shown. */
export function leaveSettingsSection(): boolean {
  if (!settingsTab) return false;
  // The section is told to close while it is still the open one, before the tab is cleared and the
  // list drawn.
  if (settingsTab === 'kabinet') neighbours.кабинетЭкранЗакрыть?.();
  settingsTab = null;
  openSettingsScreen();
  return true;
}

function sectionList(sections: readonly SettingsSection[]): Markup {
  const button = ({ id, label, hint, icon }: SettingsSection) =>
    html`<button class="set-section" data-section="${id}" type="button">
      <span class="set-icon" aria-hidden="true">${icon}</span>
      <span class="set-text"><span class="set-label">${label}</span><span class="set-hint">${hint}</span></span>
      <span class="set-arrow" aria-hidden="true">›</span>
    </button>`;
  return html`<div class="set-list">${sections.map(button)}</div>
    <p class="field-note centred">${t(естьКлавиатура() ? 'set.devMouse' : 'set.devTouch')}</p>`;
}

function sectionMarkup({ id, label, groups }: SettingsSection): Markup {
  return html`<header class="set-head">
      <button id="set-back" class="text-button" type="button">‹ ${t('set.back')}</button>
      <h2 class="set-title">${label}</h2>
    </header>
    ${id === 'keys' && keysMarkup()}${id === 'kabinet' && neighbours.kabinet?.()}${groups().map(groupMarkup)}`;
}

function wireSectionList(): void {
  onEach('[data-section]', (button) => {
    settingsTab = button.dataset.section as SectionId;
    openSettingsScreen();
  });
}

function wireSection(section: SettingsSection): void {
  onClick('set-back', leaveSettingsSection);
  // The groups are built a second time here, after the markup was made from the first. The two are
  // matched by id, so groups() has to give the same ids both times.
  for (const group of section.groups()) group.controls.forEach(wireControl);
  onEach('[data-preset]', (button) => {
    applyPreset(button.dataset.preset ?? '');
    // A preset can change many fields, so the page is redrawn to show their new values.
    applyAndRedraw();
  });
  if (section.id === 'graphics') neighbours.wireBenchmarkButton?.();
  if (section.id === 'kabinet') neighbours.завестиКабинет?.();
  if (section.id === 'keys') wireKeys();
}

function wireControl(control: Control): void {
  // Free controls are wired by their owners. One that was left out of the page has no element and
  // is passed over.
  const element = control.kind === 'free' ? null : byId(control.id);
  if (!element) return;
  if (control.kind === 'slider') wireSlider(control, element as HTMLInputElement);
  if (control.kind === 'segment') {
    for (const button of element.querySelectorAll<HTMLElement>('[data-v]')) {
      button.addEventListener('click', () => {
        // The value comes from an attribute, so choose receives text even where the choice was a
        // number.
        control.choose(button.dataset.v ?? '');
        redrawAfter(control);
      });
    }
  }
  if (control.kind === 'switch') {
    element.addEventListener('click', () => {
      control.flip();
      redrawAfter(control);
    });
  }
}

/** A slider is felt while it moves, so the page is not drawn anew under the finger. */
function wireSlider({ field, min, max, value: drawn }: SliderControl, input: HTMLInputElement): void {
  // The value last settled on, which the change handler compares with.
  let chosen = drawn;
  const label = input.parentElement?.querySelector('output');
  input.addEventListener('input', () => {
    const value = Number(input.value);
    settings[field] = value;
    if (label) label.textContent = `${value}%`;
    input.style.setProperty('--share', sliderShare(value, min, max));
    // Takes effect and is saved at every step of the movement, but the preset is left alone until
    // the slider is let go.
    applySettings();
  });
  input.addEventListener('change', () => {
    // A thumb that scrolls past moves it away and back.
    if (settings[field] === chosen) return;
    // Moving the start along makes a later return to the first value count as a change too.
    chosen = settings[field];
    settings.preset = 'custom';
    // The steps were saved before the preset became 'custom', so the record is saved once more.
    saveSettings(settings);
  });
}

function wireKeys(): void {
  onEach('[data-key]', (button) => {
    // The wait is set before the redraw, so the new markup can already show it.
    awaitKeyFor(button.dataset.key as KeyAction);
    openSettingsScreen();
  });
  onClick('set-keys-reset', () => {
    settings.keys = defaultSettings().keys;
    saveSettings(settings);
    openSettingsScreen();
  });
}

function redrawAfter({ selfMade }: SwitchControl | SegmentControl): void {
  // Such a control has applied and saved its own change; the page merely has to show it.
  if (selfMade) openSettingsScreen();
  else applyAndRedraw();
}

function applyAndRedraw(): void {
  applySettings();
  openSettingsScreen();
}

/**
 * The listeners belong to the elements of the present drawing and vanish with them, which is why
 * wiring follows every openPage. Without a page body nothing happens.
 */
function onEach(selector: string, press: (button: HTMLElement) => void): void {
  for (const button of byId('page-body')?.querySelectorAll<HTMLElement>(selector) ?? []) {
    button.addEventListener('click', () => press(button));
  }
}
