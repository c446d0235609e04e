/*
 * Checks how ships are gathered into stacks and which stars show their systems. Each test opens a
 * small galaxy, changes the shared state by hand and reads what the function makes of it. The
 * choice of systems remembers its last answer, so the order of calls matters there.
 */
import { expect, it } from 'vitest';
import type { Ship } from '../../rules/fleet';
import { FRIGATE, openGalaxy, park, SETTLERS } from '../../rules/fleet/galaxy.fixture';
import { G, type Star } from '../../rules/state';
import { _к3СобратьФлоты } from './fleet-stacks';
import type { SceneCamera } from './map-records';
import { _к3СистемыВКадре } from './planet-systems';
import type { VisibleStar } from './visible-stars';

const CRUISER = { ...FRIGATE, id: 'bp_cruiser', hullId: 3 };
/**
 * Differs from the frigate by its id alone, so its separate stack shows that an equal hull doesn't
 * join ships.
 */
const SCOUT = { ...FRIGATE, id: 'bp_scout' };

function explored(stars: readonly Star[]): readonly Star[] {
  for (const star of stars) star.explored[0] = true;
  return stars;
}

function send(ships: readonly Ship[], from: Star, to: Star, progress: number): void {
  for (const ship of ships) {
    ship.locationStarId = null;
    ship.travel = { fromId: from.id, toId: to.id, progress, dist: 400 };
  }
}

it('gathers ships by owner and kind, and in flight also by place', () => {
  const [home, other] = explored(openGalaxy([{ x: 100, owner: 0 }, { x: 500 }]));
  park(0, home, 5);
  park(0, home, 1, CRUISER);
  park(0, home, 2, SETTLERS);
  park(0, home, 1, SCOUT);
  // Halfway along, 200 of 400. The frigate sent to 300 shares owner, kind and course, yet makes
  // its own stack.
  send(park(0, home, 3), home, other, 200);
  send(park(0, home, 1, SETTLERS), home, other, 200);
  send(park(0, home, 1), home, other, 300);
  const stacks = _к3СобратьФлоты().map(({ n, hullId, colonizer, путь }) => ({
    n,
    hullId,
    colonizer,
    flying: путь !== null,
  }));
  // Stacks in flight come first. The 6 are five frigates and the cruiser, whose hull stands for
  // them all.
  expect(stacks).toEqual([
    { n: 3, hullId: 1, colonizer: false, flying: true },
    { n: 1, hullId: 5, colonizer: true, flying: true },
    { n: 1, hullId: 1, colonizer: false, flying: true },
    { n: 6, hullId: 3, colonizer: false, flying: false },
    { n: 2, hullId: 5, colonizer: true, flying: false },
    { n: 1, hullId: 1, colonizer: false, flying: false },
  ]);
});

it('shows only fleets that the player can see, and never changes what a tap has taken', () => {
  const [home, nebula, far] = openGalaxy([{ x: 100, owner: 0 }, { x: 500 }, { x: 900 }]);
  home.explored[0] = nebula.explored[0] = true;
  far.explored[0] = false;
  G.galaxy.zones = [
    {
      id: 'z',
      kind: 'nebula',
      x: 500,
      y: nebula.y,
      seed: 1,
      r: 50,
      hue: 'teal',
      blobs: [{ dx: 0, dy: 0, r: 50 }],
    },
  ];
  park(1, nebula);
  park(1, far);
  expect(_к3СобратьФлоты()).toHaveLength(0);
  park(0, nebula);
  const tapped = _к3СобратьФлоты()[0].запись;
  expect(tapped).toEqual({ ownerId: 1, starId: nebula.id });
  // A new gathering must not write into the record taken before it.
  G.ships = [];
  park(0, home);
  expect(_к3СобратьФлоты()[0].запись).toEqual({ ownerId: 0, starId: home.id });
  expect(tapped).toEqual({ ownerId: 1, starId: nebula.id });
});

it('draws the selected system and the five nearest others, and keeps a shown one two places longer', () => {
  const stars = explored(openGalaxy(Array.from({ length: 11 }, (_, i) => ({ x: 100 * i }))));
  // Without width or height the middle of the view is at 0, so star i has the squared distance i².
  const camera = { масштаб: 1, W: 0, H: 0 } as SceneCamera;
  const view: VisibleStar[] = stars.map((star, i) => ({ star, э: { x: i, y: 0, w: 1 }, h: 0 }));
  const drawn = () => _к3СистемыВКадре(camera, view, 0).map((star) => stars.indexOf(star));
  G.selectedStarId = stars[10].id;
  expect(drawn()).toEqual([10, 0, 1, 2, 3, 4]);
  // Star 4 is now seventh among the nearest, within five places and two spare. Star 6 is sixth,
  // but wasn't shown before.
  view[4].э.x = 6.5;
  expect(drawn()).toEqual([10, 0, 1, 2, 3, 5, 4]);
  // Now eighth, past the spare places.
  view[4].э.x = 7.5;
  expect(drawn()).toEqual([10, 0, 1, 2, 3, 5]);
  camera.масштаб = 0.9;
  expect(drawn()).toEqual([]);
});
