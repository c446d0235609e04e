/*
 * Each order here goes by its name through `orderNamed` to its entry, with a seat, raw data and an
 * environment. What it did is then read from the party itself, or from the text of the whole party
 * where nothing at all may change. A small party is made anew before each test, so tests share
 * nothing, but the steps within one build on each other. Many tests write straight into the party
 * to set their scene. `withRandom` fixes the draw where a power's answer hangs on chance.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { BUILDINGS, PRACTICAL_POOL, type ResearchItem } from '../content';
import { areConvoysOn, completeQueue, idlePeople, isResearchable } from '../economy';
import { canModernize, findOffer, markContact, modernizeCost, setDiploState } from '../fleet';
import { host } from '../host';
import { dist, G, playerColonies, playerShips, withRandom } from '../state';
import { newGame } from './new-party';
import { orderEnvironment, orderNamed, ПРИКАЗЫ_ИГРЫ } from './orders';
import { partyText } from './saves';

/**
 * The data is loosely typed on purpose, so that wrong types and missing fields can be sent as a
 * client might. The environment is made for each call, so it holds the party open at that moment.
 * Tests that need `leaveOut`, `number` or `isAhead` call `orderNamed` themselves.
 */
const order = (name: string, data: Record<string, unknown>, seat = 0) =>
  orderNamed(name)!(seat, data, orderEnvironment());
/**
 * Found by its effect instead of a fixed id, so the refit tests hold if the buildings are
 * renumbered.
 */
const REPAIR_YARD = BUILDINGS.find(({ eff }) => eff.repairMult)!.id;
const home = (seat = 0) => playerColonies(seat)[0];

beforeEach(() => {
  host.store = memoryStore();
  newGame({ size: 'small', opponents: 2, seed: 5, места: [{}, {}], живыхМест: 2 });
  // Seat 0 has to have met both powers, or its orders of war and peace would change nothing.
  for (const id of [1, 2]) markContact(0, id);
});

test('only orders can be called by name', () => {
  // A plain object would inherit `constructor` and hand it out as if it were an order; the table
  // is made without a prototype.
  expect([orderNamed('constructor'), orderNamed('флот')]).toEqual([undefined, ПРИКАЗЫ_ИГРЫ.флот]);
});

test('a fleet order moves the seat’s own ships as far as they reach', () => {
  const ids = [playerShips(0)[0].id, playerShips(1)[0].id];
  // The star at the other end of a lane from home. Lanes that don't touch home give null, which
  // `find(Boolean)` passes over.
  const near = G.galaxy.links
    .map(({ a, b }) => (a === home().id ? b : b === home().id ? a : null))
    .find(Boolean);
  // The three failures come in the order of the checks: ownership first, then the star, then
  // reach. An unknown star has no answer of its own and gives undefined.
  expect(order('флот', { корабли: [ids[1]], куда: near })).toEqual({ ошибка: 'не ваши корабли' });
  expect(order('флот', { корабли: ids, куда: 'nowhere' })).toBeUndefined();
  const far = [...G.galaxy.stars].sort((a, b) => dist(home(), b) - dist(home(), a))[0].id;
  expect(order('флот', { корабли: ids, куда: far })).toEqual({ ошибка: 'слишком далеко' });
  // Two ships are named but one is counted, as the other seat's ship is dropped before the fleet
  // is sent.
  expect(order('флот', { корабли: ids, куда: near })).toEqual({ ушло: 1 });
  expect(playerShips(1)[0].travel).toBeNull();
});

