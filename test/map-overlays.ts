/** What lies over the map only now and then, brought up at once for the pictures. Each runs inside the page. */

import type { Neighbours } from '../src/client/rooms';
import type * as Popups from '../src/hud/achievement-popups';
import type * as FirstContact from '../src/hud/first-contact';
import type * as Hints from '../src/hud/hints';
import type * as News from '../src/hud/news-card';
import type * as StarCard from '../src/hud/star-card/star-card';
import type * as Toasts from '../src/hud/toasts';
import type * as Language from '../src/lang';
import type * as Rules from '../src/rules';
import type * as Prologue from '../src/shell/party/race-prologue';

declare const ЗВ: typeof Rules &
  typeof Language &
  typeof News &
  typeof FirstContact &
  typeof Popups &
  typeof Hints &
  typeof Toasts &
  typeof StarCard &
  typeof Prologue & { readonly neighbours: Neighbours };

export const MAP_OVERLAYS = {
  'star-own': () => ЗВ.showStarTooltip(ЗВ.playerColonies(0)[0]),
  'star-foreign': () => {
    const star = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId !== null && ownerId > 0)!;
    star.explored[0] = true;
    ЗВ.showStarTooltip(star);
  },
  'star-free': () => {
    const { stars } = ЗВ.G.galaxy;
    ЗВ.showStarTooltip(stars.find(({ ownerId, explored }) => ownerId === null && explored[0]) ?? stars[1]);
  },
  'star-unknown': () => {
    const star = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId !== 0)!;
    star.explored[0] = false;
    ЗВ.showStarTooltip(star);
  },
  news: () => {
    const [own, other] = ЗВ.G.galaxy.stars.map(({ name }) => name);
    const item = (kind: Rules.NewsKind, key: string, slots: Record<string, string | number>) => {
      return { kind, text: ЗВ.msg(key, slots), data: {} };
    };
    ЗВ.showEventCard([
      item('colony', 'log.newColony', { где: own }),
      item('battle', 'log.pirates', { где: other }),
      item('capture_loss', 'log.piratesLoot', { где: own, сколько: 210 }),
      item('elimination', 'log.raceDead', { кто: ЗВ.tИмя(ЗВ.G.players[1].name) }),
      item('capture_win', 'log.weTook', { где: other }),
      item('star', 'log.newStar', { где: other }),
      item('building', 'log.queueRefund', { где: own, сумма: 1200 }),
      item('contact', 'log.firstContact', { кто: ЗВ.tИмя(ЗВ.G.players[2].name) }),
    ]);
  },
  meeting: () => {
    const power = ЗВ.G.players.find(({ id, alive, isPirate }) => id > 0 && alive && !isPirate)!;
    ЗВ.G.встречиЖдут = [{ место: 0, кто: power.id, год: ЗВ.G.turn }];
    ЗВ.показатьВстречу();
  },
  prologue: () => void ЗВ.показатьПрологРасы(),
  achievement: () => ЗВ.показатьДостижения(ЗВ.ДОСТИЖЕНИЯ.filter(({ раса }) => раса).slice(0, 1)),
  toast: () => ЗВ.showToastMulti([ЗВ.t('fleet.noBase'), ЗВ.t('fleet.allNearBase')]),
  hint: () => ЗВ.showHintNear(document.getElementById('btn-autoplay'), ЗВ.t('hint.turnButton')),
  defeat: () => {
    const winner = ЗВ.ranking(ЗВ.realPlayers().filter(({ id }) => id !== 0))[0];
    const новыеДостижения = ЗВ.ДОСТИЖЕНИЯ.filter(({ раса }) => раса).slice(0, 3);
    Object.assign(ЗВ.G, { over: true, winnerId: winner.id, winReason: 'supremacy', новыеДостижения });
    ЗВ.neighbours.showGameOverOverlay?.();
  },
  pile: () => {
    const text = ЗВ.t('log.treatyBroken');
    ЗВ.G.pendingEvents = Array.from({ length: 14 }, () => ({ kind: 'war', text, data: {} }));
    ЗВ.G.galacticEvents = [
      { kind: 'supernova', starId: ЗВ.G.galaxy.stars[3].id, yearsLeft: 7 },
      { kind: 'ionstorm', yearsLeft: 12 },
    ] as typeof ЗВ.G.galacticEvents;
  },
};

/** Leaves the bare map. */
export function clearMap(): void {
  Object.assign(ЗВ.G, { over: false, встречиЖдут: [] });
  for (const card of document.querySelectorAll('.scrim:not(#panel-scrim), .ach-toast, .hint-bubble')) {
    card.remove();
  }
  document.querySelector<HTMLElement>('#panel.open #panel-close')?.click();
  document.querySelector<HTMLElement>('#mode-bar.show #mode-bar-cancel')?.click();
  ЗВ.closeStarTooltip();
}
