/**
 * Plays one party of computer powers and tells its story:
 * `npm run party -- --seed 7 --size huge --players 8 --difficulty hard --victory conquest --years 1000`
 */
import { parseArgs } from 'node:util';
import { applyDataLanguage, setLang, tИмя } from '../src/lang';
import {
  atWar,
  type Difficulty,
  findPracticalItem,
  G,
  gameYear,
  getStar,
  type Player,
  playerColonies,
  playerUpkeep,
  realPlayers,
  type Seat,
  type Ship,
  type ShipId,
  type StarId,
  warshipsCurrent,
  срокПрибытия,
  чистыйДоходДержавы,
} from '../src/rules';
import { playParty } from './headless';

const TABLE_EVERY = 50;
const THEORY_MILESTONE = 10;

const { values: args } = parseArgs({
  options: {
    seed: { type: 'string', default: '1' },
    size: { type: 'string', default: 'medium' },
    players: { type: 'string', default: '5' },
    difficulty: { type: 'string', default: 'normal' },
    victory: { type: 'string', default: 'conquest' },
    years: { type: 'string', default: '1000' },
  },
});

/** What the year before left, to tell what has changed. */
interface Memory {
  owners: Map<StarId, Seat | null>;
  relations: Map<string, string>;
  fallen: Set<Seat>;
  researched: Map<Seat, number>;
  theory: Map<Seat, number>;
  launches: Map<Seat, number | undefined>;
  ships: ReadonlyMap<ShipId, Whereabouts>;
}

interface Whereabouts {
  id: ShipId;
  owner: Seat;
  isFlying: boolean;
  /** Whether its flight ends within the coming year. */
  isNearlyThere: boolean;
  /** Where the ship stands or flies to. */
  starId: StarId | null | undefined;
}

let memory: Memory | null = null;

setLang('en');
applyDataLanguage();
const start = performance.now();
playParty({
  seed: Number(args.seed),
  corpName: 'TERRANS',
  size: args.size,
  opponents: Number(args.players) - 1,
  difficulty: args.difficulty as Difficulty,
  victory: args.victory,
  years: Number(args.years),
  onlyComputers: true,
  afterYear() {
    const now = remember();
    if (memory) for (const line of changes(memory, now)) console.log(`${gameYear(G.turn - 1)}  ${line}`);
    memory = now;
    if (G.turn % TABLE_EVERY === 0 || G.over) console.log(table());
  },
});
const seconds = ((performance.now() - start) / 1000).toFixed(1);
console.log(
  G.over ? `${nameOf(G.winnerId)} won: ${G.winReason}.` : 'Nobody has won.',
  `${G.turn - 1} years in ${seconds} s.`,
);

function remember(): Memory {
  const powers = realPlayers();
  return {
    owners: new Map(G.galaxy.stars.map(({ id, ownerId }) => [id, ownerId])),
    relations: new Map(Object.entries(G.diplo ?? {}).map(([pair, { state }]) => [pair, state])),
    fallen: new Set(powers.filter(({ alive }) => !alive).map(({ id }) => id)),
    researched: new Map(powers.map(({ id, sciCompleted }) => [id, sciCompleted.length])),
    theory: new Map(powers.map(({ id, theoryLevel }) => [id, Math.floor(theoryLevel / THEORY_MILESTONE)])),
    launches: new Map(powers.map(({ id, aiПлан }) => [id, aiПлан?.launchedTurn])),
    ships: new Map(G.ships.filter(({ colonizer }) => !colonizer).map((ship) => [ship.id, whereabouts(ship)])),
  };
}

function whereabouts(ship: Ship): Whereabouts {
  return {
    id: ship.id,
    owner: ship.ownerId,
    isFlying: Boolean(ship.travel),
    isNearlyThere: срокПрибытия(ship) <= 1,
    starId: ship.travel?.toId ?? ship.locationStarId,
  };
}

function changes(before: Memory, now: Memory): string[] {
  const lines = [...battles(before, now), ...lossesUnderway(before, now)];
  for (const [id, owner] of now.owners) {
    const former = before.owners.get(id) ?? null;
    if (owner === former) continue;
    const star = getStar(id)!.name;
    if (former === null) lines.push(`${nameOf(owner)} settles ${star}`);
    else if (owner === null) lines.push(`${nameOf(former)} loses ${star}`);
    else lines.push(`${nameOf(owner)} takes ${star} from ${nameOf(former)}`);
  }
  for (const [pair, state] of now.relations) {
    if (state === before.relations.get(pair)) continue;
    const [a, b] = pair.split('|').map(Number);
    lines.push(`${nameOf(a)} and ${nameOf(b)} ${state === 'war' ? 'go to war' : 'make peace'}`);
  }
  for (const power of realPlayers()) {
    const { targetId, launchedTurn, attackIds = [] } = power.aiПлан ?? {};
    if (launchedTurn && attackIds.length && launchedTurn !== before.launches.get(power.id)) {
      const target = getStar(targetId)!;
      // A world settled this year had no owner before.
      const owner = nameOf(before.owners.get(target.id) ?? now.owners.get(target.id) ?? null);
      lines.push(`${power.name} sends ${shipCount(attackIds.length)} against ${target.name} of ${owner}`);
    }
    if (now.fallen.has(power.id) && !before.fallen.has(power.id)) lines.push(`${power.name} has fallen`);
    for (const key of power.sciCompleted.slice(before.researched.get(power.id))) {
      lines.push(`${power.name} masters ${itemName(key)}`);
    }
    const theory = now.theory.get(power.id)!;
    if (theory > before.theory.get(power.id)!) {
      lines.push(`${power.name} reaches theory level ${theory * THEORY_MILESTONE}`);
    }
  }
  return lines;
}

