/*
 * Checks the battle screen's logic without drawing it: angles, camera, clock, tape playback,
 * steering, formations and the final card. Reports recorded once at load feed many of the tests,
 * which pick them by name and change copies rather than the shared objects. The tests that need
 * time step it by hand in a loop and check what the code answers along the way. Hand-made units
 * and partial objects cast to the full types stand in for a real battle, so they hold just the
 * fields that the tested functions read.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { PHONE } from '../../test/phones';
import { recordBattles } from '../../test/recorded-battles';
import type { BattleReport, BattleTape } from '../rules/fleet';
import { mulberry32 } from '../rules/state';
import { degreesTo, shortestTurn } from './angles';
import type { Battle } from './battle';
import { currentLook, fieldFit, keepMiddle, newCamera } from './camera';
import { later, newClock, passFrame, runDue, stopForGood } from './clock';
import { type BattleField, fieldOf, fitTape, лентаВПоле } from './field';
import { ring, wedge } from './formations';
import { battleClass, battleIconSize } from './hulls';
import {
  colonyFell,
  landingCaption,
  ownVictory,
  sideLine,
  systemFell,
  отчётСоСвоейСтороны,
} from './own-side';
import type { BattleSide, BattleUnit, Snapshot } from './records';
import { makeSide } from './sides';
import { всеНаПоле, движение } from './steering';
import { bsumПогибшие, shownShips } from './tally';
import { startTape, вестиПоЛенте, лентаТик, шагЛенты } from './tape';

/**
 * Made while the module loads, not in a hook, because the table of the tape test further down is
 * built from it before any test runs.
 */
const reports = recordBattles();

// Gives back the real Math.random after the steering test, so that no later test runs on its fixed
// sequence.
afterEach(() => vi.restoreAllMocks());

// Headings may lie outside a single turn: 725 is 5 past two full turns, so the way to 0 is -5.
// From -170 to 170 the plain difference is 340, but across the half turn it is -20.
test.each([
  [350, 10, 20],
  [10, 350, -20],
  [-170, 170, -20],
  [725, 0, -5],
])('from heading %i to %i the shorter way is %i', (from, to, turn) => {
  expect(shortestTurn(from, to)).toBe(turn);
});

test('a field that gets another size keeps in its middle what lay there', () => {
  const field = { clientWidth: 390, clientHeight: 664 };
  // Both layers need a style object, since keepMiddle ends by writing a transform on each of them.
  const battle = {
    page: { field, мир: { style: {} }, фон: { style: {} } },
    field: { FW: 390, FH: 664 },
    camera: { ...newCamera(), зум: 1.5, x: 40, y: -90 },
  } as unknown as Battle;
  const before = currentLook(battle);
  Object.assign(field, { clientWidth: 664, clientHeight: 390 });
  // The fit goes from 390 wide at scale 1 to about 1130.5 wide at scale 0.587, so x grows by half
  // the difference, from 40 to about 410.3. The middle stays at (565.3 - 410.3) / 1.5 = 103.33, as
  // (195 - 40) / 1.5 was before.
  keepMiddle(battle);
  expect(fieldFit(battle).width).toBeGreaterThan(664);
  const { cx, cy } = currentLook(battle);
  expect([cx, cy]).toEqual([expect.closeTo(before.cx), expect.closeTo(before.cy)]);
});

