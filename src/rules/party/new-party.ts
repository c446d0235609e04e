/** A whole new party from the setup options and one seed. */
import { t } from '../../lang';
import { ARTEFACTS, ECONOMY_V2, ТУМАННОСТЬ_АРТЕФАКТЫ } from '../content';
import {
  genGalaxy,
  mulberry32,
  pick,
  RELIC_CHANCE,
  random,
  recalcVisibility,
  setG,
  shuffle,
  withG,
  withRandom,
  разброситьСтолицы,
  случайноеСемя,
} from '../state';
import type { Difficulty, Galaxy, GameState, Star } from '../state/party-records';
import { звездаВЗоне, породитьЗоны } from '../threats';
import { foundHome } from './home-systems';
import { saveGame } from './saves';
import { powerCount, type SeatOptions, seatPowers } from './seats';

export interface NewGameOptions extends SeatOptions {
  size: string;
  difficulty?: Difficulty;
  victory?: string;
  /** 0 or none means a new random seed. */
  seed?: number;
}

/** A race for relics has at least this many, where there are stars for them. */
const FEWEST_RACE_RELICS = 4;

/** Creates the party, opens it and saves it. When it cannot be made, the open party stays. */
export function newGame(options: NewGameOptions): GameState {
  const seed = Number(options.seed) >>> 0 || случайноеСемя();
  return withRandom(mulberry32(seed), () => {
    // No party is open meanwhile: what an earlier one left must not reach the new one.
    const party = withG(null, () => создатьПартию({ ...options, seed }));
    party.seed = seed;
    party.физикаМассы = true;
    party.бойТиками = true;
    setG(party);
    recalcVisibility();
    // Still under the loading window, where nobody would read of a refusal: the next save tells it.
    saveGame();
    return party;
  });
}

/** A galaxy that nobody has settled yet. `hidden` are the stars whose relics lie in nebulae. */
export interface UnsettledGalaxy {
  readonly galaxy: Galaxy;
  readonly capitals: Star[];
  readonly hidden: readonly Star[];
}

/** Builds the party's state. The order of these steps is the order of draws: it makes a seed's party. */
export function создатьПартию(options: NewGameOptions & { seed: number }): GameState {
  const { galaxy, capitals } = makeGalaxy(options.size, powerCount(options));
  const players = seatPowers(options, options.seed);
  const ships = capitals.flatMap((star, seat) => foundHome(star, players[seat], galaxy.stars));
  if (options.victory === 'relics') hideRelicsForRace(galaxy);
  return {
    balanceVersion: ECONOMY_V2.version,
    turn: 1,
    victory: options.victory || 'conquest',
    contacts: {},
    convoyShips: [],
    galacticEvents: [],
    history: [],
    встречиЖдут: [],
    sizeKey: options.size,
    difficulty: options.difficulty || 'normal',
    galaxy,
    players,
    ships,
    messages: [{ turn: 1, text: t('log.expansionBegan'), общая: true }],
    selectedStarId: capitals[0].id,
    activeHuman: 0,
    over: false,
    winnerId: null,
    battleReports: [],
    toastQueue: [],
  };
}

export function makeGalaxy(size: string, powers: number): UnsettledGalaxy {
  const galaxy = genGalaxy(size);
  const capitals = разброситьСтолицы(galaxy.stars, powers);
  galaxy.zones = породитьЗоны(galaxy, capitals, Math.floor(random() * 2147483647));
  return { galaxy, capitals, hidden: hideRelicsInNebulae(galaxy, capitals) };
}

/** How many relics a race for them has, when so many were found at so many stars without a capital. */
export function relicsOfRace(found: number, stars: number): number {
  return Math.max(found, Math.min(FEWEST_RACE_RELICS, stars));
}

/** Relics lie more often at stars inside a nebula. */
function hideRelicsInNebulae({ stars, zones }: Galaxy, capitals: readonly Star[]): Star[] {
  const extraChance = (RELIC_CHANCE * (ТУМАННОСТЬ_АРТЕФАКТЫ - 1)) / (1 - RELIC_CHANCE);
  return stars.filter((star) => {
    if (star.artefact !== null || capitals.includes(star)) return false;
    const isChosen = звездаВЗоне(star, 'nebula', zones) && random() < extraChance;
    if (isChosen) star.artefact = pick(ARTEFACTS).id;
    return isChosen;
  });
}

function hideRelicsForRace({ stars }: Galaxy): void {
  const free = stars.filter(({ ownerId }) => ownerId === null);
  const bare = shuffle(free.filter(({ artefact }) => artefact === null));
  const found = free.length - bare.length;
  for (let relics = found; relics < relicsOfRace(found, free.length); relics++) {
    bare.pop()!.artefact = pick(ARTEFACTS).id;
  }
}
