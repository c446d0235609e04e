/** An explanation stands right beside the thing it explains, and comes once on a device. */
import { interfaceScale } from '../client/interface-scale';
import { html, markupText, t } from '../lang';
import { clamp, saveSettings, settings } from '../rules/state';

const GAP = 12;
const EDGE = 8;
const TAIL_HALF = 6;
const FADES_IN = 260;
/** The press that brought the hint up must not take it away. */
const DEAF_FOR = 300;
const STAYS = 12_000;

/** Without a key the hint comes every time. */
export function showHintNear(targetEl: Element | null | undefined, text: string, key?: string): void {
  const stage = document.getElementById('stage');
  if (!targetEl || !stage || (key && settings.hints?.[key])) return;
  if (key) {
    settings.hints = { ...settings.hints, [key]: true };
    saveSettings(settings);
  }
  const bubble = document.createElement('button');
  bubble.type = 'button';
  bubble.className = 'hint-bubble';
  bubble.innerHTML = markupText(
    html`<span role="status">${text}</span><span class="hint-ok">${t('ui.gotIt')}</span><span class="hint-tail"></span>`,
  );
  stage.append(bubble);
  place(bubble, stage, targetEl);
  requestAnimationFrame(() => bubble.classList.add('show'));
  closeWhenRead(bubble);
}

/** Left of the target, or above it where there is no room, or another button. */
function place(bubble: HTMLElement, stage: HTMLElement, targetEl: Element): void {
  const field = boxInPage(stage);
  const target = boxInPage(targetEl);
  const { offsetWidth: width, offsetHeight: height } = bubble;
  const beside = target.left - field.left - width - GAP;
  const group = boxInPage(targetEl.parentElement!);
  const isBeside = beside >= EDGE && target.left - group.left < GAP;
  const above = target.left - field.left + target.width / 2 - width / 2;
  const left = isBeside ? beside : clamp(above, EDGE, field.width - width - EDGE);
  const tail = isBeside ? height / 2 : above + width / 2 - left;
  const top = isBeside
    ? target.top - field.top + target.height / 2 - height / 2
    : target.top - field.top - height - GAP;
  bubble.classList.add(isBeside ? 'tail-right' : 'tail-bottom');
  bubble.style.setProperty('--tail', `${tail - TAIL_HALF}px`);
  bubble.style.left = `${Math.round(left)}px`;
  bubble.style.top = `${Math.round(clamp(top, EDGE, field.height - height - EDGE))}px`;
}

function boxInPage(element: Element): DOMRect {
  const { left, top, width, height } = element.getBoundingClientRect();
  const scale = interfaceScale();
  return new DOMRect(left / scale, top / scale, width / scale, height / scale);
}

/** Any action of the player means that the hint was read or is not needed. */
function closeWhenRead(bubble: HTMLElement): void {
  const listening = new AbortController();
  const close = () => {
    if (listening.signal.aborted) return;
    listening.abort();
    bubble.classList.remove('show');
    setTimeout(() => bubble.remove(), FADES_IN);
  };
  bubble.addEventListener('click', (event) => {
    event.stopPropagation();
    close();
  });
  setTimeout(() => {
    if (listening.signal.aborted) return;
    document.addEventListener('pointerdown', close, { capture: true, signal: listening.signal });
  }, DEAF_FOR);
  setTimeout(close, STAYS);
}
