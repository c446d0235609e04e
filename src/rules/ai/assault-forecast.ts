/** A trial assault on copies of the ships. It leaves no trace, neither in the party nor in the source of chance. */
import { colonyDefBonus } from '../economy';
import {
  applyDamage,
  batteryHp,
  canFightOn,
  domeField,
  duelWithBattery,
  fightRounds,
  livingShips,
  mineFieldDamage,
  preemptiveVolleys,
  type Ship,
  shipsUnderDome,
  очиститьЭффектыБоя,
} from '../fleet';
import { G, getPlayer, hashStr, mulberry32, shipsAt, withRandom } from '../state';
import type { Player, Star } from '../state/party-records';

const LAST_ROUND = 60;

export interface AssaultForecast {
  readonly победа: boolean;
  /** Share of the attackers' cost that is lost. */
  readonly потери: number;
}

export function ииПрогнозШтурма(ships: readonly Ship[], target: Star, player: Player): AssaultForecast {
  // The seed depends only on power, target and turn, so asking again in the same turn draws the
  // same random numbers.
  const source = mulberry32(hashStr(`${player.id}:${target.id}:${G.turn}`));
  return withRandom(source, () => tryAssault(ships, target, player));
}

function tryAssault(ships: readonly Ship[], target: Star, player: Player): AssaultForecast {
  const owner = getPlayer(target.ownerId);
  const defence = target.colony ? colonyDefBonus(target.colony) : 0;
  const guards = shipsAt(target.id).filter(({ ownerId }) => ownerId === target.ownerId);
  let attackers = copies(ships);
  let defenders = copies(guards);
  // Taken before mines and battle, so ships lost to the minefield count as losses too.
  const committed = costOf(attackers);

  if (canFightOn(defenders)) {
    const mines = mineFieldDamage(target.colony, owner);
    if (mines > 0) applyDamage(attackers, mines);
    raiseDome(defenders, domeField(target.colony, owner));
    // The mines have already struck, so only the attackers that outlived them enter the battle.
    const battle = {
      attackers: livingShips(attackers),
      defenders,
      attacker: player,
      defender: owner,
      defence,
    };
    preemptiveVolleys(battle);
    fightRounds(battle, LAST_ROUND);
    // The lists are read back from the battle object, since the rounds may have put new ones
    // there.
    ({ attackers, defenders } = battle);
  } else {
    const battery = { id: target.id, hp: batteryHp(defence) };
    attackers = duelWithBattery(attackers, player, defence, battery, null, LAST_ROUND);
    // A battery still standing means failure with total loss, however many attackers are left.
    if (battery.hp > 0) return { победа: false, потери: 1 };
    defenders = [];
  }
  // Survivors worth 150 out of 200 committed give losses of 0.25; the floor of 1 prevents division
  // by zero when no ships were sent.
  return {
    победа: canFightOn(attackers) && !canFightOn(defenders),
    потери: 1 - costOf(attackers) / Math.max(1, committed),
  };
}

/** Figures and designs are shared: the battle rules only read them. */
function copies(ships: readonly Ship[]): Ship[] {
  const made = ships.map((ship) => ({ ...ship }));
  очиститьЭффектыБоя(made);
  return made;
}

function raiseDome(defenders: readonly Ship[], field: number): void {
  const row = field > 0 ? shipsUnderDome(defenders) : [];
  // The field is split evenly and replaces each ship's shield: 90 over three ships gives 30 each.
  // An empty row skips the division.
  for (const ship of row) ship.shield = field / row.length;
}

function costOf(ships: readonly Ship[]): number {
  // A missing or zero cost falls back to hit points, then to 1, so every ship carries some weight.
  return ships.reduce((sum, ship) => sum + Math.max(1, ship.stats?.cost || ship.maxHp || 1), 0);
}
