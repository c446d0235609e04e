/** Captions and silhouettes over the field: they follow the camera and stay upright and readable. */

import { clamp } from '../rules/state';
import type { Battle, Label } from './battle';
import { fieldSize } from './field-size';
import { battleView } from './view-api';

/** Room for the names above and the buttons below. */
const TOP = 150;
const BOTTOM = 90;
const EDGE = 26;

export function addLabel(battle: Battle, element: HTMLElement, x: number, y: number): void {
  add(battle, { element, x, y, h: 0, keepsInside: false });
}

/** Takes the place of the one before: two would lie on each other. */
export function addCaption(battle: Battle, x: number, h: number, y: number, text: string): void {
  battle.page.labels.querySelector('.landing-caption')?.remove();
  const element = document.createElement('div');
  element.className = 'landing-caption';
  element.textContent = text;
  add(battle, { element, x, y, h, keepsInside: true });
}

export function placeLabels({ labels, page, freeShare }: Battle): void {
  const { width, height } = fieldSize(page.field);
  // The summary hides the names above and takes the lower part of the field.
  const isSummed = freeShare < 1;
  const [highest, lowest] = isSummed ? [EDGE, height * freeShare - EDGE] : [TOP, height - BOTTOM];
  for (let i = labels.length - 1; i >= 0; i--) {
    const { element, x, y, h, keepsInside } = labels[i];
    if (!element.isConnected) {
      labels.splice(i, 1);
      continue;
    }
    const point = battleView.pointOnScreen ? battleView.pointOnScreen(x, h, y) : { x, y };
    // On a small phone the summary may leave no room: it would cover the caption by half.
    element.style.visibility = point && (!keepsInside || highest <= lowest) ? 'visible' : 'hidden';
    if (!point) continue;
    const left = `${point.x.toFixed(1)}px`;
    // A caption's middle stands at its point.
    element.style.transform = keepsInside
      ? `translate(clamp(12px, ${left} - 50%, ${width - 12}px - 100%), calc(${clamp(point.y, highest, lowest).toFixed(1)}px - 50%))`
      : `translate(${left}, ${point.y.toFixed(1)}px)`;
  }
}

function add({ labels, page }: Battle, label: Label): void {
  labels.push(label);
  page.labels.append(label.element);
}