test('the player stands on the left, whoever attacked', () => {
  const lost = отчётСоСвоейСтороны(reports['lost colony']);
  expect(lost.attackerShips).toBe(reports['lost colony'].defenderShips);
  // With the sides exchanged, the outcome and the losses must change places too: 'defender' now
  // names the enemy, who won.
  expect([lost.outcome, lost.destroyedAtt, systemFell(lost), ownVictory(lost)]).toEqual([
    'defender',
    reports['lost colony'].destroyedDef,
    true,
    false,
  ]);
  // The captions keep the true roles: the player on the left defended, although his ships now fill
  // the attacker's fields.
  expect([true, false].map((left) => sideLine(lost, left).split(' · ')[0])).toEqual(['ОБОРОНА', 'НАПАДЕНИЕ']);
  // Between the stars nobody attacks and nobody defends.
  expect(['head-on', 'duel'].map((name) => sideLine(reports[name], true).includes(' · '))).toEqual([
    false,
    true,
  ]);
  // Turning a report that is already turned answers the very same object, so a second call cannot
  // swap the sides back.
  expect(отчётСоСвоейСтороны(lost)).toBe(lost);
  expect(colonyFell(lost)).toBe(true);
  expect(colonyFell({ ...lost, defenderPirate: true })).toBe(false);
  expect(colonyFell({ ...lost, scene: { ...lost.scene, вПустоте: true } })).toBe(false);

  // An id that comes as the text '0' must still be known as the player's.
  const held = отчётСоСвоейСтороны({ ...reports['held colony'], defenderId: '0' as unknown as number });
  expect([systemFell(held), ownVictory(held)]).toEqual([false, true]);
  expect(отчётСоСвоейСтороны(reports.siege)).toBe(reports.siege);
  // Two powers may carry one name.
  const namesakes = { ...reports.siege, attackerId: 3, attackerName: 'ЛЮДИ' };
  // The id decides and not the name: an attacker with id 3 gives no victory and no defeat of one's
  // own.
  expect(ownVictory(namesakes)).toBeNull();
});

test('a landing tells only the winner of a free star to found a colony, and takes none in a raid', () => {
  const atFreeStar = отчётСоСвоейСтороны(reports['settlers taken']);
  expect(landingCaption(atFreeStar)).toBe('battle.systemFree');
  expect(landingCaption({ ...atFreeStar, attackerId: 1, defenderId: 0 })).toBe('battle.systemLost');
  expect(landingCaption(reports.siege)).toBe('battle.colonyTaken');
  expect(landingCaption({ ...reports['lost colony'], attackerPirate: true })).toBeNull();
});

test('a skirmish that both fleets survive has no winner, a siege that a colony survives has', () => {
  // Copies the ships, because the recorded reports are shared with the other tests.
  const alive = (ships: readonly object[]) => ships.map((ship) => ({ ...ship, destroyed: false }));
  const undecided = ({ attackerShips, defenderShips, ...rest }: BattleReport) =>
    ownVictory({
      ...rest,
      outcome: 'defender',
      attackerShips: alive(attackerShips),
      defenderShips: alive(defenderShips),
    } as BattleReport);
  // The outcome says 'defender' in all four cases; with survivors on both sides it counts just
  // where a colony was at stake.
  expect([undecided(reports.duel), undecided(reports['head-on'])]).toEqual([null, null]);
  expect([undecided(reports.siege), undecided(reports['held colony'])]).toEqual([false, true]);
});

test('the clock runs what is due in its order, stands in a pause and never leaps', () => {
  const clock = newClock();
  const ran: string[] = [];
  // An entry made later goes before those of the same moment, so the queue ends up as early (50),
  // last made (100), first made (100).
  later(clock, 100, () => ran.push('first made'));
  later(clock, 100, () => ran.push('last made'));
  later(clock, 50, () => {
    ran.push('early');
    later(clock, 0, () => ran.push('next frame'));
  });
  // With no earlier frame to measure from, the first one counts as 16 ms, whatever the time given.
  expect(passFrame(clock, 5000)).toBe(16);
  clock.наПаузе = true;
  // The pause still moves lastNow on, so the time spent in it is not made up for afterwards.
  passFrame(clock, 5100);
  runDue(clock);
  expect([clock.clock, ran]).toEqual([16, []]);
  clock.наПаузе = false;
  // The gap of 54,900 ms is cut to 100, which brings the clock from 16 to 116.
  passFrame(clock, 60_000);
  runDue(clock);
  expect([clock.clock, ran]).toEqual([116, ['early', 'last made', 'first made']]);
  // The entry added by 'early' fell due at 116 at once, but runDue had already counted its three
  // entries, so it takes a second call.
  runDue(clock);
  expect(ran).toHaveLength(4);

  later(clock, 0, () => ran.push('after the end'));
  // Made last for the same moment, the stop runs first and the push behind it is dropped.
  later(clock, 0, () => stopForGood(clock));
  runDue(clock);
  expect(ran).toHaveLength(4);
});

