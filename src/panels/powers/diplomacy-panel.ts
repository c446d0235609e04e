/** Relations with the other powers: what they offer, how they stand, and what the player may say to them. */
import { действия } from '../../client/actions';
import { isLinkLost } from '../../client/lost-link';
import { showToast } from '../../hud/toasts';
import {
  caps,
  countedText,
  html,
  type Markup,
  type MarkupValue,
  msg,
  msgHtml,
  t,
  tИмя,
  имяСпеца,
} from '../../lang';
import { peaceChance, playerPower, trustFactor } from '../../rules/ai';
import { DIPLO_STATES, raceById } from '../../rules/content';
import { yearsText, yearWord } from '../../rules/economy';
import {
  type DiploOffer,
  diploState,
  diploTreaty,
  findOffer,
  haveMet,
  peaceRefusal,
  СРОК_ПРЕДЛОЖЕНИЯ,
  переговорыЖдать,
} from '../../rules/fleet';
import {
  currentYear,
  G,
  getPlayer,
  humanPlayer,
  type Player,
  playerColonies,
  type Seat,
  моёМесто,
} from '../../rules/state';
import { realPlayers } from '../../rules/threats';
import { emptyHint, itemCard } from '../cards';
import { wirePresses } from '../controls';
import { openPanel } from '../sliding-panel';
import { слотСтанции } from '../station-slot';

const ICON_SIZE = 28;
/** Years before an answer is due at which it gets pressing. */
const PRESSING = 3;

/**
 * Only living powers other than the player count. Those already met get a card each, while the
 * rest are passed on as a bare number, so the panel tells how many are unknown but not who they
 * are.
 */
export function openDiploPanel(): void {
  const me = humanPlayer();
  const others = realPlayers().filter(({ id, alive }) => alive && id !== me.id);
  const met = others.filter(({ id }) => haveMet(me.id, id));
  openPanel(t('panel.diplomacy'), diploBody(me, met, others.length - met.length), {
    key: 'diplo',
    redraw: openDiploPanel,
    wire(root, signal) {
      // A press hands over the seat as text from the button's data attribute, so it is turned into
      // a number first. The panel is drawn again after the act, not before, so that the cards and
      // buttons show what the act has changed at once.
      const withSeat = (act: (seat: Seat) => void) => (seat: string) => {
        act(Number(seat));
        openDiploPanel();
      };
      wirePresses(root, signal, {
        accept: withSeat(acceptOffer),
        refuse: withSeat(refuseOffer),
        peace: withSeat(requestPeace),
        war: withSeat((seat) => действия.setDiploState(моёМесто(), seat, 'war', t('diplo.youDeclared'))),
      });
    },
  });
}

/** How long the player may still think about an offer, and what silence leads to. */
export function срокОтвета({ kind, year }: DiploOffer): Markup {
  // Years left never fall below zero: an overdue offer reads as 0. An offer made 2 years ago has
  // the full term less 2 left, and from 3 years down the line turns red.
  const left = Math.max(0, СРОК_ПРЕДЛОЖЕНИЯ - (currentYear() - (year || 0)));
  const итог = t(kind === 'tribute' ? 'diplo.silenceWar' : 'diplo.silenceDrop');
  return html`<p class="small ${left <= PRESSING ? 'red' : 'gold'}">${msg('diplo.answerIn', { лет: yearsText(left), итог })}</p>`;
}

function diploBody(me: Player, met: readonly Player[], unmet: number): Markup {
  // With nobody met there are no offers or cards to show, so the hint takes the place of the whole
  // body. Its second part appears only if some living power is still to be found.
  if (!met.length) {
    return emptyHint(html`${t('diplo.noContact')}${unmet > 0 && html`<br><br>${t('diplo.hint')}`}`);
  }
  const offers = offersTo(me.id);
  return html`
    ${offers.length > 0 && html`<h3 class="section-title">${t('diplo.offered')}</h3>${offers.map(offerCard)}`}
    <h3 class="section-title">${t('diplo.relations')}</h3>
    <div class="card-grid">${met.map((power) => relationCard(me, power))}</div>
    ${footnote(me, unmet)}`;
}

function offersTo(seat: Seat): DiploOffer[] {
  // An offer without an addressee counts as made to seat 0.
  return (G.diploOffers ?? []).filter(({ toId }) => (toId ?? 0) === seat);
}

function offerCard(offer: DiploOffer): Markup {
  const { fromId, kind, sum, year } = offer;
  const from = getPlayer(fromId);
  // An offer whose sender can't be found yields empty markup, so the rest of the list is still
  // drawn.
  if (!from) return html``;
  const isTribute = kind === 'tribute';
  return itemCard({
    icon: слотСтанции(from.race, ICON_SIZE),
    title: powerName(from),
    side: html`<span class="tag gold">${msg('diplo.year', { год: year })}</span>`,
    tone: 'gold',
    body: html`<p>${isTribute ? msg('diplo.demandsTribute', { сумма: sum }) : t('diplo.offersPeace')}</p>
      ${срокОтвета(offer)}
      <div class="card-buttons">
        <button type="button" class="btn btn-small btn-primary" data-accept="${fromId}">${t(isTribute ? 'diplo.pay' : 'diplo.makePeace')}</button>
        <button type="button" class="btn btn-small btn-quiet" data-refuse="${fromId}">${t('diplo.refuse')}</button>
      </div>`,
  });
}