/** Hostile ships that reached a colony in the year, and what was left of both sides. */
function battles(before: Memory, now: Memory): string[] {
  const lines: string[] = [];
  const later = now.ships;
  const count = (ships: readonly Whereabouts[]) => {
    return `${shipCount(ships.length)} (${ships.filter(({ id }) => !later.has(id)).length} lost)`;
  };
  for (const [starId, owner] of before.owners) {
    if (owner === null) continue;
    const here = [...before.ships.values()].filter((ship) => ship.starId === starId);
    // Pirates withdraw in the year of their raid, so a ship on another flight has arrived too.
    const isUnderway = (ship?: Whereabouts) => ship?.isFlying && ship.starId === starId;
    const arrived = here.filter(
      (ship) => isUnderway(ship) && !isUnderway(later.get(ship.id)) && !isLostUnderway(ship, later),
    );
    for (const attacker of new Set(arrived.map((ship) => ship.owner))) {
      if (attacker === owner || !atWar(attacker, owner)) continue;
      const attackers = arrived.filter((ship) => ship.owner === attacker);
      // Orders are given before fleets arrive, so a guard sent away in the year has missed the battle.
      const defenders = here.filter(
        ({ id, owner: seat, isFlying }) => seat === owner && !isFlying && !later.get(id)?.isFlying,
      );
      const place = `${getStar(starId)!.name} of ${nameOf(owner)}`;
      lines.push(`${nameOf(attacker)} attacks ${place}: ${count(attackers)} against ${count(defenders)}`);
    }
  }
  return lines;
}

/** Ships that fell far from any star, mostly to an enemy on the same route. */
function lossesUnderway(before: Memory, now: Memory): string[] {
  const losses = new Map<string, number>();
  for (const ship of before.ships.values()) {
    if (now.fallen.has(ship.owner) || !isLostUnderway(ship, now.ships)) continue;
    const route = `${nameOf(ship.owner)} loses ships on the way to ${getStar(ship.starId)!.name}`;
    losses.set(route, (losses.get(route) ?? 0) + 1);
  }
  return [...losses].map(([route, count]) => `${route}: ${count}`);
}

function isLostUnderway(ship: Whereabouts, later: ReadonlyMap<ShipId, Whereabouts>): boolean {
  return ship.isFlying && !ship.isNearlyThere && !later.has(ship.id);
}

function itemName(key: string): string {
  const [type, id] = key.split(':');
  return findPracticalItem(type, Number(id))?.name ?? key;
}

function table(): string {
  const head = [
    '',
    'colonies',
    'people',
    'warships',
    'money',
    'income',
    'upkeep',
    'theory',
    'score',
    '  at war with',
  ];
  const rows = realPlayers()
    .filter(({ alive }) => alive)
    .map(rowOf);
  const lines = [head, ...rows].map(([name, ...cells]) => {
    return name.padEnd(16) + cells.map((cell) => cell.padStart(10)).join('');
  });
  return `\n${gameYear(G.turn)}\n${lines.join('\n')}\n`;
}

function rowOf(power: Player): string[] {
  const colonies = playerColonies(power.id);
  const enemies = realPlayers().filter(({ id, alive }) => alive && atWar(power.id, id));
  const figures = [
    colonies.length,
    colonies.reduce((sum, { colony }) => sum + colony!.pop, 0),
    warshipsCurrent(power),
    power.money,
    чистыйДоходДержавы(power),
    playerUpkeep(power),
    power.theoryLevel,
    power.score,
  ];
  const wars = enemies.map(({ name }) => name.slice(0, 4)).join(' ');
  return [power.name, ...figures.map((figure) => String(Math.round(figure))), `  ${wars}`];
}

function shipCount(count: number): string {
  return count === 1 ? '1 ship' : `${count} ships`;
}

function nameOf(seat: Seat | null): string {
  return tИмя(G.players.find(({ id }) => id === seat)?.name ?? 'Nobody');
}