test.each([
  { size: [1280, 800], mirrored: false, left: [106.67, 400], right: [1173.33, 400] },
  { size: [1280, 800], mirrored: true, left: [1173.33, 400], right: [106.67, 400] },
  { size: [194, 130], mirrored: false, left: [16.17, 65], right: [177.83, 65] },
])('a tape fills a field of $size, mirrored: $mirrored', ({ size: [FW, FH], mirrored, left, right }) => {
  const tape = {
    поле: { ш: 2400, в: 1600 },
    кадры: [
      {
        t: 0,
        к: [
          ['a', 600, 700],
          ['b', 1800, 900],
        ],
      },
    ],
  } as unknown as BattleTape;
  // The ships at 600 and 1800 are spread until a twelfth of the width is left on either side: 1280
  // / 12 = 106.67 and 194 / 12 = 16.17. Mirroring swaps the two ends, while the height of 800
  // lands in the middle.
  const view = fitTape(tape, mirrored, { FW, FH });
  const place = (x: number) => Object.values(лентаВПоле(view, x, 800)).map((n) => Number(n.toFixed(2)));
  expect([place(600), place(1800)]).toEqual([left, right]);
});

test.each(Object.entries(reports).filter(([, { тики }]) => тики))(
  'the tape of "%s" tells every event once and no two rounds at once',
  (_, report) => {
    const tape = report.тики!;
    const playback = startTape(tape, fitTape(tape, false, { FW: 400, FH: 800 }));
    // Hit points by ship, brought up to date from the hits as they are told and compared with the
    // report at the end.
    const left = new Map([...report.attackerShips, ...report.defenderShips].map(({ id, hp }) => [id, hp]));
    // What came before the tape.
    for (const { phase, hits } of report.replay)
      if (phase !== 'round') for (const hit of hits) left.set(hit.id, hit.hp);
    const told: unknown[] = [];
    for (let clock = 0; !playback.лентаКончилась; clock += 70) {
      // A negative tick means that there is no step to take at this clock.
      const tick = лентаТик(playback, clock);
      if (tick < 0) continue;
      const { events } = шагЛенты(playback, tick);
      // Ten ticks make a round here: events at ticks 19 and 20 belong to rounds 1 and 2 and must
      // not come in one step.
      expect(new Set(events.map(({ t }) => Math.floor(t / 10))).size).toBeLessThanOrEqual(1);
      told.push(...events);
      for (const event of events) if (event.тип === 'попал') left.set(event.по, event.hp);
    }
    // Equal lists prove that nothing was lost, doubled or told out of order.
    expect(told).toEqual(tape.события);
    for (const ship of [...report.attackerShips, ...report.defenderShips]) {
      // A captured ship is damaged by its capture.
      if ('captured' in ship && ship.captured) continue;
      // A precision of -1 lets the two differ by less than 5 hit points.
      expect(left.get(ship.id)).toBeCloseTo(ship.hpAfter!, -1);
    }
  },
);

const hull = (hullId: number) => ({ hullId }) as Snapshot;
const DESKTOP = fieldOf(1280, 800, undefined);
const UPRIGHT = fieldOf(PHONE.width, PHONE.height, undefined);
const CORNER = fieldOf(194, 130, undefined);

test('the heaviest ships come first, as many as the device draws, and settlers only where nobody fights', () => {
  const { attackerShips } = reports['sixty ships'];
  const settlers = reports['settlers taken'].defenderShips.filter(({ colonizer }) => colonizer);
  const options = { field: DESKTOP, device: 'pc', byTape: false } as const;
  const side = makeSide([...settlers, ...attackerShips], 'left', null, options);
  // The 60 warships split into 18 places and 42 in reserve; the total of 62 counts the two
  // settlers as well, though they get no place.
  expect([side.queue.length, side.reserve.length, side.total]).toEqual([18, 42, 62]);
  const hulls = [...side.queue, ...side.reserve].map(({ hullId }) => hullId!);
  // Sorts a copy, since sort would reorder the very list that it is compared with.
  expect(hulls).toEqual([...hulls].sort((a, b) => b - a));
  expect(makeSide(settlers, 'left', null, options).queue).toEqual(settlers);
  expect(makeSide(attackerShips, 'right', null, { ...options, device: 'phone' }).slots).toHaveLength(10);
});