test.each([0, 1])('a fleet gathers where all but %d of its ships stand already', (away) => {
  const fleet = playerShips(0);
  for (const ship of fleet.slice(0, away)) {
    // Moves the ship one lane away by writing its place, with no travel, so that it is parked
    // elsewhere when the order comes.
    const lane = G.galaxy.links.find(({ a, b }) => a === home().id || b === home().id)!;
    ship.locationStarId = lane.a === home().id ? lane.b : lane.a;
  }
  const leaveOut = vi.fn();
  const gather = { корабли: fleet.map(({ id }) => id), куда: home().id };
  // Ships already there count as having followed. With none away, `sent` is empty, yet the answer
  // is 0 and not that the star is too far; with one away, 1 sent and the rest standing there add
  // up to all that were named, so nothing is told.
  expect(orderNamed('флот')!(0, gather, { ...orderEnvironment(), leaveOut })).toEqual({ ушло: away });
  expect(leaveOut).not.toHaveBeenCalled();
});

test('a colony is kept by its owner alone, within its people', () => {
  const colony = home().colony!;
  const звезда = home().id;
  // `starRef` leads from the colony back to its star, so it is left out of the copy and of the
  // comparison.
  const before = structuredClone({ ...colony, starRef: undefined });
  order('хозяйство', { звезда, налог: 50, alloc: { farm: 1, ind: 1, sci: 1, mine: 1 } }, 1);
  // One worker more than there are people. The next order adds up to 0, well within them, and is
  // still refused for its negative part.
  order('доли', { звезда, alloc: { farm: colony.pop, ind: 1 } });
  order('доли', { звезда, alloc: { farm: -1, ind: 1 } });
  expect({ ...colony, starRef: undefined }).toEqual(before);
  // 5.9 loses its fraction, '2' is read as a number, and infinity and the absent `mine` become 0.
  order('доли', { звезда, alloc: { farm: 5.9, ind: '2', sci: Number.POSITIVE_INFINITY } });
  expect(colony.alloc).toEqual({ farm: 5, ind: 2, sci: 0, mine: 0 });
  order('налог', { звезда, ставка: 80 });
  expect(colony.tax).toBe(60);
  // Text that is no number counts as 0 and does not leave the old tax of 60 standing.
  order('налог', { звезда, ставка: 'много' });
  expect(colony.tax).toBe(0);
  // Without a star the order is about the whole power, so both values are kept by seat; -3 is
  // raised to 0.
  order('хозяйство', { автонайм: false, пределКонвоев: -3 });
  expect([G.autoStaffМеста, G.convoyLimitМеста]).toEqual([{ 0: false }, { 0: 0 }]);
});

test('what the player has not changed stays, with the people hired meanwhile', () => {
  const [first] = playerColonies(0);
  const colony = first.colony!;
  const звезда = first.id;
  Object.assign(colony, { pop: 12, alloc: { farm: 6, ind: 4, sci: 2, mine: 0 } });
  order('хозяйство', { звезда, налог: 40 });
  expect([colony.tax, colony.alloc]).toEqual([40, { farm: 6, ind: 4, sci: 2, mine: 0 }]);
  // Leaves 6 + 1 + 2 = 9 of 12 people at work. The 99 asked for next is then cut to the 5 that
  // farm and industry leave over.
  order('хозяйство', { звезда, workers: { ind: 1 } });
  order('хозяйство', { звезда, workers: { sci: 99 } });
  expect(colony.alloc).toEqual({ farm: 6, ind: 1, sci: 5, mine: 0 });
  // All 12 were at work, so the newcomer is the one idle person whom the mix has to place.
  colony.pop++;
  order('хозяйство', { звезда, mix: 'ind' });
  expect(idlePeople(colony)).toBe(0);
  const { tax } = home(1).colony!;
  order('хозяйство', { taxEverywhere: 80 });
  expect([colony.tax, home(1).colony!.tax]).toEqual([60, tax]);
});

