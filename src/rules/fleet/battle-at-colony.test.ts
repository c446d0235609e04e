/*
 * Plays whole battles on a galaxy with one star and checks what they leave behind: the battle
 * report, the ships, the owner of the star and the messages. Before each test the star is opened
 * anew for seat 2, and a test that needs a human owner opens it again before parking ships,
 * because the helpers read the shared star at the moment they are called. The battles started
 * through the helper run on a fixed random seed, so their course repeats. Further tests call the
 * clash, the planetary defence, the bounty and the scene directly, without a full colony battle.
 */
import { beforeEach, expect, test } from 'vitest';
import { ADMIRAL_EXP, BUILDINGS } from '../content';
import { G, mulberry32, type Seat, type Star, withRandom } from '../state';
import { runBattle } from './battle-at-colony';
import { runNeutralClash } from './battle-neutral';
import { fightPlanetaryDefense } from './battle-planetary-defence';
import { battleSceneOf, battleShipSnapshot } from './battle-report';
import { платаЗаПиратов } from './battle-spoils';
import type { Ship } from './fleet-records';
import { FRIGATE, openGalaxy, PIRATES, park, SETTLERS } from './galaxy.fixture';

const HUMAN = 0;
const MINES = BUILDINGS.find(({ eff }) => eff.mineDamage)!.id;

let star: Star;
beforeEach(() => openWith(2));

/**
 * Empties the buildings so that a test adds the ones it needs itself, as the mine test does.
 */
function openWith(owner: Seat): void {
  [star] = openGalaxy([{ x: 0, owner, pop: 1 }]);
  star.colony!.buildings = [];
}

function battle(attackers: Ship[], defenders: Ship[]): void {
  withRandom(mulberry32(5), () => runBattle(star, attackers, defenders));
}

const [snapshotFields, strong] = [['hpAfter', 'destroyed', 'captured'], 400] as const;
/**
 * Changes the parked ships themselves, so the returned objects can be compared with G.ships later.
 * Hull and maximum are equal, so they arrive undamaged.
 */
const veterans = (owner: Seat, count: number) =>
  park(owner, star, count).map((ship) => Object.assign(ship, { hp: strong, maxHp: strong }));

test.each([true, false])('a human who loses his colony sees how, with ticks %s', (ticks) => {
  openWith(HUMAN);
  star.explored[HUMAN] = true;
  G.бойТиками = ticks;
  const settlers = park(HUMAN, star, 1, SETTLERS);
  const attackers = veterans(1, 8);
  const defenders = veterans(HUMAN, 1);
  battle(attackers, [...defenders, ...settlers]);

  expect(star.ownerId).toBe(1);
  expect(settlers[0]).toMatchObject({ ownerId: 1, exp: 0, hp: Math.round(settlers[0].maxHp / 2) });
  expect(
    G.messages.some(({ text }) => text.includes(': захвачено колонизаторов — 1. Прежний владелец: ')),
  ).toBe(true);
  const [report] = G.battleReports;
  // The tick battle fields the colony's defence as platforms, which runBattle appends to
  // defenderShips; defHasSatDefense is then false. The round battle returns no platforms, so the
  // flag stays true, and the tick fields are null.
  expect(report).toMatchObject({
    кому: [HUMAN],
    attackerId: 1,
    defenderId: HUMAN,
    outcome: 'attacker',
    capturedColonizers: 1,
    исходДвижка: ticks ? 'win' : null,
    заходов: ticks ? 1 : null,
    defHasSatDefense: !ticks,
  });
  expect(report.тики !== null).toBe(ticks);
  // The places follow the call: the warship was passed before the settlers, and platforms are
  // pushed behind both.
  expect(report.defenderShips[0]).toMatchObject({ hp: strong, hpAfter: 0, destroyed: true, captured: false });
  expect(report.defenderShips[1]).toMatchObject({ destroyed: false, captured: true });
  expect(report.defenderShips.some(({ sat }) => sat)).toBe(ticks);
  for (const field of snapshotFields) expect(report.attackerShips[0]).toHaveProperty(field);
  // Looks for the key, not its value: raiseDome gives even uncovered defenders a shield of 0, and
  // the clean-up after the battle has to delete it.
  expect(G.ships.every((ship) => !('shield' in ship))).toBe(true);
});

test('the replay of rounds ends where the ships end, and no hit point comes back', () => {
  openWith(HUMAN);
  battle(veterans(1, 4), veterans(HUMAN, 4));
  const [report] = G.battleReports;
  const shown = new Map<string, number>();
  // Remembers the last hull shown for each ship. One not hit so far counts as 400, and one never
  // hit must end with the hull it came with.
  for (const frame of report.replay) {
    for (const { id, hp } of frame.hits) {
      expect(hp).toBeLessThanOrEqual(shown.get(id) ?? strong);
      shown.set(id, hp);
    }
  }
  for (const { id, hp, hpAfter } of [...report.attackerShips, ...report.defenderShips]) {
    expect(hpAfter).toBe(shown.get(id) ?? hp);
  }
});

