/** The powers of a new party: races, directions, names and colours of every seat. */

import { RACES, type Race, raceById, SPEC_LIST, SPECS } from '../content';
import { defaultBlueprints } from '../fleet';
import { mulberry32, noNeglect, pick, random, перемешатьС } from '../state';
import type { Difficulty, Player, Seat } from '../state/party-records';

/** A human seat of a network party, in room order. */
export interface NetworkSeat {
  раса?: string;
  spec?: string;
  имя?: string;
  цвет?: string;
}

/** The host's wish for a computer seat. */
export interface BotOrder {
  раса?: string | null;
  сложность?: Difficulty | null;
}

/** What the seats of a party are made from. */
export interface SeatOptions {
  corpName?: string;
  race?: string;
  spec?: string;
  color?: string;
  opponents: number;
  живыхМест?: number;
  места?: readonly NetworkSeat[] | null;
  боты?: readonly BotOrder[] | null;
}

export const PLAYER_COLORS: readonly string[] = [
  '#4fd0ff',
  '#ff5f6b',
  '#ffc94d',
  '#6fe08a',
  '#c792ff',
  '#ff9a4d',
  '#4dffb3',
];
const PARTY_COLOURS: readonly string[] = [...PLAYER_COLORS, '#ff7ad9', '#9fb4ff'];

/** The most powers: as many as there are races, which computer powers never share. */
export const ПРЕДЕЛ_ДЕРЖАВ = 8;
const TREASURY = 450;
const PIRATE_COLOR = '#9aa4b8';
const NAME_SUFFIXES = ['II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII'];
/** How often a computer power follows its race's own direction. */
const OWN_DIRECTION_CHANCE = 0.6;
const RIVAL_SEED = 0x5bd1e995;

/** The rivals a seed gives, also on the setup screen: draws nothing from the global source. */
export function расыСоперников(seed: number, myRaceId: string | null | undefined, n: number): Race[] {
  const others = RACES.filter(({ id }) => id !== myRaceId);
  const shuffled = перемешатьС(others, mulberry32((seed >>> 0) ^ RIVAL_SEED));
  return Array.from({ length: n }, (_, i) => shuffled[i % shuffled.length]);
}

/** The colours that the rivals of a party played alone will have, in the order of their seats. */
export function rivalColours(own: string, rivals: number): string[] {
  return PARTY_COLOURS.filter((colour) => colour !== own).slice(0, rivals);
}

/** How many powers get a capital. */
export function powerCount({ opponents, места }: SeatOptions): number {
  const wished = Math.floor(Number(opponents)) || 0;
  return Math.min(ПРЕДЕЛ_ДЕРЖАВ, Math.max(1, wished + 1, места?.length ?? 1));
}

/** Human seats first, then computer powers, then the pirates. */
export function seatPowers(options: SeatOptions, seed: number): Player[] {
  const powers = powerCount(options);
  const firstRace = raceById(options.race ?? 'terran').id;
  const players = [firstSeat(options)];
  if (options.места?.length) seatNetworkPlayers(players, options.места);

  const humans = players.length;
  const raceHeld = new Set(players.map(({ race }) => race));
  const rivals = расыСоперников(seed, firstRace, powers - 1).filter(({ id }) => !raceHeld.has(id));
  for (let id = humans; id < powers; id++) {
    const order = options.боты?.[id - humans];
    const wish = order?.раса ? RACES.find((race) => race.id === order.раса) : undefined;
    const race = [wish, ...rivals, ...RACES].find((each) => each && !raceHeld.has(each.id)) ?? RACES[0];
    raceHeld.add(race.id);
    players.push(computerPower(id, race, order, players));
  }
  players.push(makePirates(players.length));
  return players;
}

/** The pirates' power at this seat. */
export function makePirates(id: Seat): Player {
  return {
    id,
    isAI: false,
    isPirate: true,
    name: 'ПИРАТЫ',
    spec: 'VOEN',
    race: null,
    color: PIRATE_COLOR,
    money: 0,
    ...startingFields('pirate'),
    sciNeglect: noNeglect(),
  };
}

function firstSeat({ corpName, race, spec, color }: SeatOptions): Player {
  const own = raceById(race ?? 'terran');
  return humanPower(0, own, corpName || 'ЛЮДИ', directionOf(spec, own), color || own.color);
}

/** The first entry describes seat 0, every other one adds a seat. */
function seatNetworkPlayers(players: Player[], seats: readonly NetworkSeat[]): void {
  players.length = 0;
  seats.forEach((seat, id) => {
    const race = raceById(seat.раса ?? 'terran');
    const name = freeName(seat.имя || (id === 0 ? race.name : ''), players);
    const color = freeColor(seat.цвет || (id === 0 ? race.color : undefined), players);
    players.push(humanPower(id, race, name, directionOf(seat.spec, race), color));
  });
}

function humanPower(id: Seat, race: Race, name: string, spec: string, color: string): Player {
  return {
    id,
    isAI: false,
    name,
    spec,
    race: race.id,
    color,
    money: TREASURY,
    ...startingFields(race.id),
    sciNeglect: noNeglect(),
  };
}

function computerPower(
  id: Seat,
  race: Race,
  order: BotOrder | undefined,
  players: readonly Player[],
): Player {
  const schools = race.schools?.length ? race.schools : SPEC_LIST;
  const spec = random() < OWN_DIRECTION_CHANCE ? race.spec : pick(schools);
  return {
    id,
    isAI: true,
    name: freeName(race.name, players),
    spec,
    race: race.id,
    difficulty: order?.сложность ?? null,
    color: freeColor(undefined, players),
    money: TREASURY,
    ...startingFields(race.id),
  };
}

function startingFields(race: string) {
  return {
    research: 0,
    alive: true,
    blueprints: defaultBlueprints(race),
    score: 0,
    sciCompleted: [],
    sciActive: null,
    sciProgress: 0,
    theorySplit: 50,
    catAlloc: [1, 1, 1, 1, 1],
    catPoints: [0, 0, 0, 0, 0],
    theoryLevel: 0,
    theoryProgress: 0,
    doctrines: [],
  } satisfies Partial<Player>;
}

function directionOf(wish: string | undefined, race: Race): string {
  if (wish && Object.hasOwn(SPECS, wish)) return wish;
  return race.spec ?? 'UNIV';
}

/** The wished colour, unless one of these has it already. */
export function freeColor(wish: string | undefined, players: readonly Pick<Player, 'color'>[]): string {
  const held = new Set(players.map(({ color }) => color));
  if (wish && !held.has(wish)) return wish;
  return PARTY_COLOURS.find((color) => !held.has(color)) ?? wish ?? PARTY_COLOURS[0];
}

function freeName(wish: string, players: readonly Player[]): string {
  const base = wish || 'ДЕРЖАВА';
  const held = new Set(players.map(({ name }) => name));
  if (!held.has(base)) return base;
  const suffix = NAME_SUFFIXES.find((each) => !held.has(`${base} ${each}`));
  if (suffix) return `${base} ${suffix}`;
  let n = 9;
  while (held.has(`${base} ${n}`)) n++;
  return `${base} ${n}`;
}
