/** What a scripted player has achieved, told from the party as it was after each year. */
import {
  diploTreaty,
  G,
  humanPlayer,
  playerColonies,
  playerShips,
  realPlayers,
  type Seat,
  type StarId,
} from '../../src/rules';

export interface Deeds {
  founded: number;
  taken: number;
  researched: number;
  designs: number;
  ships: number;
  battles: number;
  won: number;
  trades: number;
  treaties: number;
}

/** Whether the player has won; nothing when neither side has. */
export type BattleEnd = boolean | null;

export interface Chronicle {
  readonly deeds: Deeds;
  /** Looks at the open party, once a year, and takes down how the battles shown so far have ended. */
  note(battles: readonly BattleEnd[]): void;
}

export function keepChronicle(): Chronicle {
  const deeds: Deeds = {
    founded: 0,
    taken: 0,
    researched: 0,
    designs: 0,
    ships: 0,
    battles: 0,
    won: 0,
    trades: 0,
    treaties: 0,
  };
  const ships = new Set<string>();
  let owners = new Map<StarId, Seat | null>();
  let friends = new Set<Seat>();
  return {
    deeds,
    note(battles) {
      const me = humanPlayer();
      for (const { id } of owners.size ? playerColonies(me.id) : []) {
        const former = owners.get(id);
        if (former === null) deeds.founded++;
        else if (former !== me.id) deeds.taken++;
      }
      for (const { id } of playerShips(me.id)) {
        if (owners.size && !ships.has(id)) deeds.ships++;
        ships.add(id);
      }
      deeds.battles = battles.length;
      deeds.won = battles.filter(Boolean).length;
      const now = realPlayers().filter(({ id }) => diploTreaty(me.id, id));
      deeds.treaties += now.filter(({ id }) => !friends.has(id)).length;
      deeds.researched = me.sciCompleted.length;
      friends = new Set(now.map(({ id }) => id));
      owners = new Map(G.galaxy.stars.map(({ id, ownerId }) => [id, ownerId]));
    },
  };
}
