/** The view of one fleet over the whole game screen: opened by a tap on the map, closed by its button or a back press. */

import { устройствоСейчас } from '../client/device';
import { borrowCanvas, type CanvasLoan } from '../client/gpu-canvas';
import { byId, onClick, setText, show } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import type { FleetViewRequest } from '../client/rooms/viewer-room';
import { countedText, t, tИмя } from '../lang';
import { fleetShips } from '../map/fleet-approach';
import { _к3Завести } from '../map/gpu/context';
import { _б3Слабый } from '../map/gpu/software-renderer';
import { host } from '../rules/host';
import { G, getPlayer, getStar, моёМесто } from '../rules/state';
import { _фв3, aimAtFleet } from './fleet-camera';
import { forgetSpace, рисоватьФлот } from './fleet-drawing';
import { снятьФокусФлота } from './fleet-focus';
import { wireFleetInput } from './fleet-input';
import { wireFleetList, нарисоватьСписокФлота, обновитьВидСписка, показатьКарточкуФлота } from './fleet-list';
import { fleetView } from './fleet-state';
import { подобратьЗум } from './formation';

const JOURNAL_SOURCE = 'флот';
const LIST_FITS_BESIDE = 720;

let loan: CanvasLoan | null = null;
let флотХод = 0;
/** The state and the year that the ships were last looked up in. */
let seenState: typeof G | null = null;
let seenYear = 0;

export function wireFleetView(): void {
  onClick('fv-close', закрытьОсмотрФлота);
  onClick('fv-toggle', () => {
    fleetView.флотСписокВиден = !fleetView.флотСписокВиден;
    обновитьВидСписка();
  });
  wireFleetList();
  wireFleetInput();
  byId('fv-canvas')?.addEventListener('contextrestored', forgetSpace);
}

export function открытьОсмотрФлота(request: FleetViewRequest): void {
  const ships = G?.ships ? fleetShips(request) : [];
  if (!ships.length) return;
  закрытьОсмотрФлота();
  Object.assign(fleetView, {
    флотОткрыт: true,
    ids: ships.map(({ id }) => id),
    флотВыбран: -1,
    флотФаза: 0,
    флотМеста: [],
    флотСдвигX: 0,
    флотСдвигY: 0,
    флотСписокВиден: innerWidth > LIST_FITS_BESIDE,
  });
  seenState = null;
  show(byId('fleet-viewer'), true);
  neighbours.syncOverlayHistory?.();
  setText(byId('fv-hint'), t(устройствоСейчас() === 'pc' ? 'fv.hint3' : 'fv.hint3touch'));
  показатьКарточкуФлота(-1);
  обновитьВидСписка();
  followState();
  if (флотОбъёмом()) _фв3Забрать();
  const { clientWidth, clientHeight } = byId('fv-canvas')!;
  fleetView.флотЗум = _фв3.здесь ? 1 : подобратьЗум(ships.length, clientWidth, clientHeight);
  if (_фв3.здесь) aimAtFleet(ships[0], fleetView.флотЗвезда);
  запуститьХодФлота();
}

export function закрытьОсмотрФлота(): void {
  if (!fleetView.флотОткрыт) return;
  fleetView.флотОткрыт = false;
  fleetView.флотФокус = null;
  cancelAnimationFrame(флотХод);
  _фв3Вернуть();
  show(byId('fleet-viewer'), false);
  // As large as the screen, and drawn anew at the next opening.
  byId<HTMLCanvasElement>('fv-canvas')!.width = 0;
  neighbours.releaseOverlayHistory?.();
}

function запуститьХодФлота(): void {
  const frame = () => {
    followState();
    if (!fleetView.флотОткрыт) return;
    флотХод = requestAnimationFrame(frame);
    try {
      рисоватьФлот();
    } catch (error) {
      host.зап?.(JOURNAL_SOURCE, `кадр: ${(error as Error).message}`);
    }
    показатьКарточкуФлота(fleetView.флотВыбран);
  };
  frame();
}

/** After a year or a message from the server the ships are other records, in other places, and some are gone. */
function followState(): void {
  if (seenState === G && seenYear === G.turn) return;
  seenState = G;
  seenYear = G.turn;
  const { флотКорабли: before, флотВыбран, флотФокус, ids } = fleetView;
  const now = new Map(G.ships.map((ship) => [ship.id, ship]));
  const ships = ids.flatMap((id) => now.get(id) ?? []);
  if (!ships.length) {
    закрытьОсмотрФлота();
    return;
  }
  fleetView.флотКорабли = ships;
  const placeNow = (index: number) => ships.findIndex(({ id }) => id === before[index]?.id);
  const focus = флотФокус ? placeNow(флотФокус.номер) : -1;
  if (флотФокус && focus < 0) снятьФокусФлота();
  else if (флотФокус) fleetView.флотФокус = { ...флотФокус, номер: focus };
  if (fleetView.флотВыбран >= 0) fleetView.флотВыбран = placeNow(флотВыбран);
  writeHead();
  нарисоватьСписокФлота();
}

/** Whose fleet it is, and where. All its ships are at the place of the first. */
function writeHead(): void {
  const { флотКорабли } = fleetView;
  const [{ ownerId, travel, locationStarId }] = флотКорабли;
  const from = getStar(travel ? travel.fromId : locationStarId);
  const to = getStar(travel?.toId);
  fleetView.флотЗвезда = to ?? from ?? null;
  fleetView.флотУзвезды = !travel;
  const owner = getPlayer(ownerId);
  const whose = ownerId === моёМесто() ? t('fv.myFleet') : owner ? tИмя(owner.name) : t('fv.unknown');
  setText(byId('fv-name'), `${whose} · ${флотКорабли.length} ${скл(флотКорабли.length)}`);
  const start = from?.name ?? '?';
  setText(byId('fv-sub'), to ? `${start} → ${to.name}` : `${t('fv.inOrbit')} ${start}`);
}

function скл(count: number): string {
  return countedText('fv.ship', count);
}

/** A processor that draws in place of a graphics card could not keep up with a whole galaxy. */
function флотОбъёмом(): boolean {
  return _к3Завести() && !_б3Слабый();
}

function _фв3Забрать(): void {
  loan = borrowCanvas({
    name: JOURNAL_SOURCE,
    rebuilt: seat,
  });
  if (!loan) return;
  _фв3.здесь = true;
  seat(loan.canvas);
}

function _фв3Вернуть(): void {
  _фв3.здесь = false;
  loan?.giveBack();
  loan = null;
}

/** Over the picture of space and under everything that is written on the scene. */
function seat(canvas: HTMLCanvasElement): void {
  canvas.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;z-index:1;pointer-events:none';
  byId('fv-card')?.before(canvas);
}
