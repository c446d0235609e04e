/** The ships marked to be sent: the first ones of each stack. They last for one drawing of the panel. */
import { countedText, msg } from '../../lang';
import type { ShipId } from '../../rules/fleet';
import { type FleetStack, idsOf } from './fleet-groups';

export interface ShipMarks {
  /** All of the stack, or none when all were marked. */
  toggle(stack: string): void;
  add(stack: string, change: number): void;
  /** In the order of marking. */
  ids(): ShipId[];
}

/**
 * The counts live in this closure, so a new drawing starts with none and the caller puts earlier
 * marks back. Changes go through `set`, which keeps the card and the total in step with them.
 */
export function markShips(root: HTMLElement, stacks: ReadonlyMap<string, FleetStack>): ShipMarks {
  const taken = new Map<string, number>();
  showTotal(root, 0);

  const set = (stack: string, wanted: number) => {
    const ships = stacks.get(stack)?.ships ?? [];
    // With 3 ships in the stack, 5 or infinity becomes 3 and -1 becomes 0. A stack that isn't
    // drawn has no ships, so it can't be marked.
    const count = Math.max(0, Math.min(ships.length, wanted));
    // A zero is removed rather than stored, so a stack marked again later goes to the end of the
    // order.
    if (count) taken.set(stack, count);
    else taken.delete(stack);
    showStack(root, stack, count, ships.length);
    showTotal(
      root,
      [...taken.values()].reduce((sum, each) => sum + each, 0),
    );
  };
  return {
    toggle(stack) {
      const all = stacks.get(stack)?.ships.length ?? 0;
      // A stack marked in part, say 1 of 3, goes to 3 first; only a full one is cleared.
      set(stack, taken.get(stack) === all ? 0 : all);
    },
    add: (stack, change) => set(stack, (taken.get(stack) ?? 0) + change),
    ids: () => [...taken].flatMap(([stack, count]) => idsOf(stacks.get(stack)?.ships ?? []).slice(0, count)),
  };
}

function showStack(root: HTMLElement, stack: string, count: number, all: number): void {
  const card = root.querySelector(`[data-stack="${stack}"]`);
  card?.classList.toggle('marked', count > 0);
  card?.classList.toggle('all-marked', count === all);
  // `mixed` tells assistive technology that only a part of the stack is taken.
  const pressed = count === all ? 'true' : count > 0 ? 'mixed' : 'false';
  card?.querySelector('.card-press')?.setAttribute('aria-pressed', pressed);
  const number = card?.querySelector('[data-taken]');
  if (number) number.textContent = String(count);
}

function showTotal(root: HTMLElement, total: number): void {
  const bar = root.querySelector<HTMLElement>('.marked-bar');
  if (!bar) return;
  bar.hidden = total === 0;
  bar.querySelector('[data-marked]')!.textContent = String(total);
  const корслово = countedText('fv.ship', total);
  bar.querySelector('[data-marked-words]')!.textContent = msg('fleet.selectedCount', { корслово });
}