/**
 * Three ways to fight with the human's ships attacking. In the clash he stands second in the pair,
 * yet his ships are expected under attackerShips.
 */
const ways: Record<string, (attackers: Ship[]) => void> = {
  'at a colony': (attackers) => battle(attackers, park(2, star)),
  'at its defence': (attackers) => void fightPlanetaryDefense(star, attackers, HUMAN),
  'in a clash': (attackers) => runNeutralClash(star, [2, HUMAN], { [HUMAN]: attackers, 2: park(2, star) }),
};

test.each(Object.keys(ways))('no ship leaves a battle %s healthier than it came', (way) => {
  const crews = veterans(HUMAN, 20);
  for (const ship of crews) ship.exp = ADMIRAL_EXP;
  withRandom(mulberry32(5), () => ways[way](crews));
  // Some hull must really have grown, or the comparison below would prove nothing. In runBattle
  // the snapshots are closed before the winners are rewarded, so hpAfter leaves out what the
  // reward adds.
  expect(crews.some(({ maxHp }) => maxHp > strong)).toBe(true);
  const [{ attackerShips }] = G.battleReports;
  for (const { hp, hpAfter } of attackerShips) expect(hpAfter).toBeLessThanOrEqual(hp);
});

test.each([true, false])('pirates and the swarm are told apart, swarm: %s', (isSwarm) => {
  openWith(HUMAN);
  G.players[PIRATES].isSwarm = isSwarm;
  battle(veterans(PIRATES, 9), park(HUMAN, star));
  withRandom(mulberry32(5), () => fightPlanetaryDefense(star, veterans(PIRATES, 9), PIRATES));
  for (const { resultText } of G.battleReports) {
    // Exactly one of the two words may appear: pirates give [true, false], the swarm [false,
    // true].
    expect([/пират/i.test(resultText), /рой/i.test(resultText)]).toEqual([!isSwarm, isSwarm]);
  }
  // Without this count, a missing report would slip through the loop above.
  expect(G.battleReports).toHaveLength(2);
});

test('mines can decide a battle before its first round', () => {
  openWith(HUMAN);
  star.colony!.buildings = [MINES];
  const attackers = park(1, star, 4);
  // A chunk in applyDamage never exceeds the hull it hits, so at 0.1 each chunk sinks one ship.
  for (const ship of attackers) ship.hp = 0.1;
  battle(attackers, veterans(HUMAN, 1));
  const [report] = G.battleReports;
  expect(report).toMatchObject({ outcome: 'defender', mines: 8, destroyedAtt: 4 });
  // The opening frame is begun before the mines go off and takes their hits; with no attacker
  // left, no round follows.
  expect(report.replay.map((frame) => frame.phase)).toEqual(['opening']);
  expect(G.players[1].defeats).toBe(1);
});

// runBattle notes the turn before any report is made, and only when neither side is a pirate.
test('computer powers leave no report, but the swarm hears their battle', () => {
  G.turn = 40;
  battle(veterans(1, 3), veterans(2, 3));
  expect(G.battleReports ?? []).toEqual([]);
  expect(G.последняяДракаДержав).toBe(40);
});

// The guard falls and the hulk survives, so canFightOn alone would hand over the colony. In settle
// the tick battle's winner decides instead, and the standing platforms keep the star with seat 2.
test('an unarmed warship takes no colony whose platforms stand', () => {
  G.бойТиками = true;
  star.colony!.pop = 60;
  const hulk = park(1, star, 1, { ...FRIGATE, weaponCount: 0 });
  const gunners = veterans(1, 3);
  const guard = park(2, star, 1);
  guard[0].hp = 0.1;
  battle([...hulk, ...gunners], guard);
  expect(G.ships).toEqual(hulk);
  expect(star.ownerId).toBe(2);
});

// With no armed attacker, fight turns to rounds although tick battles are switched on.
test('unarmed warships alone are no siege: the guards shoot them down', () => {
  G.бойТиками = true;
  const guards = park(2, star);
  battle(park(HUMAN, star, 2, { ...FRIGATE, weaponCount: 0 }), guards);
  expect(G.ships).toEqual(guards);
  expect(G.battleReports).toMatchObject([{ outcome: 'defender', destroyedAtt: 2 }]);
});

