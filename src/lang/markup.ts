/**
 * Screens are texts of markup, and the only way to make one is the tag `html`: it escapes whatever is put
 * into it unless that is markup itself. So a player's name can never become markup.
 */
import { msg, type SlotValue, tOwn } from './text-lookup';

/** A symbol as the key: no record that came from a file or the network can pass for markup. */
const TEXT = Symbol('markup');

export interface Markup {
  readonly [TEXT]: string;
}

/** A list is put in piece by piece; nothing, `null` and `false` leave no trace. */
export type MarkupValue = Markup | string | number | null | undefined | false | readonly MarkupValue[];

export const NO_MARKUP: Markup = { [TEXT]: '' };

export function html(parts: TemplateStringsArray, ...values: readonly MarkupValue[]): Markup {
  let text = parts[0];
  for (let i = 0; i < values.length; i++) text += escaped(values[i]) + parts[i + 1];
  return { [TEXT]: text };
}

/** What the page is given: the one place where markup turns into a string again. */
export function markupText(markup: Markup): string {
  return markup[TEXT];
}

/** A dictionary text as markup. The template's own tags stay; what fills the slots is escaped. */
export function msgHtml(key: string, values: Readonly<Record<string, SlotValue | Markup>> = {}): Markup {
  const slots: Record<string, SlotValue> = {};
  for (const [name, value] of Object.entries(values)) slots[name] = escaped(value);
  return { [TEXT]: msg(key, slots) };
}

/**
 * A long text of markup in the current language, or the Russian one that the caller keeps in its own code.
 * Only the named slots are filled; other braces stay as written.
 */
export function ownHtml(key: string, russian: string, slots: Readonly<Record<string, string>> = {}): Markup {
  const text = tOwn(key) ?? russian;
  return { [TEXT]: text.replace(/\{([^}]+)\}/g, (slot, name) => escapeMarkup(slots[name] ?? slot)) };
}

/**
 * A finished text out of the party (log, news, battle result, description), where names that players typed
 * are mixed with the templates' own tags. Only the few harmless tags that templates use stay tags.
 */
export function storedHtml(text: string): Markup {
  return { [TEXT]: escapeMarkup(text).replace(HARMLESS_TAG, '<$1>') };
}

const HARMLESS_TAG = /&lt;(\/?(?:b|i|p|ul|li|span)|br\/?)&gt;/g;

const ESCAPES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

export function escapeMarkup(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => ESCAPES[sign]);
}

function escaped(value: MarkupValue): string {
  if (value === null || value === undefined || value === false) return '';
  if (typeof value === 'string') return escapeMarkup(value);
  if (typeof value === 'number') return String(value);
  if (isList(value)) return value.map(escaped).join('');
  return value[TEXT] ?? '';
}

function isList(value: Markup | readonly MarkupValue[]): value is readonly MarkupValue[] {
  return Array.isArray(value);
}