test.each([DESKTOP, UPRIGHT, CORNER])('each class fights in its own way in a field $FW wide', (field) => {
  // Which way each of them turns is chance, and now and then one of them is just turning at the end.
  vi.spyOn(Math, 'random').mockImplementation(mulberry32(5));
  const side = (name: 'left' | 'right', ships: readonly Snapshot[]) => {
    const made = makeSide(ships, name, null, { field, device: 'phone', byTape: false });
    // Steering finds its units through the slots, so each slot gets the ship of the same place in
    // the queue.
    for (const [i, slot] of made.slots.entries()) slot.unit = unitOf(made, made.queue[i], field, slot);
    return made;
  };
  const fight = {
    field,
    att: side('left', [hull(7), hull(2), hull(1)]),
    def: side('right', [hull(7)]),
  };
  const units = всеНаПоле(fight);
  const [light, medium, heavy] = (['лёгкий', 'средний', 'тяжёлый'] as const).map(
    (kind) => units.find(({ side, класс }) => side === fight.att && класс === kind)!,
  );
  const lightHeadings = new Set<number>();
  for (let time = 0; time < 25_000; time += 16) {
    // The clock goes in as milliseconds and the step as seconds, so 16 and 0.016 must change
    // together.
    движение(fight, time, 0.016);
    // Means 0 < cx < FW. Ships still approaching are left out, because the left side starts
    // outside the field.
    for (const { режим, cx } of units)
      if (режим === 'бой') expect(Math.abs(cx / field.FW - 0.5)).toBeLessThan(0.5);
    // The sign tells whether the ship heads right (1) or left (-1); both in the set show that it
    // turned round.
    lightHeadings.add(Math.sign(Math.cos((light.курс * Math.PI) / 180)));
  }
  expect(units.every(({ active }) => active)).toBe(true);
  expect(lightHeadings.size, 'comes about and runs again').toBeGreaterThan(1);
  const [enemy] = fight.def.slots.map(({ unit }) => unit!);
  // Angle between the bow and the enemy: 0 is head-on, 90 is broadside, whichever side it shows.
  const off = (unit: BattleUnit) =>
    Math.abs(shortestTurn(unit.курс, degreesTo(unit.cx, unit.cy, enemy.cx, enemy.cy)));
  expect(Math.abs(off(heavy) - 90), 'shows its broadside').toBeLessThan(15);
  expect(off(medium), 'faces the enemy').toBeLessThan(30);
});

function unitOf(
  side: BattleSide,
  snap: Snapshot,
  { АРЕНА }: BattleField,
  { x, y }: { x: number; y: number },
) {
  const isLeft = side.side === 'left';
  const size = battleIconSize(snap, side.scale);
  // A ship as it enters: the left side starts beyond the edge heading right, the right side one
  // size to the right of its station heading left. It begins inactive in 'подход', and движение
  // has to bring it into the fight.
  const unit: Partial<BattleUnit> = {
    side,
    snap,
    size,
    cx: isLeft ? -size : x + size,
    cy: y,
    курс: isLeft ? 0 : 180,
    курсЦель: isLeft ? 0 : 180,
    крен: 0,
    режим: 'подход',
    active: false,
    класс: battleClass(snap),
    скорость: АРЕНА * 0.2,
    turnRate: 150,
    станция: { x, y },
    задержка: 0,
    пересчёт: 0,
    фаза: 0,
    цель: null,
    бок: 1,
  };
  return unit as BattleUnit;
}

const MIXED = [60, 60, 56, 46, 38, 38, 31, 26];
/**
 * Spreads the mix over any count, largest first: 5 ships take entries 0, 1, 3, 4 and 6, which
 * gives sizes 120, 120, 92, 76 and 62.
 */
const fleetOf = (count: number) =>
  Array.from({ length: count }, (_, i) => 2 * MIXED[Math.floor((i / count) * MIXED.length)]);

