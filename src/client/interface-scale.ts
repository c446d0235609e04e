/**
 * The player's interface scale enlarges the page. Boxes and pointers count in pixels of the window; sizes, offsets and
 * scroll positions of elements, and all that a style names, in those of the page, of which each is this much larger.
 */
import { settings } from '../rules/state';

export function interfaceScale(): number {
  return (settings?.uiScale || 100) / 100;
}