test('a job that has ended is neither cancelled nor paid, nor is the one alike that runs by then', () => {
  const [player] = G.players;
  const colony = home().colony!;
  const звезда = home().id;
  player.money = 5000;
  // Two jobs alike but for the order number, which `queueProject` writes on the project it has
  // just added.
  for (const number of [1, 2]) {
    orderNamed('очередь')!(0, { звезда, вид: 'houses' }, { ...orderEnvironment(), number });
  }
  const job = { ...colony.queue! };
  // Stock and years are both brought up to what the job needs, so that `completeQueue` ends it and
  // the second one starts.
  Object.assign(colony, { stock: job.work });
  colony.queue!.elapsed = job.minYears;
  completeQueue(colony, player);
  const before = partyText(G);
  order('снятьОчередь', { звезда, job });
  order('ускорить', { звезда, job });
  expect(partyText(G)).toBe(before);
  order('ускорить', { звезда, job: { ...colony.queue } });
  expect(colony.queue!.ускорено).toBe(true);
  // As older clients name it.
  order('снятьОчередь', { звезда });
  expect(colony.queue).toBeNull();
});

test('a cancelled job pays back all it cost', () => {
  const colony = home().colony!;
  const money = G.players[0].money;
  // The refund is the cost and the extra payment together: 120 + 75 = 195. The waiting project
  // does not move up at once.
  colony.queue = { kind: 'building', cost: 120, доплата: 75 } as never;
  colony.queued = [{ kind: 'houses' }] as never;
  order('снятьОчередь', { звезда: home().id });
  expect(G.players[0].money).toBe(money + 195);
  expect([colony.queue, colony.queued.length]).toEqual([null, 1]);
});

test('weights of science fields stay within bounds', () => {
  // One case for each bound: too large becomes 100, negative and unreadable become 0, and 2.7
  // becomes 2.
  order('наука', { области: [1e308, -1, 'x', 2.7, 0] });
  expect(G.players[0].catAlloc).toEqual([100, 0, 0, 2, 0]);
});

test('peace takes the other side', () => {
  const peace = (кому: number, seat = 0) =>
    order('дипломатия', { кому, состояние: 'peace', причина: '<img> ok' }, seat);
  const state = (pair: string) => G.diplo?.[pair]?.state;
  setDiploState(0, 2, 'war');
  withRandom(
    () => 0.999,
    () => peace(2),
  );
  expect([state('0|2'), G.toastQueue.at(-1)]).toMatchObject(['war', { data: { кому: 0 } }]);
  expect(G.toastQueue.at(-1)!.text).toContain(G.players[2].name);
  withRandom(
    () => 0,
    () => peace(2),
  );
  expect(state('0|2')).toBe('war');

  const { money } = G.players[0];
  // One more than the player has, so asking for peace can't pay it. The demand stays, and with its
  // sum lowered to 100 the same request pays it and ends the war.
  G.diploOffers = [{ fromId: 2, toId: 0, kind: 'tribute', sum: money + 1, year: 2500 }];
  peace(2);
  expect(state('0|2')).toBe('war');
  G.diploOffers[0].sum = 100;
  peace(2);
  expect([state('0|2'), G.players[0].money]).toEqual(['peace', money - 100]);

  order('дипломатия', { кому: 1, состояние: 'war' });
  // The answer comes when no offer stands, so it must not turn into an offer of seat 0's own. The
  // plain request after it does, and peace follows once seat 1 asks too.
  order('дипломатия', { кому: 1, состояние: 'peace', isAnswer: true });
  expect(findOffer(0, 1)).toBeUndefined();
  peace(1);
  expect(state('0|1')).toBe('war');
  peace(0, 1);
  expect(state('0|1')).toBe('peace');
});

test('ahead of the server, an offer of peace stands until the other side has spoken', () => {
  setDiploState(0, 2, 'war');
  const ask = () =>
    orderNamed('дипломатия')!(0, { кому: 2, состояние: 'peace' }, { ...orderEnvironment(), isAhead: true });
  // Even with the draw fixed at 0 the answer is left open: the war goes on and the request is kept
  // as an offer.
  withRandom(() => 0, ask);
  expect([G.diplo?.['0|2']?.state, findOffer(0, 2)]).toMatchObject(['war', { kind: 'peace' }]);
});

