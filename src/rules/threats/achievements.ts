/**
 * The local player's deeds and best values in the open party. They are folded into the stored record as they change,
 * so that an achievement opens in the year it is earned. Nothing is counted in a network party, and nothing here
 * ever stops a rule.
 */
import { чистыйДоходДержавы } from '../ai';
import type { Ship } from '../fleet/fleet-records';
import { host } from '../host';
import {
  G,
  hashStr,
  humanPlayer,
  playerColonies,
  playerShips,
  type Seat,
  моёМесто,
  реликвийУ,
} from '../state';
import type { Player } from '../state/party-records';
import { earnedSinceLeft, openDue, readStore, сохранитьДостижения } from './achievement-store';
import type { AchievementCounters, AchievementRow, BestValue, Deed, Earned } from './threat-records';

const BEST_VALUES = [
  'теория',
  'казна',
  'колоний',
  'дредноутов',
  'реликвий',
  'флот',
  'население',
  'доход',
  'доктрин',
  'лет',
] as const satisfies readonly BestValue[];
const DEEDS = [
  'боёв',
  'кораблей',
  'зданий',
  'основано',
  'терраформ',
  'адмиралов',
  'пиратов',
  'артефактов',
  'разломов',
] as const satisfies readonly Deed[];
/** What the end of a party raises once more. */
const FINAL_VALUES = ['теория', 'казна', 'колоний', 'дредноутов', 'реликвий', 'разломов', 'лет'] as const;

const DREADNOUGHT = 7;
/** A win with fewer colonies proves nothing about keeping them. */
export const COLONIES_TO_PROVE = 5;

/** The counters of the open party. */
export function достижТекущие(): AchievementCounters {
  G.достиж ??= {
    теория: 0,
    казна: 0,
    колоний: 0,
    дредноутов: 0,
    реликвий: 0,
    флот: 0,
    население: 0,
    доход: 0,
    доктрин: 0,
    боёв: 0,
    кораблей: 0,
    зданий: 0,
    основано: 0,
    терраформ: 0,
    адмиралов: 0,
    пиратов: 0,
    разломов: 0,
    потеряноКолоний: 0,
    войнОбъявлено: 0,
  };
  return G.достиж;
}

/** Credits a deed to the local seat; those of other seats are left out. */
export function достижПлюс(deed: Deed, amount = 1, seat?: Seat | null): void {
  if (!isCounted() || (seat != null && Number(seat) !== моёМесто())) return;
  const counters = достижТекущие();
  counters[deed] = (counters[deed] ?? 0) + (amount || 1);
  достижПроверить();
}

/** Counts what bars the achievements for a clean victory; it never stops a rule. */
export function countBlemish(name: 'потеряноКолоний' | 'войнОбъявлено'): void {
  try {
    const counters = достижТекущие();
    counters[name] = (counters[name] ?? 0) + 1;
  } catch {}
}

/** Credits a won battle, and the pirate or swarm ships destroyed in it. */
export function достижБой(
  winnerId: Seat | null | undefined,
  destroyed: readonly Ship[] | null | undefined,
  loser: Player | null | undefined,
): void {
  if (winnerId == null || Number(winnerId) !== моёМесто()) return;
  достижПлюс('боёв', 1, winnerId);
  if (loser?.isPirate) достижПлюс('пиратов', destroyed?.length || 1, winnerId);
}

/** Marks the best values of the party, from the state at the start of the year. */
export function достижОтметитьГод(): void {
  if (!isCounted()) return;
  const player = humanPlayer();
  if (!player?.alive) return;
  const counters = достижТекущие();
  for (const [name, value] of Object.entries(presentValues(player)) as [BestValue, number][]) {
    if (value > (counters[name] ?? 0)) counters[name] = value;
  }
  достижПроверить();
}

/** Folds the party's counters into the stored record and opens what has become due. */
export function достижПроверить(): AchievementRow[] {
  if (!isCounted()) return [];
  const opened = changeStore((store) => raise(store, [...BEST_VALUES, ...DEEDS]));
  if (opened.length) {
    try {
      host.показатьДостижения?.(opened);
    } catch {}
  }
  return opened;
}

/** Adds the finished party to the stored record. The screen of the party's end shows what this opens. */
export function достижИтогПартии(): AchievementRow[] {
  if (!isCounted()) return [];
  return changeStore((store) => {
    store.сводка.партий++;
    if (G.winnerId === моёМесто()) addWin(store);
    raise(store, FINAL_VALUES);
  });
}

function isCounted(): boolean {
  return Boolean(G) && !G.сетеваяИгра;
}

/** When the store can't be read nothing is written, or one bad moment would wipe what years have opened. */
function changeStore(change: (record: Earned) => void): AchievementRow[] {
  try {
    const store = readStore();
    const { owner = '', asLeft } = store;
    const sinceLeft = earnedSinceLeft(store);
    const counters = достижТекущие();
    const account = hashStr(owner);
    change(store);
    const opened = openDue(store);
    if (asLeft && sinceLeft) {
      // Where every reload signs the owner out, a party that he has played stays his, and a new one may be his.
      const records = [counters.account === account ? asLeft : sinceLeft];
      if (!counters.account && host.forgetsAccount) records.push(asLeft);
      for (const record of records) {
        change(record);
        openDue(record);
      }
      store.sinceLeft = sinceLeft;
    } else counters.account = account;
    сохранитьДостижения(store);
    return opened;
  } catch {
    return [];
  }
}

function raise({ сводка }: Earned, names: readonly (BestValue | Deed)[]): void {
  const counters = достижТекущие();
  for (const name of names) сводка[name] = Math.max(сводка[name] || 0, counters[name] ?? 0);
}

function addWin({ сводка }: Earned): void {
  const { колоний = 0, потеряноКолоний = 0, войнОбъявлено = 0 } = достижТекущие();
  сводка.побед++;
  if (G.winReason) сводка.пути[G.winReason] = true;
  if (колоний < COLONIES_TO_PROVE) return;
  if (!потеряноКолоний) сводка.победБезПотерь = true;
  if (!войнОбъявлено) сводка.победБезВойн = true;
}

function presentValues(player: Player): Record<BestValue, number> {
  const colonies = playerColonies(player.id);
  const ships = playerShips(player.id);
  return {
    теория: player.theoryLevel || 0,
    казна: Math.floor(player.money),
    колоний: colonies.length,
    дредноутов: ships.filter(({ blueprintSnapshot }) => blueprintSnapshot?.hullId === DREADNOUGHT).length,
    реликвий: реликвийУ(player.id),
    флот: ships.length,
    население: colonies.reduce((sum, { colony }) => sum + colony!.pop, 0),
    доход: netIncome(player),
    доктрин: player.doctrines?.length ?? 0,
    лет: G.turn,
  };
}

function netIncome(player: Player): number {
  try {
    return Math.round(чистыйДоходДержавы(player));
  } catch {
    return 0;
  }
}