test.each(
  [DESKTOP, UPRIGHT, CORNER].flatMap((field) => [1, 2, 5, 18, 60].map((count) => ({ field, count }))),
)('winners stand clear of one another: $count ships in a field $field.FW wide', ({ field, count }) => {
  const sizes = fleetOf(count);
  const ships = sizes.map((size) => ({ cy: field.FH, size }));
  const formations = [wedge(ships, true, field), wedge(ships, false, field), ring(sizes, 0, field)];
  for (const { places, share } of formations) {
    // The size as seen, after both the formation's share and the field's own, as the gaps have to
    // hold for what is drawn.
    const drawn = sizes.map((size) => size * share * field.drawnShare);
    places.forEach(({ x, y }, i) => {
      const inside = (at: number, end: number) => at - drawn[i] / 2 >= 0 && at + drawn[i] / 2 <= end;
      expect([inside(x, field.FW), inside(y, field.FH)]).toEqual([true, true]);
      places.slice(0, i).forEach((other, j) => {
        const apart = Math.hypot(x - other.x, y - other.y);
        // Treats ships as circles: drawn sizes of 40 and 20 need their centres at least 30 apart.
        expect(apart, `${j} and ${i}`).toBeGreaterThanOrEqual((drawn[i] + drawn[j]) / 2);
      });
    });
  }
});

test.each([DESKTOP, UPRIGHT])(
  'the ships of a taped fleet make room for each other in a field $FW wide',
  (field) => {
    const { тики, defenderShips } = отчётСоСвоейСтороны(reports['lost colony']);
    // Mirrored because the player defended in this report and now stands on the left.
    const playback = startTape(тики!, fitTape(тики!, true, field));
    const side = makeSide(defenderShips, 'right', null, { field, device: 'phone', byTape: true });
    const units = side.slots.map((slot, i) => unitOf(side, side.queue[i], field, slot));
    const overlaps: number[] = [];
    for (let clock = 2200; clock < 9000; clock += 16) {
      вестиПоЛенте(playback, units, { clock, ms: 16, drawnShare: field.drawnShare });
      // The ships get these first 1.8 seconds to draw apart before overlaps are measured.
      if (clock < 4000) continue;
      // Seen from above ships are slim.
      for (const [i, { cx, cy, size }] of units.entries()) {
        for (const other of units.slice(0, i)) {
          // Distance up or down counts for more: 60 pixels there weigh as much as 100 sideways.
          const apart = Math.hypot(cx - other.cx, (cy - other.cy) / 0.6);
          // The share of the mean size by which two ships overlap: two of size 100 at a distance
          // of 80 give 0.2, and ships that stand clear give a negative number.
          overlaps.push(1 - (2 * apart) / (size + other.size));
        }
      }
    }
    expect(Math.max(...overlaps)).toBeLessThan(0.3);
  },
);

const ships = (count: number, fallen: number): Snapshot[] =>
  Array.from({ length: count }, (_, i) => ({ hullId: 1, destroyed: i < fallen }) as Snapshot);

// The card has room for 12 and keeps the proportion: 5 fallen of 20 become 3 of 12. One of 13
// would be 0.92 and shows as 1, and up to 12 ships are shown as they are.
test.each([
  { count: 20, fell: 5, alive: 9, dead: 3 },
  { count: 13, fell: 1, alive: 11, dead: 1 },
  { count: 14, fell: 14, alive: 0, dead: 12 },
  { count: 12, fell: 7, alive: 5, dead: 7 },
])('of $count ships with $fell fallen the card shows $alive and $dead', ({ count, fell, alive, dead }) => {
  const fleet = ships(count, fell);
  // With a count of 0 and nobody seen to blow up, the ships' own destroyed marks decide.
  const shown = shownShips(fleet, bsumПогибшие(fleet, 0, new Set()));
  expect([shown.alive.length, shown.fallen.length]).toEqual([alive, dead]);
});

test('an old report loses those seen to blow up, then the lightest warships', () => {
  const fleet = [5, 1, 7, 0, 3].map((hullId) => ({ hullId, colonizer: hullId === 5 }) as Snapshot);
  const fallen = bsumПогибшие(fleet, 3, new Set([fleet[2]]));
  // Hull 7 was seen to blow up and comes first; the two losses still to name go to the lightest
  // hulls, 0 and 1. The settler with hull 5 is passed over.
  expect([...fallen].map(({ hullId }) => hullId)).toEqual([7, 0, 1]);
});
