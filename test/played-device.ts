/** The store of a device on which games were played, for the screens that show what outlives a party. */
import {
  HALLOFFAME_KEY,
  type HallOfFameEntry,
  host,
  newGame,
  saveGame,
  setCurrentSlot,
  ДОСТИЖЕНИЯ_КЛЮЧ,
  пустаяКопилка,
} from '../src/rules';
import { memoryStore } from './headless';

const FINISHED: readonly HallOfFameEntry[] = [
  {
    name: 'ЛЮДИ',
    race: 'terran',
    spec: 'UNIV',
    score: 28410,
    year: 2871,
    won: true,
    date: 0,
    хроника: [
      { год: 2561, kind: 'contact', text: 'Встречена держава КРОГГАН.' },
      { год: 2644, kind: 'war', text: 'КРОГГАН объявили войну.' },
      { год: 2871, kind: 'peace', text: 'Последний соперник сложил оружие.' },
    ],
  },
  {
    name: 'СЕВЕРНЫЙ СОЮЗ',
    race: 'krogan',
    spec: 'PROM',
    score: 9120,
    year: 2702,
    won: false,
    date: 0,
    хроника: [],
  },
];
const OPENED = ['pervaya-pobeda', 'put-nauki'];

/** Two saved parties, two finished ones, and some achievements. */
export function playedDevice(): Record<string, string> {
  const texts = new Map<string, string>();
  host.store = memoryStore(texts);
  for (const [slot, race] of ['terran', 'krogan'].entries()) {
    setCurrentSlot(slot);
    const corpName = slot === 0 ? 'ЛЮДИ' : 'СЕВЕРНЫЙ СОЮЗ';
    const party = newGame({
      race,
      opponents: 3,
      size: 'medium',
      seed: 100 + slot,
      corpName,
      victory: 'conquest',
    });
    party.turn = 212 - 80 * slot;
    party.players[0].score = 4310 - 900 * slot;
    saveGame();
  }
  texts.set(HALLOFFAME_KEY, JSON.stringify(FINISHED));
  texts.set(ДОСТИЖЕНИЯ_КЛЮЧ, JSON.stringify({ ...пустаяКопилка(), открыто: OPENED }));
  return Object.fromEntries(texts);
}
