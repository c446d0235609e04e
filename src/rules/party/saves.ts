/** Three save slots in the store, and what the saves screen shows of them. */
import type { BattleReport } from '../fleet/fleet-records';
import { host, type TextStore } from '../host';
import { clamp, G, gameYear } from '../state';
import type { GameState } from '../state/party-records';
import { migrateParty } from './migration';
import { playOnAlone } from './saved-room-party';

export const SAVE_KEY = 'zvd_save_v1';
export const SLOT_KEY = 'zvd_slot';
export const HALLOFFAME_KEY = 'zvd_halloffame_v1';
export const ДОСТИЖЕНИЯ_КЛЮЧ = 'zvd_dostizheniya_v1';
/** Those of other people who have signed in on this device. */
export const OTHERS_ACHIEVEMENTS_KEY = 'zvd_dostizheniya_others';
export const SAVE_SLOTS = [0, 1, 2];

export interface SaveSlotSummary {
  name: string;
  race: string | null;
  color: string;
  year: number;
  colonies: number;
  score: number;
  victory: string;
  corp: string;
  where?: string;
}

/** The slot that an open party lives in, and the text that this program knows to be its own there, or free to replace. */
interface SlotHold {
  readonly slot: number;
  readonly text: string | null;
  /**
   * The seed of the party that was stored there before, and when this one took the slot. Another window that plays that
   * one hears of it a little late.
   */
  readonly replaced?: number | undefined;
  readonly since?: number;
}

/** Kept outside the party: it is true of this program only, and the party is also sent and exported. */
const holds = new WeakMap<GameState, SlotHold>();

/** After so many milliseconds every other window has heard that the slot has been taken. */
const HEARD_WITHIN = 5000;

/** Unplayed battle tapes go into a save only up to this many characters: three parties share some 5 million. */
const TAPES_ROOM = 300_000;

export function slotKey(i: number): string {
  return i === 0 ? SAVE_KEY : `${SAVE_KEY}_${i}`;
}

export function currentSlot(): number {
  try {
    return slotNumber(Number(host.store?.getItem(SLOT_KEY)));
  } catch {
    return 0;
  }
}

export function setCurrentSlot(i: number): void {
  try {
    host.store?.setItem(SLOT_KEY, String(slotNumber(i)));
  } catch {}
}

/** The slot of the open party, wherever the player has looked since it opened. */
export function partySlot(): number {
  return holds.get(G)?.slot ?? currentSlot();
}

/**
 * Whether another window has written the open party's slot since this one last did. Saving stops then: it would
 * undo what was played there.
 */
export function isSlotPlayedElsewhere(): boolean {
  const hold = G && holds.get(G);
  if (!hold) return false;
  const { slot, text, replaced, since = 0 } = hold;
  const stored = storedText(slot);
  if (!stored || stored === text) return false;
  const isHeard = replaced === undefined || Math.abs(now() - since) > HEARD_WITHIN;
  return isHeard || storedSeed(slot) !== replaced;
}

/** Not so when another party has taken the slot. */
export function isPartyPlayedElsewhere(): boolean {
  return isSlotPlayedElsewhere() && storedSeed(partySlot()) === G.seed;
}

/** A copy that takes a party's place lives in the same slot. */
export function inheritSlot(from: GameState, to: GameState): void {
  const hold = holds.get(from);
  if (hold) holds.set(to, hold);
}

/** Writes the open party into its slot, and says whether it is safe there. */
export function saveGame(): boolean {
  // A network party lives on its server, and would overwrite the player's own one here.
  if (!G || !host.store || G.сетеваяИгра || isSlotPlayedElsewhere()) return false;
  if (!holds.has(G)) takePlace(G, currentSlot());
  const slot = partySlot();
  try {
    write(host.store, slot, textToSave());
    return true;
  } catch {
    return saveWithoutTapes(host.store, slot);
  }
}

export function textToSave(): string {
  return textWithBattles(battlesToSee(G));
}

/** The key of the text that tells why the open party is not saved. */
export function saveFailureText(): string {
  return isSlotPlayedElsewhere() ? 'toast.slotTaken' : 'toast.saveFailed';
}

/** The save that nobody has asked for. */
export function autosave(): void {
  if (G.сетеваяИгра) return;
  const isSafe = saveGame();
  host.autosaved?.(isSafe);
}

/** The migrated party of a slot, or nothing. The caller opens it. Another window may hand over a newer text. */
export function loadGame(slot = currentSlot(), text = storedText(slot)): GameState | null {
  try {
    if (!text) return null;
    const party = migrateParty(JSON.parse(text));
    playOnAlone(party);
    takePlace(party, slot);
    return party;
  } catch {
    return null;
  }
}

/**
 * Takes the slot of a party that has just been loaded from all others who play it. Whoever hears of nothing, such as a
 * window of an earlier version, stops saving as soon as another text than its own is stored: a space more is enough.
 */
export function claimSlot(): void {
  const { slot, text } = holds.get(G) ?? {};
  if (!host.store || slot === undefined || !text) return;
  try {
    write(host.store, slot, text.endsWith(' ') ? text.trimEnd() : `${text} `);
  } catch {}
}

