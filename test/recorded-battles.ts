/** A dozen battles as the rules record them, one of each kind that the battle screen plays. */
import {
  type BattleReport,
  type Blueprint,
  defaultSettings,
  G,
  HULLS,
  host,
  makeShip,
  markContact,
  mulberry32,
  newGame,
  pirateSide,
  runBattle,
  runNeutralClash,
  SETTINGS_KEY,
  type Seat,
  type Settings,
  type Ship,
  type ShipSnapshot,
  SLOT_KEY,
  SpatialCombat,
  type Star,
  setDiploState,
  slotKey,
  withRandom,
  встречныеБои,
  завестиРой,
} from '../src/rules';
import { memoryStore } from './headless';

const HUMAN = 0;
const [ZEVRAN, HARUND, VEX, KROGAN, SYLPH] = [1, 2, 3, 4, 5];
const SEED = 21;
const [LASERS, MINES, DOME] = [10, 16, 17];

interface Squad {
  readonly hull: number;
  readonly weapon: number | null;
  readonly count: number;
}

const squad = (hull: number, weapon: number, count: number): Squad => ({ hull, weapon, count });
/** Ships of every class, as a grown power sends them. */
const fleet = (weapon: number, size: number): Squad[] => [
  squad(1, weapon, size),
  squad(2, weapon, size),
  squad(8, weapon, size),
  squad(3, weapon, Math.ceil(size / 2)),
  squad(7, weapon, Math.ceil(size / 4)),
];
const SETTLER: Squad = { hull: 5, weapon: null, count: 1 };

/** Each leaves the party in which it was fought open. */
export const BATTLES: Readonly<Record<string, () => BattleReport>> = {
  duel: () => atFreeStar(HUMAN, [squad(1, 0, 1)], ZEVRAN, [squad(1, 104, 1)]),
  'sixty ships': () => atFreeStar(HUMAN, fleet(3, 16), HARUND, fleet(2, 16)),
  beams: () => atFreeStar(VEX, fleet(112, 3), HUMAN, fleet(15, 3)),
  'settlers taken': () => atFreeStar(HUMAN, fleet(9, 3), SYLPH, [squad(1, 106, 2), { ...SETTLER, count: 2 }]),
  siege: () => atColony(HUMAN, [...fleet(100, 6), SETTLER], KROGAN, fleet(102, 4), [LASERS, DOME]),
  'lost colony': () =>
    atColony(ZEVRAN, [...fleet(104, 7), SETTLER], HUMAN, [...fleet(100, 2), SETTLER], [DOME]),
  'held colony': () => atColony(HARUND, fleet(114, 2), HUMAN, fleet(100, 5), [LASERS, MINES, DOME]),
  'sixty ships at a colony': () => atColony(HUMAN, fleet(100, 11), SYLPH, fleet(106, 9), [LASERS]),
  'bare colony': () => atColony(HUMAN, fleet(7, 3), VEX, [], [LASERS]),
  swarm: () => atColony('swarm', [squad(2, 7, 8), squad(3, 7, 4)], HUMAN, fleet(100, 4), [DOME]),
  pirates: () => atColony('pirates', [squad(1, 4, 3), squad(2, 4, 2)], HUMAN, fleet(100, 2), []),
  'head-on': () => onTheWay(HUMAN, fleet(100, 4), ZEVRAN, fleet(104, 3)),
  old: () => withoutRecord(atFreeStar(HUMAN, fleet(4, 3), KROGAN, fleet(102, 2))),
};

export function recordBattles(): Record<string, BattleReport> {
  return Object.fromEntries(Object.entries(BATTLES).map(([name, fight]) => [name, fight()]));
}

/** What the browser keeps of a party in which the battle waits to be shown. A save would drop its long record. */
export function battleWaits(name: string, settings: Partial<Settings> = {}): Record<string, string> {
  BATTLES[name]();
  return {
    [slotKey(0)]: JSON.stringify(G),
    [SLOT_KEY]: '0',
    [SETTINGS_KEY]: JSON.stringify({ ...defaultSettings(), боиПоказ: 'экран', ...settings }),
  };
}

