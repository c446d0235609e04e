/** A dimmed layer over the whole game with one card in it, for what must be answered first. */
import { html, type Markup, markupText, t } from '../lang';
import { settings } from '../rules/state';
import { hearOnceSeen, seenSoon } from './early-press';
import { neighbours } from './rooms';

export interface OverlayCard {
  readonly layer: HTMLElement;
  close(): void;
}

export interface OverlayOptions {
  /** Style classes of the layer, besides `scrim`. At most one layer with them is open. */
  readonly layer: string;
  readonly card: string;
  /** Runs when the player leaves the card without choosing: outside it or with Escape. */
  readonly onLeave?: () => void;
  /** Only the card's own buttons close it. */
  readonly mustAnswer?: boolean;
  /** Only to be read: the player's next key closes it and does what it does in the game. */
  readonly keysGoOn?: boolean;
  /** The player has not asked for it. */
  readonly opensByItself?: boolean;
}

export function openOverlayCard(
  body: Markup,
  { layer, card, onLeave, mustAnswer, keysGoOn, opensByItself }: OverlayOptions,
): OverlayCard {
  document.querySelector(`.scrim.${layer}`)?.remove();
  const element = document.createElement('div');
  element.className = `scrim ${layer}`;
  element.innerHTML = markupText(
    html`<div class="overlay-card scrolls ${card}" role="dialog" aria-modal="true" tabindex="-1">${body}</div>`,
  );
  const isSeen = seenSoon();
  if (opensByItself) hearOnceSeen(element);
  const close = () => {
    element.remove();
    neighbours.releaseOverlayHistory?.();
  };
  const leave = () => {
    if (mustAnswer) return;
    close();
    onLeave?.();
  };
  element.addEventListener('click', (event) => {
    if (event.target === element && isSeen(event)) leave();
  });
  element.addEventListener('keydown', (event) => {
    // It then closes what lies beneath the question.
    if (event.code === 'Escape' && mustAnswer) return;
    // Pressed for what the card came over.
    if (opensByItself && event.code !== 'Tab' && !isSeen(event)) {
      event.stopPropagation();
      return;
    }
    // The card has the focus until the player walks on to one of its buttons.
    const onCard = event.target === element.firstElementChild;
    if (onCard && keysGoOn && isGameKey(event.code)) {
      leave();
      return;
    }
    if (event.code === 'Escape') leave();
    else if (event.code === 'Tab') keepFocusInside(element, event);
    else if (event.code === 'Enter' && onCard && !event.repeat) {
      event.preventDefault();
      if (keysGoOn) leave();
      else if (isSeen(event)) element.querySelector<HTMLElement>('.btn-primary:not(:disabled)')?.click();
    }
    // Keys pressed over a card are no orders to the game below it.
    event.stopPropagation();
  });
  document.getElementById('app')?.append(element);
  (element.firstElementChild as HTMLElement).focus();
  neighbours.syncOverlayHistory?.();
  return { layer: element, close };
}

export interface Question {
  readonly title: string;
  readonly text: string;
  readonly yes: string;
  readonly no?: string;
  /** It isn't about what the player has just done, and only a button answers it. */
  readonly opensByItself?: boolean;
}

/** Asks before something is lost for good. */
export function askPlayer({ title, text, yes, no, opensByItself }: Question): Promise<boolean> {
  return new Promise((answer) => {
    const body = html`
      <h2 class="card-title">${title}</h2>
      <p>${text}</p>
      <div class="card-actions stays">
        <button id="answer-no" class="btn btn-quiet" data-answer="no" type="button">${no ?? t('btn.cancel2')}</button>
        <button class="btn ${opensByItself ? 'btn-primary' : 'btn-danger'}" data-answer="yes" type="button">${yes}</button>
      </div>`;
    const card = openOverlayCard(body, {
      layer: 'question',
      card: 'question-card',
      onLeave: () => answer(false),
      mustAnswer: opensByItself,
      opensByItself,
    });
    for (const button of card.layer.querySelectorAll<HTMLElement>('[data-answer]')) {
      button.addEventListener('click', () => {
        card.close();
        answer(button.dataset.answer === 'yes');
      });
    }
  });
}

function isGameKey(code: string): boolean {
  return code !== 'Escape' && Object.values(settings.keys).includes(code);
}

function keepFocusInside(layer: HTMLElement, event: KeyboardEvent): void {
  const stops = [...layer.querySelectorAll<HTMLElement>('button, input, a[href]')];
  const edge = event.shiftKey ? stops[0] : stops.at(-1);
  if (document.activeElement !== edge) return;
  event.preventDefault();
  (event.shiftKey ? stops.at(-1) : stops[0])?.focus();
}
