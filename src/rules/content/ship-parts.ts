/** What ships are made of, apart from their weapons, and what it weighs. */
import type { Player } from '../state/party-records';
import type { ArmorType, EngineType, HullType, RaceId } from './rows';

export const HULLS: readonly HullType[] = [
  { id: 0, name: 'МИКРО', size: 50, cost: 8, treq: 0, legacyTreq: 0, colonizer: false },
  { id: 1, name: 'МАЛЫЙ', size: 120, cost: 20, treq: 0, legacyTreq: 0, colonizer: false },
  { id: 2, name: 'СРЕДНИЙ', size: 300, cost: 80, treq: 15, legacyTreq: 0, colonizer: false },
  { id: 3, name: 'БОЛЬШОЙ', size: 600, cost: 240, treq: 32, legacyTreq: 26, colonizer: false },
  { id: 4, name: 'ГИГАНТ', size: 1000, cost: 600, treq: 46, legacyTreq: 45, colonizer: false },
  { id: 5, name: 'КОЛОНИСТ', size: 500, cost: 150, treq: 0, legacyTreq: 0, colonizer: true },
  { id: 6, name: 'РЕЙДЕР', size: 220, cost: 55, treq: 9, legacyTreq: 0, colonizer: false, speedBonus: 0.35 },
  { id: 7, name: 'ДРЕДНОУТ', size: 1600, cost: 1100, treq: 58, legacyTreq: 56, colonizer: false },
  { id: 8, name: 'ЭСМИНЕЦ', size: 420, cost: 140, treq: 23, legacyTreq: 0, colonizer: false },
];

export const ENGINES: readonly EngineType[] = [
  // id, name, size, cost, power, lift, extra space, theory level, former level
  engine(0, 'АТОМНЫЙ', 25, 10, 1, 170, 0, 0, 0),
  engine(1, 'ТЕРМОЯДЕРНЫЙ', 15, 25, 2, 210, 0.1, 8, 13),
  engine(2, 'НЕЙТРОННЫЙ', 25, 60, 4, 320, 0.2, 24, 30),
  engine(3, 'ФОТОННЫЙ', 50, 90, 10, 500, 0.35, 39, 47),
  engine(4, 'АНТИГРАВ', 50, 130, 20, 720, 0.5, 52, 58),
  engine(5, 'СВЁРТКА', 45, 200, 38, 1000, 0.65, 60, 61),
];

export const ARMORS: readonly ArmorType[] = [
  { id: 0, name: 'СТАЛЬНАЯ', size: 15, cost: 7, protect: 2, treq: 0, legacyTreq: 0 },
  { id: 1, name: 'ТИТАНОВАЯ', size: 15, cost: 12, protect: 4, treq: 7, legacyTreq: 6 },
  { id: 2, name: 'БЕРИЛЛИЙ', size: 15, cost: 20, protect: 10, treq: 18, legacyTreq: 17 },
  { id: 3, name: 'АТОМНАЯ', size: 15, cost: 28, protect: 20, treq: 29, legacyTreq: 32 },
  { id: 4, name: 'КЛЕТОЧНАЯ', size: 15, cost: 35, protect: 26, treq: 38, legacyTreq: 33 },
  { id: 5, name: 'АНТИМАТЕРИЯ', size: 15, cost: 48, protect: 50, treq: 48, legacyTreq: 51 },
  { id: 6, name: 'НЕЙТРОНИЙ', size: 15, cost: 65, protect: 95, treq: 57, legacyTreq: 59 },
];

export const ВЕС_ОРУЖИЯ = 1; // weight per unit of weapon space in old parties, where mounts have no mass of their own
export const ВЕС_БРОНИ = 2; // weight per unit of armour space
export const ГРУЗ_КОРПУСА = 1.5; // a frame carries this many times the hull's size
export const ВЕС_ПЕРЕСЕЛЕНЦЕВ = 250; // what a colonizer hull carries besides its parts

/** Hulls that only some races may use, by hull id. */
export const РАСОВЫЕ_КОРПУСА: Readonly<Record<number, readonly RaceId[]>> = {};

export function корпусДоступен(hullId: number, raceId: string | null | undefined): boolean {
  const races: readonly string[] | undefined = РАСОВЫЕ_КОРПУСА[hullId];
  return !races || (raceId != null && races.includes(raceId));
}

/** The hulls a power may be offered. */
export function корпусаДержавы(player: Player | null | undefined): HullType[] {
  return HULLS.filter(({ id }) => корпусДоступен(id, player?.race));
}

/** A hull's own weight grows faster than its size. */
export function весКорпуса({ size }: Pick<HullType, 'size'>): number {
  return Math.floor(0.4 * size * Math.sqrt(size / 300) + 0.5);
}

function engine(
  id: number,
  name: string,
  size: number,
  cost: number,
  power: number,
  подъём: number,
  простор: number,
  treq: number,
  legacyTreq: number,
): EngineType {
  return { id, name, size, cost, power, подъём, простор, treq, legacyTreq };
}
