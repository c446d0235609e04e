/** Whole parties without a screen, played from fixed seeds, for the benchmarks and the endurance run. */
import {
  chooseDoctrine,
  doctrineOptionsFor,
  endTurn,
  G,
  type GameState,
  getStar,
  host,
  isPracticalUnlocked,
  isResearched,
  mulberry32,
  type NewGameOptions,
  newGame,
  type Player,
  PRACTICAL_POOL,
  pendingDoctrineTier,
  playerShips,
  runAITurn,
  setActiveResearch,
  type TextStore,
  tryColonize,
  withRandom,
} from '../src/rules';

export function memoryStore(texts = new Map<string, string>()): TextStore {
  return {
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, value) => void texts.set(key, value),
    removeItem: (key) => void texts.delete(key),
  };
}

export interface PlayOptions extends NewGameOptions {
  seed: number;
  years: number;
  /** Gives seat 0 to the computer as well, as a room server does with an empty seat. */
  onlyComputers?: boolean;
  /** Goes on after a victory, to reach late years. */
  playOn?: boolean;
  /** Called after each year, with how long it took in milliseconds. */
  afterYear?: (party: GameState, took: number) => void;
}

/**
 * Plays a party to its end or for so many years. Seat 0 stays a human's, with all that is told and recorded for
 * one, and is led as a computer power would be. The same options give the same party.
 */
export function playParty({ years, onlyComputers, playOn, afterYear, ...options }: PlayOptions): GameState {
  host.store = memoryStore();
  newGame(options);
  if (onlyComputers) G.players[0].isAI = true;
  // Another sequence than the one that made the party, or new ships would get the ids of the first ones.
  return withRandom(mulberry32(~options.seed), () => {
    for (let year = 0; year < years && (playOn || !G.over); year++) {
      if (playOn) G.over = false;
      if (G.players[0].alive && !onlyComputers) leadHuman(G.players[0]);
      const start = performance.now();
      endTurn();
      afterYear?.(G, performance.now() - start);
      watchNews();
    }
    return G;
  });
}

function leadHuman(player: Player): void {
  runAITurn(player);
  for (const ship of playerShips(player.id)) {
    const star = ship.colonizer && !ship.travel ? getStar(ship.locationStarId) : undefined;
    if (star?.ownerId === null) tryColonize(ship, star, player);
  }
  const tier = pendingDoctrineTier(player);
  if (tier) chooseDoctrine(player, doctrineOptionsFor(tier, player.spec)[0].id);
  const next = PRACTICAL_POOL.find(
    ({ type, id }) => isPracticalUnlocked(player, type, id) && !isResearched(player, type, id),
  );
  if (!player.sciActive && next) setActiveResearch(player, next.type, next.id);
}

/** What a client does with the year's news and battles. */
function watchNews(): void {
  G.battleReports = [];
  G.toastQueue = [];
  G.forcedEvents = [];
  G.встречиЖдут = [];
}