function atFreeStar(
  attacker: Seat,
  attackers: readonly Squad[],
  defender: Seat,
  defenders: readonly Squad[],
): BattleReport {
  return fight((star) => {
    Object.assign(star, { ownerId: null, colony: null });
    runNeutralClash(star, [defender, attacker], {
      [attacker]: launch(attacker, star, attackers),
      [defender]: launch(defender, star, defenders),
    });
  });
}

function atColony(
  attacker: Seat | 'swarm' | 'pirates',
  attackers: readonly Squad[],
  defender: Seat,
  defenders: readonly Squad[],
  buildings: number[],
): BattleReport {
  return fight(() => {
    G.бойТиками = true;
    const star = G.galaxy.stars.find(({ ownerId, colony }) => colony && ownerId === defender)!;
    Object.assign(star.colony!, { buildings, pop: 40 });
    const seat =
      attacker === 'swarm' ? завестиРой().id : attacker === 'pirates' ? pirateSide()!.id : attacker;
    runBattle(star, launch(seat, star, attackers), launch(defender, star, defenders));
  });
}

/** Two fleets fly toward each other on one lane. */
function onTheWay(seat: Seat, ships: readonly Squad[], other: Seat, others: readonly Squad[]): BattleReport {
  return fight((from) => {
    const to = G.galaxy.stars.find((star) => star !== from && !star.colony)!;
    setDiploState(seat, other, 'war');
    const dist = Math.hypot(to.x - from.x, to.y - from.y);
    const travel = { fromId: from.id, toId: to.id, dist, progress: dist * 0.6, effSpeed: 40, шагГода: 40 };
    for (const ship of launch(seat, from, ships)) ship.travel = { ...travel } as Ship['travel'];
    for (const ship of launch(other, to, others)) {
      ship.travel = { ...travel, fromId: to.id, toId: from.id } as Ship['travel'];
    }
    встречныеБои();
  });
}

/** Each battle has a party of its own. `begin` gets a free star with worlds. */
function fight(begin: (star: Star) => void): BattleReport {
  host.store = memoryStore();
  newGame({ race: 'terran', opponents: 6, size: 'medium', seed: SEED });
  G.turn = 220;
  for (const star of G.galaxy.stars) star.explored[HUMAN] = true;
  for (const { id } of G.players) if (id !== HUMAN) markContact(HUMAN, id);
  G.встречиЖдут = [];
  const free = G.galaxy.stars.find(({ colony, visual }) => !colony && (visual?.planets.length ?? 0) > 2)!;
  withRandom(mulberry32(SEED), () => begin(free));
  return G.battleReports[0];
}

function launch(owner: Seat, star: Star, squads: readonly Squad[]): Ship[] {
  const ships = squads.flatMap(({ hull, weapon, count }) => {
    const design = designOf(hull, weapon);
    return Array.from({ length: count }, () => makeShip(owner, design, star.id));
  });
  G.ships.push(...ships);
  return ships;
}

/** As many guns as the hull bears; without a weapon a ship of settlers. */
function designOf(hullId: number, weapon: number | null): Blueprint {
  const { size } = HULLS.find(({ id }) => id === hullId)!;
  const fitted = SpatialCombat.fit({
    id: 1,
    side: 0,
    size,
    weapon: weapon ?? 0,
    engineId: 3,
    armorId: 3,
    plates: 2,
  });
  const { engineId, engineCount, armorId, plates, weapons } = fitted;
  return {
    id: `bp_${hullId}`,
    name: `ТИП ${hullId}`,
    hullId,
    engineId,
    engineCount,
    armorId,
    armorCount: plates,
    weaponId: weapon ?? 0,
    weaponCount: weapon === null ? 0 : weapons.length,
    colonizer: weapon === null,
  };
}

/** As a save from before battles kept a record holds it. */
function withoutRecord(report: BattleReport): BattleReport {
  const bare = (ship: object) => {
    const { hpAfter: _hp, destroyed: _fate, captured: _owner, ...rest } = ship as Partial<ShipSnapshot>;
    return rest as ShipSnapshot;
  };
  const { replay: _replay, ...rest } = report;
  return {
    ...rest,
    attackerShips: report.attackerShips.map(bare),
    defenderShips: report.defenderShips.map(bare),
  } as BattleReport;
}
