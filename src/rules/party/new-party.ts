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

/** A race for relics needs at least this many. */
export const FEWEST_RACE_RELICS = 4;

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

/** Builds the party's state. The order of these steps is the order of draws: it makes a seed's party. */
export function создатьПартию(options: NewGameOptions & { seed: number }): GameState {
  const galaxy = genGalaxy(options.size);
  const capitals = разброситьСтолицы(galaxy.stars, powerCount(options));
  galaxy.zones = породитьЗоны(galaxy, capitals, Math.floor(random() * 2147483647));
  hideRelicsInNebulae(galaxy, capitals);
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

/** Relics lie more often at stars inside a nebula. */
function hideRelicsInNebulae({ stars, zones }: Galaxy, capitals: readonly Star[]): void {
  const extraChance = (RELIC_CHANCE * (ТУМАННОСТЬ_АРТЕФАКТЫ - 1)) / (1 - RELIC_CHANCE);
  for (const star of stars) {
    if (star.artefact !== null || capitals.includes(star)) continue;
    if (звездаВЗоне(star, 'nebula', zones) && random() < extraChance) star.artefact = pick(ARTEFACTS).id;
  }
}

function hideRelicsForRace({ stars }: Galaxy): void {
  const free = shuffle(stars.filter((star) => star.artefact === null && star.ownerId === null));
  let relics = stars.filter((star) => star.artefact !== null).length;
  for (; relics < FEWEST_RACE_RELICS && free.length; relics++) free.pop()!.artefact = pick(ARTEFACTS).id;
}
