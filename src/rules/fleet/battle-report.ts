/** The report that a battle with a human seat leaves for the battle screen. */
import { admiralEff, type WeaponLook } from '../content';
import { G, mainWorldColors, starSurfaceCode, weaponOf, человекНаМесте } from '../state';
import type { Player, Star } from '../state/party-records';
import { eventfulFrames, журналБоя } from './battle-journal';
import { dominantWeapon, weaponVisualType } from './battle-looks';
import type {
  BattleJournal,
  BattleReport,
  BattleScene,
  BattleTape,
  DefenceSnapshot,
  ShipSnapshot,
} from './battle-records';
import { shipArmorRating } from './blueprint-figures';
import { SpaceCombatData } from './boy-tikami/combat-data';
import type { Ship } from './fleet-records';

/** Share by which one point of experience sharpens aim and evasion. */
export const TRAINING_PER_EXPERIENCE = 0.02;
const STANDARD_WEAPON = 0;

/** Colour of a star by its temperature code. */
export const STAR_CLASS_COLOR_G: Readonly<Record<string, string>> = {
  o: '#bcd8ff',
  b: '#cfe3ff',
  a: '#eef3ff',
  f: '#fff6e0',
  g: '#ffd97a',
  k: '#ffab5e',
  m: '#ff7a52',
};

/** What is known of a battle when it begins. Without a human seat there is no journal and no snapshot. */
export interface BattleOpening {
  star: Star;
  attacker: Player;
  defender: Player;
  journal: BattleJournal | null;
  attackerShips: ShipSnapshot[];
  defenderShips: (ShipSnapshot | DefenceSnapshot)[];
  attackerWeaponType: WeaponLook;
  defenderWeaponType: WeaponLook;
}

/** The fields that are known when the battle is over; those of a battle at a colony come on top. */
export type BattleEnding = Pick<
  BattleReport,
  'destroyedAtt' | 'destroyedDef' | 'defHasSatDefense' | 'outcome' | 'resultText'
> &
  Partial<BattleReport>;

export function openBattle(
  star: Star,
  attacker: Player,
  defender: Player,
  attackers: readonly Ship[],
  defenders: readonly Ship[],
): BattleOpening {
  const journal = журналБоя(человекНаМесте(attacker.id) || человекНаМесте(defender.id));
  return {
    star,
    attacker,
    defender,
    journal,
    attackerShips: journal ? attackers.map(battleShipSnapshot) : [],
    defenderShips: journal ? defenders.map(battleShipSnapshot) : [],
    attackerWeaponType: weaponVisualType(dominantWeapon(attackers)),
    defenderWeaponType: weaponVisualType(dominantWeapon(defenders)),
  };
}

/** Queues the report for the battle screens of the human seats that took part, if any. */
export function reportBattle(opening: BattleOpening, ending: BattleEnding): void {
  const { star, attacker, defender, journal } = opening;
  if (!journal) return;
  G.battleReports ??= [];
  G.battleReports.push({
    год: G.turn,
    кому: [attacker.id, defender.id].filter(человекНаМесте),
    attackerId: attacker.id,
    defenderId: defender.id,
    starName: star.name,
    replay: eventfulFrames(journal),
    attackerName: attacker.name,
    attackerColor: attacker.color,
    attackerRace: attacker.race ?? null,
    defenderRace: defender.race ?? null,
    attackerPirate: Boolean(attacker.isPirate),
    defenderPirate: Boolean(defender.isPirate),
    attackerSwarm: Boolean(attacker.isSwarm),
    defenderSwarm: Boolean(defender.isSwarm),
    defenderName: defender.name,
    defenderColor: defender.color,
    attackerShips: opening.attackerShips,
    defenderShips: opening.defenderShips,
    attackerWeaponType: opening.attackerWeaponType,
    defenderWeaponType: opening.defenderWeaponType,
    starId: star.id,
    scene: battleSceneOf(star),
    ...ending,
  });
}

/** Completes the snapshots of ships from their state at the end. */
export function завершитьСнимкиБоя(
  snapshots: readonly (ShipSnapshot | DefenceSnapshot)[],
  ships: readonly Ship[],
): void {
  if (!snapshots.length) return;
  const byId = new Map(ships.map((ship) => [ship.id, ship]));
  for (const snapshot of snapshots) {
    const ship = byId.get(snapshot.id);
    if (!ship || snapshot.sat) continue;
    snapshot.hpAfter = Math.max(0, ship.hp);
    snapshot.destroyed = ship.hp <= 0;
    snapshot.captured = ship.hp > 0 && ship.ownerId !== snapshot.ownerId;
  }
}

export function battleShipSnapshot(ship: Ship): ShipSnapshot {
  const blueprint = ship.blueprintSnapshot as Ship['blueprintSnapshot'] | undefined;
  const { admiral } = ship;
  const training = 1 + (ship.exp || 0) * TRAINING_PER_EXPERIENCE;
  return {
    id: ship.id,
    ownerId: ship.ownerId,
    hp: Math.max(0, ship.hp),
    имя: ship.name || blueprint?.name || null,
    hullId: blueprint?.hullId,
    weaponId: blueprint?.weaponId,
    armorId: blueprint?.armorId,
    engineId: blueprint?.engineId,
    armorCount: blueprint?.armorCount ?? 0,
    weaponCount: blueprint?.weaponCount ?? 0,
    colonizer: Boolean(ship.colonizer),
    maxHp: ship.maxHp || ship.hp || 1,
    armorRating: shipArmorRating(ship),
    shotDamage: weaponOf(blueprint?.weaponId ?? STANDARD_WEAPON)?.power ?? 0,
    exp: ship.exp || 0,
    меткость: Math.round((training + admiralEff(ship, 'attack')) * 100),
    уклонение: Math.round((training + admiralEff(ship, 'speed')) * 100),
    адмирал: admiral ? { имя: admiral.name, черта: admiral.trait } : null,
  };
}

/** The background of a battle at the star. Taken while the battle's call runs, or a head-on meeting is missed. */
export function battleSceneOf(star: Star | null | undefined): BattleScene {
  const visual = star?.visual;
  const headOn = Boolean(G?.__встречныйБой);
  return {
    planetColors: mainWorldColors(star),
    planetKind: visual?.kind ?? 'rocky',
    starSurface: visual ? starSurfaceCode(visual) : null,
    planetRing: Boolean(visual?.hasRing),
    planets: (visual?.planets ?? []).map(({ kind, size, hasRing, colors }) => ({
      kind,
      size,
      hasRing: Boolean(hasRing),
      colors,
    })),
    sunColor: STAR_CLASS_COLOR_G[visual?.tempCode ?? ''] ?? STAR_CLASS_COLOR_G.g,
    hasColony: Boolean(star?.colony),
    естьМир: Boolean(visual) && !headOn,
    вПустоте: headOn,
  };
}

/** An empty tape; a missing engine gives the usual field. */
export function лентаБоя(): BattleTape {
  const { tickMs = 100, width = 2400, height = 1600 } = SpaceCombatData ?? {};
  return { шагМс: tickMs, поле: { ш: width, в: height }, кадры: [], события: [] };
}