/** Tells one stored party from another; nothing when it can't be read. */
export function storedSeed(slot: number): number | undefined {
  try {
    return JSON.parse(storedText(slot) ?? 'null')?.seed;
  } catch {
    return undefined;
  }
}

/** A party that has ended stays stored as it was a year before; only that its end has counted is added. */
export function markSaveCounted(): void {
  if (!host.store || G.сетеваяИгра || isSlotPlayedElsewhere()) return;
  const slot = partySlot();
  try {
    const stored: GameState | null = JSON.parse(storedText(slot) ?? 'null');
    if (stored?.seed !== G.seed) return;
    write(host.store, slot, JSON.stringify({ ...stored, countedEnds: G.countedEnds }));
  } catch {}
}

/** Empties the party's slot once it is over. */
export function deleteSave(): void {
  if (!G?.сетеваяИгра && !isSlotPlayedElsewhere()) deleteSlot(partySlot());
}

export function deleteSlot(i: number): boolean {
  try {
    host.store?.removeItem(slotKey(i));
    return true;
  } catch {
    return false;
  }
}

/** A slot may hold a party that has no summary, because it is damaged. */
export function isSlotEmpty(i: number): boolean {
  return !storedText(i);
}

/** What a slot holds, without loading it; nothing when it is empty, unreadable or without a human power. */
export function slotSummary(i: number): SaveSlotSummary | null {
  try {
    return partySummary(storedText(i) ?? 'null');
  } catch {
    return null;
  }
}

/** Nothing for a party without a human power. Throws when the text is no party. */
export function partySummary(text: string): SaveSlotSummary | null {
  return summarise(JSON.parse(text));
}

/** The party as stored and sent: everything but the colonies' references back to their stars. */
export function partyText(party: GameState): string {
  const references = party.galaxy.stars.map(({ colony }) => colony?.starRef);
  try {
    // Taken off for a moment: a filter function would make writing several times slower, every year.
    for (const { colony } of party.galaxy.stars) if (colony) colony.starRef = undefined;
    return JSON.stringify(party);
  } finally {
    party.galaxy.stars.forEach(({ colony }, i) => {
      if (colony && references[i]) colony.starRef = references[i];
    });
  }
}

/**
 * The battles that the player has yet to see to their end, as a device keeps them: the tapes that are played first stay,
 * as far as they fit.
 */
export function battlesToSee(party: GameState, tapesRoom = TAPES_ROOM): BattleReport[] {
  const { battleOnScreen, battleReports = [] } = party;
  let room = tapesRoom;
  return [battleOnScreen ?? [], battleReports].flat().map((report) => {
    if (!report.тики) return report;
    room -= JSON.stringify(report.тики).length;
    return room >= 0 ? report : { ...report, тики: undefined };
  });
}

/** The slot is the party's from now on, whether it fits there yet or not. */
function takePlace(party: GameState, slot: number): void {
  const replaced = storedSeed(slot);
  holds.set(party, { slot, text: storedText(slot), replaced, since: now() });
}

function now(): number {
  return host.now?.() ?? 0;
}

function storedText(slot: number): string | null {
  try {
    return host.store?.getItem(slotKey(slot)) ?? null;
  } catch {
    return null;
  }
}

function write(store: TextStore, slot: number, text: string): void {
  store.setItem(slotKey(slot), text);
  holds.set(G, { ...holds.get(G), slot, text });
}

/** Battle tapes are by far the longest part, and a battle can be shown without its tape. */
function saveWithoutTapes(store: TextStore, slot: number): boolean {
  try {
    write(store, slot, textWithBattles(battlesToSee(G, 0)));
    return true;
  } catch (error) {
    // Until there is room again, another window may go on with what is stored there.
    holds.set(G, { slot, text: storedText(slot) });
    console.warn('save failed', error);
    return false;
  }
}

function textWithBattles(battleReports: BattleReport[]): string {
  return partyText({ ...G, battleReports, battleOnScreen: undefined });
}

function summarise(party: GameState | null): SaveSlotSummary | null {
  const people = party?.players.filter(({ isAI, isPirate }) => !isAI && !isPirate) ?? [];
  // A party saved out of a room has several.
  const player = people.find(({ id }) => id === party?.сетьМоёМесто) ?? people[0];
  if (!party || !player) return null;
  const own = party.galaxy.stars.filter(({ ownerId }) => ownerId === player.id);
  return {
    name: player.name,
    race: player.race,
    color: player.color,
    year: gameYear(party.turn ?? 1),
    colonies: own.length,
    score: Math.round(player.score || 0),
    victory: party.victory || 'conquest',
    corp: player.corpName || player.name,
    where: (own.find(({ id }) => id === party.selectedStarId) ?? own[0])?.name,
  };
}

function slotNumber(i: number): number {
  return Number.isNaN(i) ? 0 : clamp(Math.trunc(i), 0, SAVE_SLOTS.length - 1);
}
