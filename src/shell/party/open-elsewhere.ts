/**
 * Of the windows of one browser, the one that has opened a saved party last has it. The one that played it until then
 * hears of it, hands over all that has been played there, also what could not be stored, and stops.
 */

import { askPlayer } from '../../client/overlay-card';
import { pause } from '../../client/pause';
import { t } from '../../lang';
import { isSlotPlayedElsewhere, partySlot, storedSeed, textToSave } from '../../rules/party';
import { G } from '../../rules/state';
import { openSaved } from '../screens/saves-page';
import { isInParty, showScreen } from '../screens/screens';

/** What a window tells the others when it opens a saved party, and what it is answered. */
interface Opening {
  readonly slot: number;
  readonly at: number;
  readonly party?: string;
}

/** A window that sleeps doesn't answer within so many milliseconds. It stops when it wakes. */
const PATIENCE = 3000;

/** What this window itself holds. */
let own: { readonly slot: number; readonly letGo: () => void } | null = null;
let windows: BroadcastChannel | undefined;
let awaited: { readonly at: number; take(party: string): void } | null = null;

export function watchWindows(): void {
  listen();
  // Browsers keep no page for the way back to it that still listens.
  addEventListener('pagehide', () => windows?.close());
  addEventListener('pageshow', ({ persisted }) => persisted && listen());
}

/** The party as another window has played it, or nothing where none has it open. */
export async function takeOver(slot: number): Promise<string | undefined> {
  const at = Date.now();
  const answer = new Promise<string>((take) => {
    awaited = { at, take };
  });
  windows?.postMessage({ slot, at } satisfies Opening);
  // Without locks nobody can tell whether there is anybody to wait for.
  if (!(await isOpenElsewhere(slot))) return undefined;
  return (await Promise.race([answer, pause(PATIENCE)])) ?? undefined;
}

/** Until the party is left or the window closes. */
export function holdOpenSlot(slot: number): void {
  leaveOpenSlot();
  const left = new Promise<void>((letGo) => {
    own = { slot, letGo };
  });
  // Browsers keep a page that was left for the way back to it, with all that it holds.
  window.onpagehide = () => own?.letGo();
  window.onpageshow = () => own && holdOpenSlot(slot);
  // Shared: the window that opens a party has it before the other one has let go.
  locks()
    ?.request(lockName(slot), { mode: 'shared' }, () => left)
    .catch(() => {});
}

export function leaveOpenSlot(): void {
  own?.letGo();
  own = null;
}

export async function isOpenElsewhere(slot: number): Promise<boolean> {
  const held = await locks()
    ?.query()
    .then((state) => state.held)
    .catch(() => []);
  const holders = held?.filter(({ name }) => name === lockName(slot)) ?? [];
  return holders.length > Number(own?.slot === slot);
}

/** The party goes on in another window. This one says so until its player answers. */
export async function stopPlayingHere(): Promise<void> {
  if (!isInParty()) return;
  const slot = partySlot();
  showScreen('menu');
  const question = {
    title: t('saves.stoppedTitle'),
    text: t('saves.stoppedText'),
    yes: t('saves.playHere'),
    no: t('end.toMenu'),
    opensByItself: true,
  };
  if (await askPlayer(question)) openSaved(slot);
}

function listen(): void {
  windows = new BroadcastChannel('parties');
  windows.onmessage = ({ data }: MessageEvent<Opening>) => {
    if (data.party === undefined) giveAway(data);
    else if (data.at === awaited?.at) awaited.take(data.party);
  };
}

function giveAway({ slot, at }: Opening): void {
  if (!isInParty() || G.сетеваяИгра || partySlot() !== slot || storedSeed(slot) !== G.seed) return;
  // After a long sleep the other window has gone on without an answer.
  if (!isSlotPlayedElsewhere()) windows?.postMessage({ slot, at, party: textToSave() } satisfies Opening);
  void stopPlayingHere();
}

/** Missing in old browsers, and where the page has no safe address. */
function locks(): LockManager | undefined {
  return navigator.locks;
}

function lockName(slot: number): string {
  return `party ${slot}`;
}