export function relationCard(me: Player, power: Player): Markup {
  const relation = diploState(me.id, power.id);
  const { icon, name, color } = DIPLO_STATES[relation];
  const colonies = playerColonies(power.id).length;
  // The divisor is at least 1, so a player with no power causes no division by zero. With 150
  // against 100 the ratio is 1.5 and the other is called stronger; 60 against 100 gives 0.6,
  // weaker. Exactly 1.4 or 0.7 still counts as equal.
  const ratio = playerPower(power.id) / Math.max(1, playerPower(me.id));
  const line = {
    спец: имяСпеца(power.spec),
    колоний: colonies,
    колслово: countedText('unit.colony', colonies),
    сила: t(ratio > 1.4 ? 'diplo.stronger' : ratio < 0.7 ? 'diplo.weaker' : 'diplo.equal'),
  };
  const pause = переговорыЖдать(me.id, power.id);
  const isWar = relation === 'war';
  // The order of arguments is sender, then addressee. Either offer closes the peace button, but
  // only the player's own, made to a power that is not a computer one, brings the note about
  // waiting.
  const hasAsked = findOffer(me.id, power.id) !== undefined;
  const isAsked = findOffer(power.id, me.id) !== undefined;
  return itemCard({
    icon: слотСтанции(power.race, ICON_SIZE),
    title: powerName(power),
    side: html`<span class="tag" style="color:${color}">${icon} ${name}</span>`,
    body: html`<p class="small dim">${msg('diplo.line', line)}</p>
      ${isWar && power.isAI && willingness(me.id, power.id)}
      ${hasAsked && !power.isAI && html`<p class="small gold">${t('diplo.awaitingPerson')}</p>`}
      <div class="card-buttons">${isWar ? peaceButton(power.id, pause, hasAsked || isAsked) : warButton(me.id, power.id)}</div>`,
  });
}

/** The chance shown is the very one that decides. */
function willingness(me: Seat, other: Seat): Markup {
  // The limits are applied to the rounded percentage, so the word always agrees with the number
  // beside it: 0.596 becomes 60 and reads as high, 0.294 becomes 29 and reads as low.
  const chance = Math.round(peaceChance(me, other) * 100);
  const [word, colour] = chance >= 60 ? ['High', 'green'] : chance >= 30 ? ['Mid', 'gold'] : ['Low', 'red'];
  return html`<p class="small">${t('diplo.willingness')}: <b class="${colour}">${t(`diplo.willing${word}`)}</b>
    <span class="faint">· ${chance}%</span></p>`;
}

/** An offer that stands is answered first, by the side that it was made to. */
function peaceButton(seat: Seat, pause: number, isOffered: boolean): Markup {
  // A running pause both changes the label to the years left and disables the button. A standing
  // offer only disables it and keeps the usual label.
  const label =
    pause > 0
      ? msg('diplo.waitYears', { лет: pause, годслово: caps(yearWord(pause)) })
      : t('diplo.offerPeace');
  return html`<button type="button" class="btn btn-small" data-peace="${seat}" ${(pause > 0 || isOffered) && html`disabled`}>${label}</button>`;
}

function warButton(me: Seat, seat: Seat): Markup {
  // A treaty changes only the wording. The press gives the same order for war in either case.
  const label = t(diploTreaty(me, seat) ? 'diplo.breakPeace' : 'diplo.declareWarBtn');
  return html`<button type="button" class="btn btn-small btn-danger" data-war="${seat}">${label}</button>`;
}

function powerName({ name, color, race }: Player): Markup {
  return html`<span style="color:${color}"><span class="emblem">${raceById(race).emblem}</span> ${tИмя(name)}</span>`;
}

function footnote(me: Player, unmet: number): Markup {
  const державы = countedText('diplo.powers', unmet);
  // A player without a betrayal count is treated as having none, and the red line is then left
  // out. The trust factor is shown as a percentage: 0.75 becomes 75.
  const betrayals = me.betrayals ?? 0;
  const trust = { n: betrayals, процент: Math.round(trustFactor(me.id) * 100) };
  const lines: MarkupValue[] = [
    unmet > 0 && html`${msgHtml('diplo.notFound', { сколько: html`<b>${unmet}</b>`, державы })}<br>`,
    t('diplo.piratesNote'),
    betrayals > 0 && html`<br><span class="red">${msg('diplo.betrayals', trust)}</span>`,
  ];
  return html`<p class="panel-note dim">${lines}</p>`;
}

/** The offer may have gone since the panel was drawn: then nothing happens. */
function acceptOffer(from: Seat): void {
  // The button carries just the sender's seat, so the offer is looked up afresh among those made
  // to the player. The order of the checks matters: with the link lost the action isn't called at
  // all, and the toast about funds appears only when the action was called and returned a falsy
  // value.
  const offer = offersTo(моёМесто()).find(({ fromId }) => fromId === from);
  if (offer && !isLinkLost() && !действия.acceptOffer(offer)) showToast(t('diplo.noFunds'));
}

function refuseOffer(from: Seat): void {
  const offer = offersTo(моёМесто()).find(({ fromId }) => fromId === from);
  if (offer) действия.refuseOffer(offer);
}

/** In a network party the server decides, and its answer comes with the next state. */
function requestPeace(seat: Seat): void {
  // There are three answers. Null ends here without a toast, true announces peace, and false shows
  // the reason for refusal, for which the asked power comes first and the player second.
  const agrees = действия.askForPeace(моёМесто(), seat);
  if (agrees === null) return;
  const кто = tИмя(getPlayer(seat)?.name);
  showToast(agrees ? msg('diplo.peaceAgreed', { кто }) : peaceRefusal(seat, моёМесто()));
}
