/**
 * The battle screen plays back one battle that the year step has decided: in a small window over the map, or on the
 * full screen. Closing it ends all that it has running.
 */
import { isTyping, pressesControl } from '../client/keys';
import { neighbours } from '../client/rooms';
import { whenResized } from '../client/when-resized';
import { WINDOWS } from '../client/windows';
import { releaseOverlayHistory, syncOverlayHistory } from '../hud/overlay-stack';
import { showToast } from '../hud/toasts';
import { t } from '../lang';
import type { BattleReport } from '../rules/fleet';
import { G } from '../rules/state';
import { afterBattleTime, type Battle, isInCorner, part } from './battle';
import { openScenes, placeFleets, playFrame, schedule } from './battle-course';
import { makeBattleScreen } from './battle-markup';
import { makeBattle, viewApi } from './battle-setup';
import { keepMiddle, применитьВид } from './camera';
import { wireCameraInput } from './camera-input';
import { stopForGood } from './clock';
import { forgetSpareEffects } from './effect-nodes';
import { finish } from './endings';
import { forgetSpareShots, погаситьВсеЛучи } from './flying-shots';
import { withoutIcon } from './own-side';
import { leaveShip } from './ship-focus';
import { measureSummary, noteSummary } from './summary';
import { battleView } from './view-api';

const SKIPS_WITHOUT_VIEW_AFTER = 60;
const SUMMARY_READ_AFTER = 1000;
/** A finished corner battle can be enlarged for its card this long; then it makes room for what waits behind it. */
const CORNER_STAYS = 4000;

interface OpenBattle {
  readonly battle: Battle;
  readonly end: AbortController;
  readonly onClose: (() => void) | undefined;
}

let current: OpenBattle | null = null;

/** One at a time. `onClose` may open the next one at once. */
export function showBattleReport(
  report: BattleReport,
  onClose?: () => void,
  { вУглу = false }: { readonly вУглу?: boolean } = {},
): void {
  closeBattle();
  const root = makeBattleScreen(report, {
    isCorner: вУглу,
    isNetwork: Boolean(G.сетеваяИгра),
    waiting: G.battleReports?.length ?? 0,
  });
  document.getElementById('app')?.append(root);
  const find = (name: string) => root.querySelector<HTMLElement>(`.${name}`)!;
  const page = {
    root,
    field: find('battle-field'),
    фон: find('battle-backdrop'),
    мир: find('battle-world'),
    labels: find('battle-labels'),
  };
  const end = new AbortController();
  const battle = makeBattle(report, page, end.signal);
  current = { battle, end, onClose };
  if (!вУглу) fillScreen(root);
  placeFleets(battle);
  neighbours.бойНачался?.();
  применитьВид(battle);
  wireCameraInput(battle);
  const forgetField = whenResized(page.field, () => keepMiddle(battle));
  end.signal.addEventListener('abort', forgetField);
  wireButtons(battle);
  addEventListener('resize', () => measureSummary(battle), { signal: end.signal });
  if (вУглу) wireCorner(battle);
  if (!battleView.бой3Dначать?.(viewApi(battle, вУглу))) {
    page.field.classList.add('battle-no-gl');
    afterBattleTime(battle, SKIPS_WITHOUT_VIEW_AFTER, () => finish(battle, true));
  }
  // Last, since a hidden field can't be measured.
  if (WINDOWS.page.isOpen()) keepBattleOn('page');
  schedule(battle);
  runFrames(battle);
}

function runFrames(battle: Battle): void {
  let isFirst = true;
  let overSince = Infinity;
  const frame = (now: number) => {
    if (battle.life.aborted) return;
    requestAnimationFrame(frame);
    if (isOutOfSight(battle)) {
      overSince = Infinity;
      return;
    }
    playFrame(battle, now);
    if (isFirst) openScenes(battle);
    isFirst = false;
    if (!isOverInCorner(battle)) return;
    overSince = Math.min(overSince, now);
    if (now - overSince > CORNER_STAYS) закрытьУголок(battle);
  };
  requestAnimationFrame(frame);
}

/** Takes the screen away with everything that it has running; answers whether there was one. */
function closeBattle(): boolean {
  if (!current) return false;
  const { battle, end } = current;
  current = null;
  погаситьВсеЛучи(battle);
  stopForGood(battle.clock);
  for (const timer of battle.timers) clearTimeout(timer);
  end.abort();
  battleView.бой3Dзакончить?.();
  battle.page.root.remove();
  releaseOverlayHistory();
  forgetSpareEffects();
  forgetSpareShots();
  neighbours.бойКончился?.();
  return true;
}

