import { beforeEach, expect, test } from 'vitest';
import { UI } from '../client/interface-state';
import { neighbours } from '../client/rooms';
import { type Markup, markupText, msg, msgHtml, t } from '../lang';
import { newGame } from '../rules/party';
import { G, playerColonies, playerShips, type Star } from '../rules/state';
import { sendWaitingShips } from './send-ships';

const FAST = 1000;
const SLOW = 1;

let told: string[];

beforeEach(() => {
  newGame({ opponents: 1, size: 'small', victory: 'conquest', race: 'terran', seed: 5 });
  G.galaxy.links = [];
  told = [];
  Object.assign(neighbours, {
    showToast: (text: string) => told.push(text),
    showModeBar: (text: Markup) => told.push(markupText(text)),
    // Clearing the order here is what lets waits show whether sendWaitingShips ended the mode.
    cancelSendMode: () => (UI.pendingSendShips = null),
    сетьИдёт: () => false,
  });
});

/** One ship for each speed. */
function send(speeds: readonly number[], target: Star) {
  // The new party must give seat 0 at least two ships, or slice would quietly send fewer.
  const ships = playerShips(0).slice(0, speeds.length);
  for (const [i, ship] of ships.entries()) ship.stats = { ...ship.stats, speed: speeds[i] };
  UI.pendingSendShips = ships.map(({ id }) => id);
  sendWaitingShips(target, { sent: 'toast.fleetSent', tooFar: 'fleet.tooFarHop' });
  return { told, flying: ships.filter(({ travel }) => travel).length, waits: UI.pendingSendShips !== null };
}

test.each([
  [[FAST, FAST], 2, (name: string) => t('toast.fleetSent') + name],
  [[FAST, SLOW], 1, (куда: string) => msg('toast.partialSend', { сколько: 1, куда, осталось: 1 })],
  [[SLOW, SLOW], 0, (где: string) => markupText(msgHtml('fleet.tooFarHop', { где }))],
])('of ships with the speeds %j, %d leave, and the player is told so', (speeds, flying, words) => {
  const [target] = playerColonies(1);
  // One ship leaving is enough to end the mode: with FAST and SLOW, flying is 1 and waits is
  // false.
  expect(send(speeds, target)).toEqual({ told: [words(target.name)], flying, waits: !flying });
});

test('calls no star too far at which the ships stand already', () => {
  const [home] = playerColonies(0);
  // A ship already there counts as neither sent nor rejected, so the order ends instead of
  // waiting.
  expect(send([SLOW], home)).toEqual({ told: [t('map.noShipsSelected')], flying: 0, waits: false });
});

test('blames a lost link and not the way, and lets the ships wait for it', () => {
  Object.assign(G, { сетеваяИгра: true, сетьМоёМесто: 0 });
  expect(send([FAST], playerColonies(1)[0])).toEqual({ told: [t('net.lost')], flying: 0, waits: true });
});
