/** What a tap on a ship tells about it. */
import { html, type Markup, msg, msgHtml, t, td, tКомандир } from '../lang';
import { ADMIRAL_TRAITS, ARMORS, HULLS, WEAPONS } from '../rules/content';
import type { BattleUnit, Snapshot } from './records';

/**
 * Builds the text of a ship's card from its snapshot: a title, a weapon line and an armour line,
 * each with its own wording for what is missing. The share of hit points alone comes from the live
 * unit, so that line can be rewritten by itself while the card stays open.
 */
const UNTRAINED = 100;

export function cardLines({ snap, hp }: BattleUnit): Markup {
  // The class `hp` is the handle by which `вестиФокус` finds the line to refresh.
  return html`<b>${titleOf(snap)}</b><div>${weaponOf(snap)}</div><div>${armourOf(snap)}</div><div class="hp">${hpLine(hp)}</div>`;
}

export function hpLine(hp: number): string {
  // A share below zero reads as 0, and one of 0.004 rounds to 0 as well, though something is left.
  return msg('battle.hpPct', { n: Math.round(Math.max(0, hp) * 100) });
}

function titleOf(snap: Snapshot): string {
  if (snap.sat) return t(snap.батарея ? 'battle.batteryName' : 'battle.satName');
  return snap.colonizer ? t('battle.colonizerName') : nameIn(HULLS, 'hull', snap.hullId);
}

function weaponOf(snap: Snapshot): string {
  if (snap.colonizer) return t('battle.unarmed');
  return `${nameIn(WEAPONS, 'weapon', snap.weaponId)} ×${snap.weaponCount ?? 0}`;
}

function armourOf({ armorId, armorCount }: Snapshot): string {
  return armorCount > 0 ? `${nameIn(ARMORS, 'armor', armorId)} ×${armorCount}` : t('battle.noArmour');
}

function nameIn(
  rows: readonly { readonly id: number; name: string }[],
  kind: string,
  id: number | null | undefined,
): string {
  const row = rows.find((one) => one.id === id);
  return row ? td(kind, row.id, 'name', row.name) : '—';
}

/** Only a crew better than a fresh one is worth a line. */
export function выучкаСтрокой(snap: Snapshot): Markup {
  if (snap.sat) return html``;
  // A missing skill counts as untrained, so 120 beside a missing one still gives the line, with
  // 100 for the other.
  const { меткость = UNTRAINED, уклонение = UNTRAINED, адмирал } = snap;
  const trait = ADMIRAL_TRAITS.find(({ id }) => id === адмирал?.черта);
  return html`
    ${Math.max(меткость, уклонение) > UNTRAINED && html`<div>${msg('battle.crew', { м: меткость, у: уклонение })}</div>`}
    ${адмирал && html`<div>${msgHtml('battle.admiral', { имя: tКомандир(адмирал.имя), черта: trait ? `${trait.icon} ${trait.name}`.trim() : '' })}</div>`}`;
}