function closeAndGoOn(): void {
  const onClose = current?.onClose;
  if (closeBattle()) onClose?.();
}

/** A battle in the corner waits with its map behind a page; no battle outlives the party. */
export function keepBattleOn(screen: string): void {
  if (screen !== 'game' && screen !== 'page') closeBattle();
  else if (current && isInCorner(current.battle)) {
    current.battle.page.root.classList.toggle('hidden', screen === 'page');
  }
}

/** A battle in the corner waits behind whatever hides it. */
function isOutOfSight(battle: Battle): boolean {
  const isHidden = battle.page.root.classList.contains('hidden');
  return isInCorner(battle) && (isHidden || WINDOWS.shipViewer.isOpen() || WINDOWS.fleetViewer.isOpen());
}

function isOverInCorner(battle: Battle): boolean {
  return isInCorner(battle) && battle.page.root.classList.contains('бой-итог');
}

export function снятьФокусБоя(): boolean {
  return current ? leaveShip(current.battle) : false;
}

function wireButtons(battle: Battle): void {
  const onPress = (id: string, fn: () => void) => part(battle, id)?.addEventListener('click', fn);
  const { life: signal, clock } = battle;
  onPress('battle-skip', () => finish(battle, true));
  onPress('battle-skip-all', () => {
    G.battleReports = [];
    finish(battle, true);
  });
  onPress('battle-pause', () => setPause(battle, !clock.наПаузе));
  onPress('battle-close', closeAndGoOn);
  // Before the shell's keys, or the press that ends the year would pause the battle which that opens.
  addEventListener(
    'keydown',
    (event) => {
      const act = isTyping(event) || isOutOfSight(battle) ? null : keyAction(battle, event);
      if (!act) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      if (!event.repeat) act();
    },
    { signal, capture: true },
  );
  // Before the shell's keys: one press lets go of the ship and closes nothing else.
  addEventListener(
    'keydown',
    (event) => {
      if (event.code === 'Escape' && leaveShip(battle)) event.stopImmediatePropagation();
    },
    { signal, capture: true },
  );
}

const nothing = () => {};

/** What the press does here; nothing for one that is the shell's. */
function keyAction(battle: Battle, event: KeyboardEvent): (() => void) | null {
  const { clock } = battle;
  const { code } = event;
  if (code !== 'Space' && !(code === 'Enter' && clock.finished)) return null;
  // The map and its panels stay usable beside a corner battle.
  if ((clock.finished || isInCorner(battle)) && pressesControl(event)) return null;
  if (!clock.finished) return () => setPause(battle, !clock.наПаузе);
  if (isInCorner(battle)) {
    return code === 'Space' && isOverInCorner(battle) ? () => закрытьУголок(battle) : null;
  }
  // A press that was meant as a pause must not take away a card that has only just come.
  return performance.now() - battle.summarySince > SUMMARY_READ_AFTER ? closeAndGoOn : nothing;
}

function setPause(battle: Battle, isPaused: boolean): void {
  const { clock, page } = battle;
  if (clock.finished) return;
  clock.наПаузе = isPaused;
  page.root.classList.toggle('battle-paused', isPaused);
  const button = part(battle, 'battle-pause');
  button?.classList.toggle('on', isPaused);
  if (button) button.textContent = t(isPaused ? 'battle.resume' : 'battle.pause');
}

function wireCorner(battle: Battle): void {
  const { root } = battle.page;
  root.addEventListener('click', ({ target }) => {
    const button = (target as Element).closest('.уг-кнопка');
    if (!button) {
      expand(battle);
      return;
    }
    if (button.id === 'уг-все') {
      const last = G.battleReports?.splice(0).at(-1);
      if (last?.resultText) showToast(withoutIcon(last.resultText));
    }
    закрытьУголок(battle);
  });
}

/** Nobody has read the card of a battle that ends in the corner. */
function закрытьУголок({ report: { resultText } }: Battle): void {
  if (resultText) showToast(withoutIcon(resultText));
  closeAndGoOn();
}

function fillScreen(root: HTMLElement): void {
  root.focus({ preventScroll: true });
  syncOverlayHistory();
}

/** The battle goes on from where it is; the field keeps its numbers and is drawn larger. */
function expand(battle: Battle): void {
  const { root } = battle.page;
  if (!isInCorner(battle)) return;
  root.classList.remove('в-углу');
  root.querySelector('.уг-шапка')?.remove();
  keepMiddle(battle);
  fillScreen(root);
  battleView.бой3DвПолныйЭкран?.();
  noteSummary(battle);
}
