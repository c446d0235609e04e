/** The kinds of controls that the settings page is made of, and the markup of each. */
import { html, type Markup, t } from '../../lang';
import type { Settings } from '../../rules/state';

export interface Choice {
  readonly value: string | number;
  readonly label: string;
  readonly note?: string;
}

interface ControlBase {
  readonly id: string;
  readonly label: string;
  readonly hint?: string;
  /** Left out where the device has no use for it. */
  readonly shown?: boolean;
  /** The change puts itself into effect and is saved by itself. */
  readonly selfMade?: boolean;
}

/** Flips a yes/no setting. */
export interface SwitchControl extends ControlBase {
  readonly kind: 'switch';
  readonly on: boolean;
  readonly flip: () => void;
}

/** Sets a number while it moves; the value is shown in per cent. */
export interface SliderControl extends ControlBase {
  readonly kind: 'slider';
  readonly field: NumberField;
  readonly min: number;
  readonly max: number;
  readonly step: number;
  readonly value: number;
}

export interface SegmentControl extends ControlBase {
  readonly kind: 'segment';
  readonly choices: readonly Choice[];
  readonly value: string | number | undefined;
  readonly choose: (value: string) => void;
}

/** Markup of its own, wired by its owner. */
export interface FreeControl {
  readonly kind: 'free';
  readonly shown?: boolean;
  readonly markup: Markup;
}

export type Control = SwitchControl | SliderControl | SegmentControl | FreeControl;

export type NumberField = {
  [Field in keyof Settings]-?: Settings[Field] extends number ? Field : never;
}[keyof Settings];

export interface ControlGroup {
  readonly title: string;
  readonly controls: readonly Control[];
}

export function groupMarkup({ title, controls }: ControlGroup): Markup | null {
  const shown = controls.filter((control) => control.shown !== false);
  if (!shown.length) return null;
  return html`<section class="set-group">
    <h3 class="section-title">${title}</h3>
    <div class="set-card">${shown.map(controlMarkup)}</div>
  </section>`;
}

function controlMarkup(control: Control): Markup {
  if (control.kind === 'free') return control.markup;
  if (control.kind === 'switch') return switchMarkup(control);
  if (control.kind === 'slider') return sliderMarkup(control);
  return segmentMarkup(control);
}

function switchMarkup({ id, label, hint, on }: SwitchControl): Markup {
  return html`<button id="${id}" class="set-row" data-switch="${id}" type="button" role="switch" aria-checked="${String(on)}">
    <span class="set-text"><span class="set-label">${label}</span>${hintMarkup(hint)}</span>
    <span class="switch"></span>
  </button>`;
}

function sliderMarkup({ id, label, hint, min, max, step, value }: SliderControl): Markup {
  return html`<label class="set-row slider-row" for="${id}">
    <span class="set-text"><span class="set-label">${label}</span>${hintMarkup(hint)}</span>
    <output class="set-value">${value}%</output>
    <input id="${id}" class="slider" data-slider="${id}" type="range" min="${min}" max="${max}" step="${step}" value="${value}" style="--share:${sliderShare(value, min, max)}">
  </label>`;
}

function segmentMarkup({ id, label, hint, choices, value }: SegmentControl): Markup {
  return html`<div class="set-row segment-row">
    <span id="${id}-label" class="set-text"><span class="set-label">${label}</span>${hintMarkup(hint)}</span>
    <div id="${id}" class="segment" role="group" aria-labelledby="${id}-label">
      ${choices.map((choice) => choiceMarkup(id, choice, String(choice.value) === String(value)))}
    </div>
  </div>`;
}

function choiceMarkup(id: string, { value, label, note }: Choice, selected: boolean): Markup {
  return html`<button class="${selected && 'sel'}" data-choice="${id}" data-v="${value}" type="button" aria-pressed="${String(selected)}">${label}${note && html`<small>${note}</small>`}</button>`;
}

function hintMarkup(hint: string | undefined): Markup | null {
  return hint ? html`<span class="set-hint">${hint}</span>` : null;
}

/** How far the slider's knob stands, for the filled part of its track. */
export function sliderShare(value: number, min: number, max: number): string {
  return `${((value - min) / (max - min)) * 100}%`;
}

/** The levels of quality that several settings share. */
export function qualityChoices(): readonly Choice[] {
  return [
    { value: 'low', label: t('set.low') },
    { value: 'mid', label: t('set.mid') },
    { value: 'high', label: t('set.high') },
  ];
}
