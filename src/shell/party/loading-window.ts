/** The loading window of the boot page, shared by the boot screen and the loading of a party. */
import { type Markup, markupText, msgHtml, NO_MARKUP, t } from '../../lang';

const TIPS = 8;

/** One of the loading tips in the player's language. */
export function loadingTip(): Markup {
  const key = `tip.${Math.floor(Math.random() * TIPS)}`;
  return t(key) === key ? NO_MARKUP : msgHtml(key);
}

/** `party` puts the picture of a party behind it. */
export function openLoadingWindow(title: string, step: string, party = false): void {
  const window = loadingElement('screen-loading');
  window.classList.remove('hidden');
  window.classList.toggle('ingame', party);
  // It takes the keys from what it covers.
  window.tabIndex = -1;
  loadingElement('load-sub').textContent = title;
  loadingElement('load-tip').innerHTML = markupText(loadingTip());
  showLoadingStep(step);
}

export function closeLoadingWindow(): void {
  const window = loadingElement('screen-loading');
  window.classList.add('hidden');
  window.classList.remove('ingame', 'done');
}

export function showLoadingStep(text: string): void {
  loadingElement('load-step').textContent = text;
}

export function showLoadingShare(percent: number): void {
  const text = `${Math.round(percent)}%`;
  loadingElement('load-fill').style.width = text;
  loadingElement('load-pct').textContent = text;
}

export function loadingElement(id: string): HTMLElement {
  return document.getElementById(id)!;
}