test('nobody declares war on a power never met, or asks it for peace', () => {
  G.contacts = {};
  const before = partyText(G);
  order('дипломатия', { кому: 2, состояние: 'war' });
  expect(partyText(G)).toBe(before);
  setDiploState(0, 2, 'war');
  const atWar = partyText(G);
  order('дипломатия', { кому: 2, состояние: 'peace' });
  expect(partyText(G)).toBe(atWar);
});

test('a malformed design is never kept, and two stock ones always are', () => {
  const player = G.players[0];
  const [scout] = player.blueprints;
  const kept = player.blueprints.length;
  // The foreign `ownerId` checks that a kept design gets the seat of its sender instead.
  const design = { ...scout, id: 'bp_new', ownerId: 1 };
  // Each entry spoils one field of a good design. A count written as text is refused here, and a
  // name of 500 characters is beyond the 200 that `text` lets through.
  for (const fault of [
    { engineCount: 1.5 },
    { weaponCount: '7' },
    { weaponId: 999 },
    { hullId: 5 },
    { name: 'x'.repeat(500) },
  ]) {
    order('чертёж', { чертёж: { ...design, ...fault } });
  }
  expect(player.blueprints).toHaveLength(kept);
  order('чертёж', { чертёж: { ...design, weaponCount: 9999, name: '<b>НОЖ</b>' } });
  // Only the angle brackets are taken out of the name, so the letters and the slash of the tags
  // remain.
  expect(player.blueprints.at(-1)).toMatchObject({ id: 'bp_new', name: 'bНОЖ/b', ownerId: 0 });
  order('чертёжУбрать', { id: 'bp_new' });
  order('чертёжУбрать', { id: 'bp_scout' });
  expect(player.blueprints.map(({ id }) => id)).toContain('bp_scout');
  expect(player.blueprints).toHaveLength(kept);
});

test('a waiting project is paid back to its owner alone, wherever it stands by then', () => {
  const colony = home().colony!;
  const money = G.players[0].money;
  const wait = (refId: number, paid: number) =>
    ({ kind: 'building', refId, blueprintId: null, paid }) as const;
  colony.queued = [wait(3, 40), wait(4, 70), wait(6, 90)];
  const project = wait(4, 70);
  order('cancelWaiting', { звезда: home().id, project }, 1);
  // The sum paid is part of what must match, so a client can't name its own refund.
  order('cancelWaiting', { звезда: home().id, project: wait(4, 7_000_000) });
  order('cancelWaiting', { звезда: home().id, project: null });
  expect([colony.queued.length, G.players[0].money]).toEqual([3, money]);
  order('cancelWaiting', { звезда: home().id, project });
  // Sent twice, as a repeated click would: the second finds no such project, and the 70 come back
  // once.
  order('cancelWaiting', { звезда: home().id, project });
  expect([colony.queued.map(({ refId }) => refId), G.players[0].money]).toEqual([[3, 6], money + 70]);
});

test('a colony is given up by its owner alone, and never the last', () => {
  order('abandonColony', { звезда: home().id });
  expect(playerColonies(0)).toHaveLength(1);
  const second = G.galaxy.stars.find(({ ownerId }) => ownerId === null)!;
  second.ownerId = 0;
  // The copy needs the id of its own star, and must not keep a link to the star it was copied
  // from.
  second.colony = { ...structuredClone({ ...home().colony!, starRef: undefined }), starId: second.id };
  order('abandonColony', { звезда: second.id }, 1);
  expect(second.ownerId).toBe(0);
  order('abandonColony', { звезда: second.id });
  expect([second.ownerId, second.colony]).toEqual([null, null]);
});

test('research waits in the order of the seat, and only what is open to it; with none under way it begins', () => {
  const [player] = G.players;
  player.theoryLevel = 8;
  const open = PRACTICAL_POOL.filter((item) => isResearchable(player, item));
  const item = ({ type, id }: ResearchItem) => ({ разработка: { type, id } });
  const closed = PRACTICAL_POOL.at(-1)!;
  // The first begins at once, the next two wait, and the repeated and the closed one are left out.
  for (const each of [open[0], open[1], open[2], open[2], closed]) order('queueResearch', item(each));
  const [first, ...others] = open.slice(0, 3).map(({ type, id }) => ({ type, id }));
  expect(player).toMatchObject({ sciActive: first, sciQueued: others });
  order('dropResearch', item(closed));
  order('dropResearch', item(open[1]));
  expect(player.sciQueued).toHaveLength(1);
});

