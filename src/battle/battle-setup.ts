/** Turns a report into a battle: the measured field, both sides, and how it is played back. */
import { устройствоСейчас } from '../client/device';
import type { BattleTape, FighterName } from '../rules/fleet';
import type { Battle, BattlePage, ShipState } from './battle';
import { fieldFit, newCamera, применитьВид } from './camera';
import { newClock } from './clock';
import { effectOf } from './effect-nodes';
import { type BattleField, fieldOf, fitTape, shareWithRoom, type TapeView, лентаСтанция } from './field';
import { battleIconSize } from './hulls';
import type { OwnReport } from './own-side';
import type { BattleSide } from './records';
import { stagedDeaths } from './scripted-battle';
import { makeSide } from './sides';
import { всеНаПоле } from './steering';
import { startTape } from './tape';
import type { BattleViewApi, ShotSource } from './view-api';

const REPLAY_WITHIN = 20_000;
const SHORTEST_STEP = 340;
const LONGEST_STEP = 1000;
/** The fleets come in before the first frame is shown. */
export const FIRST_FRAME_AT = 2500;
const SATELLITE_SIZE = 34;

/** The page must hold the field already: it is measured here, once. */
export function makeBattle(report: OwnReport, page: BattlePage, life: AbortSignal): Battle {
  const bareField = fieldOf(page.field.clientWidth, page.field.clientHeight, report.scene);
  const точныйПовтор = Array.isArray(report.replay);
  const isSwapped = Boolean(report.стороныПереставлены);
  const tape = report.тики?.кадры.length ? report.тики : null;
  const options = { field: bareField, device: устройствоСейчас(), byTape: tape !== null };
  const att = makeSide(report.attackerShips, 'left', report.attackerRace, options);
  const def = makeSide(report.defenderShips, 'right', report.defenderRace, options);
  Object.assign(att, sideFlags(report.attackerPirate, report.attackerSwarm, isSwapped));
  Object.assign(def, sideFlags(report.defenderPirate, report.defenderSwarm, !isSwapped));
  const view = tape && fitTape(tape, isSwapped, bareField);
  const room = tape && view ? roomOnTape([att, def], tape, view) : 1;
  const field = { ...bareField, drawnShare: bareField.drawnShare * room };
  const шагПовтора = replayStep(report);
  return {
    report,
    field,
    clock: newClock(),
    att,
    def,
    page,
    camera: newCamera(),
    точныйПовтор,
    tape: tape && view && startTape(tape, view),
    шагПовтора,
    battleDuration: точныйПовтор
      ? FIRST_FRAME_AT + report.replay.length * шагПовтора + 700
      : stagedDeaths(report).battleDuration,
    состоянияБоя: startStates(report),
    onField: [],
    nextMarker: 0,
    fallen: new Set(),
    живыеЛучи: new Map(),
    satSources: satellites(report, field),
    sceneShips: [],
    landing: null,
    freeShare: 1,
    summarySince: Infinity,
    labels: [],
    glides: new Map(),
    shotTimes: new Map(),
    dome: { куполДержит: false, щитовВыдать: 0, куполЭл: null, куполБар: null },
    viewFlight: null,
    focus: null,
    inspection: null,
    timers: new Set(),
    life,
  };
}

function roomOnTape(sides: readonly BattleSide[], tape: BattleTape, view: TapeView): number {
  const ships = sides.flatMap(({ queue, scale }) =>
    queue.map((snap) => ({ place: лентаСтанция(tape, view, snap.id), size: battleIconSize(snap, scale) })),
  );
  const size = ships.reduce((sum, ship) => sum + ship.size, 0) / Math.max(1, ships.length);
  return shareWithRoom(
    ships.flatMap(({ place }) => place ?? []),
    size,
  );
}

/** So long that every projectile is seen to arrive before its damage shows. */
function replayStep({ replay }: Pick<OwnReport, 'replay'>): number {
  const step = REPLAY_WITHIN / Math.max(1, replay?.length ?? 0);
  return Math.max(SHORTEST_STEP, Math.min(LONGEST_STEP, step));
}

function sideFlags(pirate: boolean, рой: boolean, обороняется: boolean): Partial<BattleSide> {
  return { pirate: Boolean(pirate), рой: Boolean(рой), обороняется };
}

function startStates({ attackerShips, defenderShips }: OwnReport): Map<FighterName, ShipState> {
  return new Map(
    [...attackerShips, ...defenderShips].map(({ id, hp, shield }) => [id, { hp, shield: shield ?? 0 }]),
  );
}

/** They stand for a defence that the report does not list among the ships. */
function satellites(report: OwnReport, { FW, FH }: BattleField): ShotSource[] {
  const defenders = report.стороныПереставлены ? report.attackerShips : report.defenderShips;
  if (!report.defHasSatDefense || defenders.some(({ sat }) => sat)) return [];
  const cx = FW * (report.стороныПереставлены ? 0.38 : 0.62);
  return [0.36, 0.56].map((height) => ({ cx, cy: FH * height, size: SATELLITE_SIZE, active: true }));
}

export function viewApi(battle: Battle, вУглу: boolean): BattleViewApi {
  const { page, field, report, camera } = battle;
  return {
    field: page.field,
    мир: page.мир,
    фон: page.фон,
    FW: field.FW,
    FH: field.FH,
    report,
    вУглу,
    drawnShare: field.drawnShare,
    юниты: () => всеНаПоле(battle, battle.onField),
    effectOf,
    спутники: () => battle.satSources,
    лучи: () => battle.живыеЛучи,
    вид: () => camera,
    задатьВид(view) {
      Object.assign(camera, view);
      применитьВид(battle);
    },
    fit: () => fieldFit(battle),
    планета: () => field.planetGeo,
    светило: () => field.sunPos,
    sceneShips: () => battle.sceneShips,
    focus: () => battle.focus,
    landing: () => battle.landing,
    freeShare: () => battle.freeShare,
  };
}
