/** A ship in focus: the view comes near it, a drag turns it, and letting go leads back to the whole fleet. */
import { neighbours } from '../client/rooms';
import { нарисоватьСписокФлота, показатьКарточкуФлота } from './fleet-list';
import { fleetView, ФЛОТ_НАКЛОН } from './fleet-state';

const NARROW = 600;

export function фокусФлота(номер: number): void {
  const { флотФокус: before, флотЗум, флотСдвигX, флотСдвигY } = fleetView;
  fleetView.флотФокус = {
    номер,
    дПоворот: 0,
    наклон: ФЛОТ_НАКЛОН,
    зумЦель: innerWidth < NARROW ? 2.2 : 2.6,
    зумБыл: before?.зумБыл ?? флотЗум,
    сдвигБыл: before?.сдвигБыл ?? [флотСдвигX, флотСдвигY],
  };
  fleetView.флотВыбран = номер;
  нарисоватьСписокФлота();
}

/** Answers whether a ship was in focus. */
export function снятьФокусФлота(): boolean {
  const { флотФокус } = fleetView;
  if (!флотФокус) return false;
  neighbours.noteLostFocus?.();
  fleetView.флотЗум = флотФокус.зумБыл;
  [fleetView.флотСдвигX, fleetView.флотСдвигY] = флотФокус.сдвигБыл;
  fleetView.флотФокус = null;
  fleetView.флотВыбран = -1;
  нарисоватьСписокФлота();
  показатьКарточкуФлота(-1);
  return true;
}
