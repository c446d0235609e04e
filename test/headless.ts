/** Whole parties without a screen, played from fixed seeds, for the benchmarks and the endurance run. */
import {
  endTurn,
  G,
  type GameState,
  host,
  mulberry32,
  type NewGameOptions,
  newGame,
  type TextStore,
  withRandom,
} from '../src/rules';

export function memoryStore(): TextStore {
  const texts = new Map<string, string>();
  return {
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, value) => void texts.set(key, value),
    removeItem: (key) => void texts.delete(key),
  };
}

export interface PlayOptions extends NewGameOptions {
  seed: number;
  years: number;
  /** Goes on after a victory, to reach late years. */
  playOn?: boolean;
  /** Called after each year, with how long it took in milliseconds. */
  afterYear?: (party: GameState, took: number) => void;
}

/** Plays a party in which computer players lead every power. The same options give the same party. */
export function playParty({ years, playOn, afterYear, ...options }: PlayOptions): GameState {
  host.store = memoryStore();
  newGame(options);
  for (const player of G.players) if (!player.isPirate) player.isAI = true;
  return withRandom(mulberry32(options.seed), () => {
    for (let year = 0; year < years && (playOn || !G.over); year++) {
      if (playOn) G.over = false;
      const start = performance.now();
      endTurn();
      afterYear?.(G, performance.now() - start);
    }
    return G;
  });
}
