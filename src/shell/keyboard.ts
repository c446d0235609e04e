/** The keys of the game, and the taking of a new key on the settings page. */
import type { KeyAction } from '../rules/state';

/** The action whose new key is awaited. */
export let ждёмКлавишу: KeyAction | null = null;

export function awaitKeyFor(action: KeyAction | null): void {
  ждёмКлавишу = action;
}

export function имяКлавиши(code: string | undefined): string {
  return code ?? '—';
}
