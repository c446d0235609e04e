/** Captions and silhouettes over the field: they follow the camera and stay upright and readable. */
import type { Battle } from './battle';
import { battleView } from './view-api';

export function addLabel(battle: Battle, element: HTMLElement, x: number, y: number): void {
  battle.labels.push({ element, x, y });
  battle.page.labels.append(element);
}

export function addCaption(battle: Battle, x: number, y: number, text: string): void {
  const caption = document.createElement('div');
  caption.className = 'landing-caption';
  caption.textContent = text;
  addLabel(battle, caption, x, y);
}

export function placeLabels({ labels }: Battle): void {
  for (let i = labels.length - 1; i >= 0; i--) {
    const { element, x, y } = labels[i];
    if (!element.isConnected) {
      labels.splice(i, 1);
      continue;
    }
    const point = battleView.pointOnScreen ? battleView.pointOnScreen(x, 0, y) : { x, y };
    element.style.visibility = point ? 'visible' : 'hidden';
    if (point) element.style.transform = `translate(${point.x.toFixed(1)}px,${point.y.toFixed(1)}px)`;
  }
}
