/** What winners gain: experience, settlers that can't fight, and bounties for pirates. */
import { msg, tИмя } from '../../lang';
import { addMessage, G, getPlayer, вестьИгроку, человекНаМесте } from '../state';
import type { Player, Seat, Star } from '../state/party-records';
import { checkAdmiralPromotion } from './admirals';
import { датьОпыт } from './battle-damage';
import type { Ship } from './fleet-records';

export const WINNER_EXPERIENCE = 2;
export const BOUNTY_SHARE = 0.6;
/** Worth of a pirate ship whose cost is unknown. */
const PIRATE_COST = 30;
/** A captured ship keeps this share of its hit points. */
export const TROPHY_HEALTH = 0.5;

/**
 * The winner's survivors learn, and some crews get an admiral, who strengthens the hull: so this comes after the
 * report has noted what the battle left of each ship.
 */
export function rewardWinners(survivors: readonly Ship[]): void {
  датьОпыт(survivors, WINNER_EXPERIENCE);
  checkAdmiralPromotion(survivors);
}

/** True for a fleet of settlers only. */
export function всеБезоружные(ships: readonly Ship[]): boolean {
  return ships.length > 0 && ships.every((ship) => ship.colonizer);
}

/** Unarmed ships of one owner give themselves up at the star. */
export function окружитьКолонизаторы(star: Star, unarmed: readonly Ship[], winnerId: Seat): void {
  if (!unarmed.length) return;
  const victimId = unarmed[0].ownerId;
  const winner = getPlayer(winnerId);
  for (const ship of unarmed) {
    takeTrophy(ship, winnerId);
    ship.travel = null;
    ship.locationStarId = star.id;
  }
  const where = { n: unarmed.length, где: star.name };
  addMessage(
    msg('log.colonizerSurrounded', {
      ...where,
      кто: tИмя(winner?.name),
      у: tИмя(getPlayer(victimId)?.name) ?? '?',
    }),
    {
      pid: winnerId,
      starId: star.id,
    },
  );
  вестьИгроку(winnerId, msg('log.colonizerSurroundedWin', where), 'capture_win');
  const by = tИмя(winner?.name ?? '');
  // Else it reads as if the ships in orbit there had been taken.
  const loss = G.__встречныйБой ? 'log.settlersIntercepted' : 'log.colonizerSurroundedLoss';
  вестьИгроку(victimId, msg(loss, { ...where, кто: by }), 'capture_loss');
}

/** A captured ship changes hands battered and with a green crew. */
export function takeTrophy(ship: Ship, winnerId: Seat): void {
  ship.ownerId = winnerId;
  ship.hp = Math.max(1, Math.round(ship.maxHp * TROPHY_HEALTH));
  ship.exp = 0;
}

/** Pays the winner for every destroyed pirate or swarm ship; returns the sum. */
export function платаЗаПиратов(
  destroyed: readonly Ship[],
  winnerId: Seat | null | undefined,
  star: Star,
): number {
  const winner = getPlayer(winnerId);
  if (!winner || winner.isPirate) return 0;
  const pirates = destroyed.filter((ship) => getPlayer(ship.ownerId)?.isPirate);
  const isOfSwarm = pirates.some((ship) => getPlayer(ship.ownerId)?.isSwarm);
  const bounty = pirates.reduce(
    (sum, ship) => sum + Math.round((ship.stats?.cost || PIRATE_COST) * BOUNTY_SHARE),
    0,
  );
  if (!bounty) return 0;
  winner.money += bounty;
  if (человекНаМесте(winner.id)) {
    addMessage(msg(isOfSwarm ? 'log.swarmBounty' : 'log.pirateBounty', { сумма: bounty }), {
      pid: winner.id,
      starId: star.id,
      internal: true,
    });
    вестьИгроку(
      winner.id,
      msg(isOfSwarm ? 'log.bountyForSwarm' : 'log.bounty', { сколько: bounty }),
      'capture_win',
    );
  }
  return bounty;
}

/** Takes every destroyed ship out of the party, or only those of one owner; returns them. */
export function removeFallen(ownerId?: Seat): Ship[] {
  const isFallen = (ship: Ship) => ship.hp <= 0 && (ownerId === undefined || ship.ownerId === ownerId);
  const fallen = G.ships.filter(isFallen);
  if (fallen.length) G.ships = G.ships.filter((ship) => !isFallen(ship));
  return fallen;
}

/** Raiders take no colony, and the swarm is no band of pirates; nothing for other attackers. */
export function raidKey({ isPirate, isSwarm }: Player, beaten: keyof typeof RAID_LINES): string | null {
  return isPirate ? RAID_LINES[beaten][isSwarm ? 'swarm' : 'pirates'] : null;
}

const RAID_LINES = {
  fleet: { pirates: 'battle.piratesBroke', swarm: 'battle.swarmBroke' },
  defence: { pirates: 'battle.piratesBrokeDefence', swarm: 'battle.swarmBrokeDefence' },
} as const;

/** The slots that the result lines of battles share. */
export function resultSlots(
  winner: Player,
  loser: Player,
  star: Star,
  lostAttackers: number,
  lostDefenders: number,
) {
  return {
    кто: tИмя(winner.name),
    враг: tИмя(loser.name),
    где: star.name,
    потА: lostAttackers,
    потО: lostDefenders,
  };
}
