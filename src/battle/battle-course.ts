/** The course of a battle: what is due when, and what each frame does. */
import { t } from '../lang';
import { afterBattleTime, type Battle, setPhase } from './battle';
import { FIRST_FRAME_AT } from './battle-setup';
import { moveView } from './camera';
import { passFrame, runDue } from './clock';
import { minesScene, shieldScene } from './dome';
import { finish } from './endings';
import { placeLabels } from './field-labels';
import { LANDS_WITHIN_STEP, обновитьЛучи } from './flying-shots';
import { moveGlides } from './glide';
import { playTape, показатьКадрЗаписи, применитьРаунд } from './record-playback';
import { stageBattle } from './scripted-battle';
import { вестиФокус } from './ship-focus';
import { closeIn, всеНаПоле, движение } from './steering';
import { вестиПоЛенте } from './tape';
import { drawReserve, placeMarker, spawnUnit, warpIn } from './units';

const WARP_AFTER = 60;
const WARP_EVERY = 70;
/** What came before the fleets met is shown while they come in. */
const EARLY_FRAME_EVERY = 700;
const EARLY_FRAME_LANDS = 450;
const AFTER_TAPE = 400;
const MARKERS_PER_FRAME = 4;

export function placeFleets(battle: Battle): void {
  for (const side of [battle.att, battle.def]) {
    for (const [i, slot] of side.slots.entries()) spawnUnit(battle, side, slot, side.queue[i], false);
    drawReserve(battle, side);
  }
}

/** On the first frame after the opening, when the 3D view has seen an empty field. */
export function openScenes(battle: Battle): void {
  for (const side of [battle.att, battle.def]) {
    for (const [i, slot] of side.slots.entries()) warpIn(battle, side, slot, WARP_AFTER + i * WARP_EVERY);
  }
  if (!battle.точныйПовтор) minesScene(battle);
  shieldScene(battle);
}

export function schedule(battle: Battle): void {
  const { tape, точныйПовтор, battleDuration, field } = battle;
  const at = (ms: number, fn: () => void) => afterBattleTime(battle, ms, fn);
  at(1800, () => closeIn(battle, 0.03 * field.АРЕНА));
  at(0.62 * battleDuration, () => closeIn(battle, 0.04 * field.АРЕНА));
  if (tape) {
    scheduleEarlyFrames(battle);
    return;
  }
  if (точныйПовтор) scheduleReplay(battle);
  else stageBattle(battle);
  at(battleDuration - 520, () => setPhase(battle, t('battle.finishing')));
  at(battleDuration, () => finish(battle));
}

function scheduleEarlyFrames(battle: Battle): void {
  const { replay } = battle.report;
  const early = replay.filter(({ phase }) => phase !== 'round');
  early.forEach((frame, i) => {
    const shown = EARLY_FRAME_EVERY * (i + 1);
    afterBattleTime(battle, shown, () => показатьКадрЗаписи(battle, frame));
    afterBattleTime(battle, shown + EARLY_FRAME_LANDS, () => {
      применитьРаунд(battle, frame, replay.indexOf(frame));
    });
  });
}

function scheduleReplay(battle: Battle): void {
  const { report, шагПовтора } = battle;
  report.replay.forEach((frame, i) => {
    const shown = FIRST_FRAME_AT + i * шагПовтора;
    afterBattleTime(battle, shown, () => показатьКадрЗаписи(battle, frame));
    afterBattleTime(battle, shown + LANDS_WITHIN_STEP * шагПовтора, () => применитьРаунд(battle, frame, i));
  });
}

export function playFrame(battle: Battle, now: number): void {
  if (!battle.clock.finished) fightOn(battle, now);
  moveGlides(battle, now);
  placeMarkers(battle);
  moveView(battle, now);
  placeLabels(battle);
}

/** Nobody sees them: they follow their ships by turns, and their places cost a text each. */
function placeMarkers(battle: Battle): void {
  const units = всеНаПоле(battle, battle.onField);
  const count = Math.min(MARKERS_PER_FRAME, units.length);
  for (let i = 0; i < count; i++) placeMarker(units[battle.nextMarker++ % units.length]);
}

function fightOn(battle: Battle, now: number): void {
  const { clock, tape } = battle;
  const step = passFrame(clock, now);
  обновитьЛучи(battle);
  runDue(clock);
  if (clock.finished) return;
  if (!clock.наПаузе) {
    if (tape && playTape(battle, tape)) afterBattleTime(battle, AFTER_TAPE, () => finish(battle));
    const isLed =
      tape &&
      вестиПоЛенте(tape, всеНаПоле(battle, battle.onField), {
        clock: clock.clock,
        ms: step,
        drawnShare: battle.field.drawnShare,
      });
    if (!isLed) движение(battle, clock.clock, step / 1000);
  }
  вестиФокус(battle, step);
}