test('a refused tribute means war, and an unpaid one never peace', () => {
  const demand = () => {
    setDiploState(0, 2, 'peace');
    G.diploOffers = [{ fromId: 2, toId: 0, kind: 'tribute', sum: 1e9, year: 2500 }];
  };
  demand();
  // The demand is addressed to seat 0, so a refusal by seat 1 leaves it standing.
  order('refuseOffer', { кому: 2 }, 1);
  expect(G.diploOffers).toHaveLength(1);
  order('refuseOffer', { кому: 2 });
  expect([G.diploOffers, G.diplo?.['0|2']?.state]).toEqual([[], 'war']);
  G.diploOffers = [{ fromId: 2, toId: 0, kind: 'tribute', sum: 1e9, year: 2500 }];
  withRandom(
    () => 0,
    () => order('дипломатия', { кому: 2, состояние: 'peace' }),
  );
  expect(G.diplo?.['0|2']?.state).toBe('war');
});

test('trade, refits and convoys follow the seat’s own order', () => {
  const [player, other] = G.players;
  home().colony!.res.metal = 10;
  const { money } = player;
  order('торговля', { ресурс: 'metal', сколько: 4, покупка: false });
  order('торговля', { ресурс: 'gold', сколько: 4, покупка: false });
  // A negative purchase must not work as a sale, so the metal stays at the 6 left by the first
  // order.
  order('торговля', { ресурс: 'metal', сколько: -4, покупка: true });
  expect([home().colony!.res.metal, player.money > money]).toEqual([6, true]);

  order('convoys', { isOn: false });
  // Anything but a boolean is ignored, so seat 1 keeps its convoys on.
  order('convoys', { isOn: 'no' }, 1);
  expect([areConvoysOn(0), areConvoysOn(1)]).toEqual([false, true]);

  const ship = playerShips(0).find(({ colonizer }) => !colonizer)!;
  home().colony!.buildings.push(REPAIR_YARD);
  const before = ship.blueprintSnapshot.id;
  order('refit', { корабли: [ship.id] }, 1);
  expect([ship.blueprintSnapshot.id, other.money]).toEqual([before, other.money]);
  player.money = 1e6;
  order('refit', { корабли: [ship.id] });
  expect(ship.blueprintSnapshot.id).not.toBe(before);
  expect(player.money).toBeLessThan(1e6);
});

test('a refit tells of ships that have left, and of those for which the money was short', () => {
  const [player] = G.players;
  home().colony!.buildings.push(REPAIR_YARD);
  const warship = playerShips(0).find(({ colonizer }) => !colonizer)!;
  const fleet = ['first', 'second'].map((id) => ({ ...structuredClone(warship), id }));
  G.ships = fleet;
  // The price of one refit, so each call below can pay for exactly one ship.
  const price = modernizeCost(player, canModernize(warship, player)!);
  const refit = (money: number, ids: readonly string[]) => {
    player.money = money;
    const told: string[] = [];
    const env = { ...orderEnvironment(), leaveOut: (why: string) => told.push(why) };
    orderNamed('refit')!(0, { корабли: ids }, env);
    return told;
  };
  expect(refit(price, ['first', 'second'])).toEqual(['хватило не на всё']);
  // One ship is still old and the money covers it, so the only thing told is that three were named
  // and two were found. By the last call nothing is old, and a refit with nothing to do is no
  // shortage.
  expect(refit(price, ['first', 'second', 'sold'])).toEqual(['не все корабли смогли его выполнить']);
  expect(refit(price, ['first', 'second'])).toEqual([]);
});
