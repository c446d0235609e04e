import { type ModelHandle, создатьКорабль } from './model-handle';
import { COMMON_FLEET, FLEET_LIST, type FleetRows, type ModelRow, SPECIAL_MODELS } from './model-list';

/**
 * Which model draws what: the one place that knows races, hulls and special ships. All handles are
 * made here once; none loads its file before it is first drawn.
 */
export interface RaceFleet {
  readonly корпуса: Readonly<Record<number, ModelHandle>>;
  readonly грузовик: ModelHandle;
  readonly станция: ModelHandle;
}

const commonFleet = fleetOf(COMMON_FLEET);

export const МОДЕЛИ_КОРПУСОВ = commonFleet.корпуса;

/** Races without a fleet of their own fly the common one. */
export const ФЛОТЫ_РАС: Readonly<Record<string, RaceFleet>> = {
  harund: fleetOf(FLEET_LIST.harund),
  zevran: fleetOf(FLEET_LIST.zevran),
  sylph: fleetOf(FLEET_LIST.sylph),
  krogan: fleetOf(FLEET_LIST.krogan),
  vex: fleetOf(FLEET_LIST.vex),
  noctis: fleetOf(FLEET_LIST.noctis),
  aquarid: fleetOf(FLEET_LIST.aquarid),
};

/** By the hulls on which pirates build. */
export const ПИРАТСКИЕ_МОДЕЛИ: Readonly<Record<number, ModelHandle>> = {
  1: handleOf(SPECIAL_MODELS.мститель),
  2: handleOf(SPECIAL_MODELS.мародёр),
  3: handleOf(SPECIAL_MODELS.флагман),
};

/** By the hulls on which the swarm grows. */
export const РОЕВЫЕ_МОДЕЛИ: Readonly<Record<number, ModelHandle>> = {
  2: handleOf(SPECIAL_MODELS.пожиратель),
  3: handleOf(SPECIAL_MODELS.разоритель),
  7: handleOf(SPECIAL_MODELS.поглотитель),
};

const nestModel = handleOf(SPECIAL_MODELS.гнездо);
const defenceModel = handleOf(SPECIAL_MODELS.оборона);

type RaceId = string | null | undefined;
type HullId = number | null | undefined;

/** The model key of every colonizer, whatever hull it was built on. */
export const COLONIZER_HULL = 5;

/** The model of a ship in a party. Key 5 stands for any colonizer; null for a hull nobody has. */
export function модельКорабля(
  raceId: RaceId,
  hullId: HullId,
  пират?: boolean,
  рой?: boolean,
): ModelHandle | null {
  // The swarm's player is a pirate too, so its own creatures come first.
  return (
    (рой && РОЕВЫЕ_МОДЕЛИ[hullId!]) || (пират && ПИРАТСКИЕ_МОДЕЛИ[hullId!]) || модельКорпуса(raceId, hullId)
  );
}

export function модельКорпуса(raceId: RaceId, hullId: HullId): ModelHandle | null {
  return raceFleet(raceId)?.корпуса[hullId!] ?? МОДЕЛИ_КОРПУСОВ[hullId!] ?? null;
}

export function модельГрузовика(raceId?: RaceId): ModelHandle {
  return (raceFleet(raceId) ?? commonFleet).грузовик;
}

export function модельСтанции(raceId?: RaceId): ModelHandle {
  return (raceFleet(raceId) ?? commonFleet).станция;
}

export function модельОбороны(): ModelHandle {
  return defenceModel;
}

export function модельГнезда(): ModelHandle {
  return nestModel;
}

function raceFleet(raceId: RaceId): RaceFleet | undefined {
  return raceId && Object.hasOwn(ФЛОТЫ_РАС, raceId) ? ФЛОТЫ_РАС[raceId] : undefined;
}

function fleetOf(rows: FleetRows): RaceFleet {
  return {
    корпуса: { ...rows.корпуса.map(handleOf) },
    грузовик: handleOf(rows.грузовик),
    станция: handleOf(rows.станция),
  };
}

function handleOf(row: ModelRow): ModelHandle {
  const source = { файл: row.файл, имя: row.данные, крен: row.крен };
  return создатьКорабль(row.имя, source, row.масштаб, row.осьZ, 0, row.переворот);
}
