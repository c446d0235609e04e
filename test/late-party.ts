/** A party in its late years, in which the player's realm is as large as one ever gets: for pictures and for timing. */
import { tИмя } from '../src/lang';
import {
  type Blueprint,
  BUILDINGS,
  claimRelic,
  G,
  type GameState,
  makeColony,
  makeShip,
  markContact,
  mulberry32,
  type Player,
  PRACTICAL_POOL,
  playerShips,
  raceById,
  researchItemKey,
  rollAdmiral,
  type Star,
  sendFleet,
  setDiploState,
  startQueue,
  withRandom,
  стартовоеРасселение,
} from '../src/rules';
import { playParty } from './headless';

const YEARS = 240;
const COLONIES = 40;
const SHIPS = 200;
const THEORY = 29;

export function lateParty(race = 'terran', seed = 5): GameState {
  const corpName = tИмя(raceById(race).name);
  playParty({
    seed,
    years: YEARS,
    race,
    corpName,
    opponents: 3,
    size: 'huge',
    playOn: true,
    victory: 'economy',
  });
  withRandom(mulberry32(seed), () => growRealm(G.players[0]));
  return G;
}

function growRealm(player: Player): void {
  player.theoryLevel = THEORY;
  player.money = 18_400;
  player.betrayals = 1;
  const known = PRACTICAL_POOL.filter(({ treq }) => treq < THEORY - 6);
  player.sciCompleted = known.map(({ type, id }) => researchItemKey(type, id));
  player.doctrines = player.doctrines.slice(0, 1);
  for (const { id } of G.players) if (id !== player.id) markContact(player.id, id);
  const own = starsOf(player.id);
  for (const star of roomFor(player).slice(0, COLONIES - own.length)) settle(star, player);
  const homes = starsOf(player.id);
  const designs = player.blueprints.filter(({ colonizer }) => !colonizer);
  for (let n = playerShips(player.id).length; n < SHIPS; n++)
    launch(player, designs[n % designs.length], homes[(n * n) % 9], n);
  const flying = playerShips(player.id).filter((_, n) => n % 5 === 0);
  for (const ship of flying) sendFleet([ship.id], homes[(flying.indexOf(ship) % 4) + 1].id);
  const [friend, enemy, blackmailer] = G.players.filter(
    ({ id, alive, isPirate }) => id && alive && !isPirate,
  );
  setDiploState(player.id, friend.id, 'peace', '');
  setDiploState(player.id, enemy.id, 'war', '');
  // The player has long answered all that.
  Object.assign(G, { встречиЖдут: [], toastQueue: [], forcedEvents: [], battleReports: [] });
  G.diploOffers = [
    { fromId: enemy.id, toId: player.id, kind: 'peace', sum: 0, year: 2499 + G.turn - 2 },
    { fromId: blackmailer.id, toId: player.id, kind: 'tribute', sum: 252, year: 2499 + G.turn - 8 },
  ];
}

/** Every star but one for each rival, and one that stays free. */
function roomFor(player: Player): Star[] {
  const kept = new Set([...G.players.map(({ id }) => id), null].map((seat) => starsOf(seat)[0]));
  const others = G.galaxy.stars.filter(({ ownerId }) => ownerId !== player.id);
  return others
    .filter((star) => !kept.has(star))
    .sort((a, b) => Number(a.colony !== null) - Number(b.colony !== null));
}

function starsOf(seat: number | null): Star[] {
  return G.galaxy.stars.filter(({ ownerId }) => ownerId === seat);
}

function settle(star: Star, player: Player): void {
  const colony = makeColony(star, player.id);
  const place = G.galaxy.stars.indexOf(star);
  colony.pop = 5 + (place % 14);
  colony.alloc = стартовоеРасселение(star, colony.pop - (place % 3 ? 0 : 2));
  colony.buildings = BUILDINGS.slice(0, 4 + (place % 18)).map(({ id }) => id);
  colony.morale = 20 + ((place * 37) % 80);
  colony.foodStock = place % 5 ? 30 : -8;
  star.colony = colony;
  star.ownerId = player.id;
  star.explored[player.id] = true;
  colony.starRef = star;
  if (star.artefact !== null) claimRelic(star, player);
  if (place % 4) startQueue(colony, 'houses');
}

function launch(player: Player, design: Blueprint, star: Star, n: number): void {
  const ship = makeShip(player.id, design, star.id);
  G.ships.push(ship);
  ship.exp = n % 9;
  if (n % 3 === 0) ship.hp = Math.max(1, Math.round(ship.maxHp * (0.2 + (n % 7) / 10)));
  if (n % 40 === 0) ship.admiral = rollAdmiral();
}
