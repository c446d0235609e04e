/** One-time finds and dangers that wait at stars for the first power to come. */
import { msg, small, tИмя } from '../../lang';
import { type Anomaly, anomalyById, PRACTICAL_POOL } from '../content';
import { canBuildDesign, isPracticalUnlocked, isResearched, learn } from '../economy';
import { addMessage, G, getPlayer, pick, removeShip, вестьИгроку } from '../state';
import type { Player, Star } from '../state/party-records';
import type { Blueprint, Ship } from './fleet-records';
import { makeShip } from './ships';

const HULK_CREW_EXP = 3;
const SCOUT = 'bp_scout';
export const STORM_HP_LEFT = 0.45;

const EFFECTS: Record<Anomaly['id'], (owner: Player, star: Star, ships: readonly Ship[]) => void> = {
  hulk(owner, star) {
    const design = hulkDesign(owner);
    if (!design) return;
    const ship = makeShip(owner.id, design, star.id);
    ship.exp = HULK_CREW_EXP;
    G.ships.push(ship);
  },
  archive(owner) {
    if (owner.sciActive) owner.sciProgress += 25 + Math.round(G.turn * 0.4);
  },
  signal(owner) {
    const open = PRACTICAL_POOL.filter(
      ({ type, id }) => isPracticalUnlocked(owner, type, id) && !isResearched(owner, type, id),
    );
    if (open.length) learn(owner, pick(open));
    else owner.theoryProgress += 40 + G.turn * 0.3;
  },
  cache(owner) {
    owner.money += 80 + Math.round(G.turn * 0.6);
  },
  derelict(_owner, _star, [lost]) {
    removeShip(lost.id);
  },
  storm(_owner, _star, ships) {
    for (const ship of ships) ship.hp = Math.max(1, Math.round(ship.hp * STORM_HP_LEFT));
  },
};

/** The anomaly acts for the owner of the first ship, and never again. Pirates leave it to the next visitor. */
export function resolveAnomaly(star: Star, ships: readonly Ship[]): void {
  const owner = getPlayer(ships[0]?.ownerId);
  if (!star.anomaly || !owner || owner.isPirate) return;
  const anomaly = anomalyById(star.anomaly);
  star.anomaly = null;
  if (!anomaly) return;
  EFFECTS[anomaly.id](owner, star, ships);

  const { icon, name, text, good, id } = anomaly;
  const line = msg('log.happening', { где: star.name, что: small(name), итог: text });
  // The text speaks to the finder: any other reader would take the find for his own.
  addMessage(`${icon} ${line}`, { pid: owner.id, starId: star.id, internal: true });
  const news = msg('log.anomaly', { знак: icon, что: tИмя(name), где: star.name });
  вестьИгроку(owner.id, news, good ? 'artifact' : 'battle', {
    anomaly: id,
    ...(id === 'storm' && { sign: 'storm' }),
  });
}

/** The power's second design; when it can't build that, a warship that it can, else any ship. */
function hulkDesign(owner: Player): Blueprint | undefined {
  const [first, second, ...others] = owner.blueprints;
  const known = [second, first, ...others].filter(
    (design) => design && canBuildDesign(owner, design, Boolean(design.colonizer)),
  );
  if (known[0] === second) return second;
  return (
    known.find(({ id, colonizer, weaponCount }) => id !== SCOUT && !colonizer && weaponCount > 0) ?? known[0]
  );
}