// The reverse case: even if the unarmed guard is still afloat, a tick battle won by the attackers
// counts it as no defence.
test('an unarmed warship holds no colony against a fleet', () => {
  G.бойТиками = true;
  battle(veterans(1, 6), park(2, star, 1, { ...FRIGATE, weaponCount: 0 }));
  expect(star.ownerId).toBe(1);
});

test('settlers give themselves up to an armed fleet', () => {
  const settlers = park(2, star, 2, SETTLERS);
  runNeutralClash(star, [2, HUMAN], { 2: settlers, [HUMAN]: park(HUMAN, star) });
  expect(settlers.map(({ ownerId }) => ownerId)).toEqual([HUMAN, HUMAN]);
  expect(G.battleReports ?? []).toEqual([]);
});

// Each row holds the winning seat and the owner expected afterwards; pirates win too, but the star
// stays free.
test.each([
  [1, 1],
  [PIRATES, null],
])('after a clash at a free star the settlers of seat %i found a colony for %s', (seat, owner) => {
  Object.assign(star, { ownerId: null, colony: null });
  const winners = [...veterans(seat, 6), ...park(seat, star, 1, SETTLERS)];
  runNeutralClash(star, [2, seat], { 2: park(2, star), [seat]: winners });
  expect(star.ownerId).toBe(owner);
});

test('a clash with a human is reported to him alone and removes the fallen', () => {
  const winners = veterans(HUMAN, 6);
  runNeutralClash(star, [1, HUMAN], { 1: park(1, star, 2), [HUMAN]: winners });
  expect(G.battleReports[0]).toMatchObject({
    кому: [HUMAN],
    outcome: 'attacker',
    destroyedDef: 2,
    destroyedAtt: 0,
  });
  // A clash leaves this field out, while runBattle writes null when no tick battle took place.
  expect(G.battleReports[0]).not.toHaveProperty('тики');
  expect(G.battleReports[0].replay[0]).toMatchObject({ phase: 'round', round: 1 });
  expect(G.ships).toEqual(winners);
  expect(winners[0].exp).toBe(2);
});

test('a battery is shown as one defender, from full to what is left', () => {
  openWith(HUMAN);
  star.colony!.pop = 40;
  const attackers = park(1, star, 1);
  // False makes attackBy stop before the colony is captured.
  expect(fightPlanetaryDefense(star, attackers, 1)).toBe(false);
  const [report] = G.battleReports;
  const [battery] = report.defenderShips;
  const hits = report.replay.flatMap((frame) => frame.hits).filter(({ id }) => id === battery.id);
  expect(hits[hits.length - 1].hp).toBe(battery.hpAfter);
  expect(battery).toMatchObject({ sat: true, батарея: true, hp: battery.maxHp, destroyed: false });
  expect(report).toMatchObject({
    outcome: 'defender',
    defenderWeaponType: 'laser',
    destroyedAtt: 1,
    destroyedDef: 0,
  });
});

test('pirates are worth a bounty, but not to pirates', () => {
  const pirates = park(PIRATES, star, 3);
  // The spread makes a new stats record, so other holders of the old one keep their cost. The
  // three ships now cost 45, 45 and 0.
  pirates[0].stats = { ...pirates[0].stats, cost: 45 };
  pirates[1].stats = pirates[0].stats;
  pirates[2].stats = { ...pirates[0].stats, cost: 0 };
  const money = G.players[1].money;
  expect(платаЗаПиратов(pirates, 1, star)).toBe(72);
  expect(G.players[1].money).toBe(money + 72);
  expect(платаЗаПиратов(pirates, PIRATES, star)).toBe(0);
  платаЗаПиратов(pirates, HUMAN, star);
  // The single entry also shows that the payments to the other two seats left nothing in the
  // chronicle.
  expect(G.хроника).toMatchObject([{ kind: 'capture_win', кому: HUMAN }]);
});

test('the scene of a meeting between the stars is the void', () => {
  G.__встречныйБой = true;
  expect(battleSceneOf(star)).toMatchObject({ естьМир: false, вПустоте: true });
  // The flag is global and would otherwise still be set when the star's own scene is asked for.
  delete G.__встречныйБой;
  expect(battleSceneOf({ ...star, visual: { ...star.visual, tempCode: 'k' } }).sunColor).toBe('#ffab5e');
  expect(battleSceneOf(null)).toMatchObject({ planetKind: 'rocky', starSurface: null, planets: [] });
});

test('training shows in percent', () => {
  const [ship] = park(1, star);
  // Half of the 20 points at which датьОпыт stops, and not yet enough for an admiral.
  ship.exp = 10;
  expect(battleShipSnapshot(ship)).toMatchObject({ меткость: 120, уклонение: 120, адмирал: null });
});
