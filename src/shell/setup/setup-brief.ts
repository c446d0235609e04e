/** The brief: what the party will be like, shown before it starts. */

import { openOverlayCard } from '../../client/overlay-card';
import { translatedText } from '../../client/translated-text';
import { startGift } from '../../hud/new-party/race-card';
import { countedText, html, type Markup, msg, msgHtml, plural, t, tk, коротСпец } from '../../lang';
import { GRACE_YEARS } from '../../rules/ai';
import { SPEC_ADJ, type VictoryMode, victoryModeById } from '../../rules/content';
import {
  currentSlot,
  isSlotEmpty,
  newGame,
  relicsOfRace,
  rivalColours,
  SAVE_SLOTS,
  setCurrentSlot,
  slotSummary,
  storedSeed,
  расыСоперников,
} from '../../rules/party';
import { DIFFICULTIES, GAME_START_YEAR, relicsNeededOf, SIZE_CFG } from '../../rules/state';
import { отметкаЗагрузки } from '../loading-mark';
import { startWithLoading } from '../party/party-loading';
import { leaveNetworkParty } from '../screens/game-menu';

import { DIFF_NOTE, DIFF_TITLE } from './setup-choices';
import { powerName, rememberChoices, setupRace, setupState, предпросмотрГалактики } from './setup-state';

/**
 * Used only while no preview has been remembered. With 40 stars the estimate would be 10 relics.
 */
const RELIC_SHARE_OF_STARS = 0.25;

/** A press outside the card or on "think again" keeps the galaxy that was drawn. */
export function показатьПутёвку(): void {
  // Taken when the brief opens, together with the warning the player reads. Taking it at the press
  // instead would count as agreed whatever lies in the slot by then.
  const agreed = replacedParty();
  const card = openOverlayCard(briefMarkup(), { layer: 'setup-brief', card: 'brief-card' });
  // The colour chosen for the power, or that of its race when none is set.
  const accent = setupState.color || setupRace().color;
  card.layer.style.setProperty('--power', accent);
  card.layer.querySelector('#brief-back')?.addEventListener('click', card.close);
  card.layer.querySelector('#brief-go')?.addEventListener('click', () => {
    card.close();
    запуститьПартию(agreed);
  });
}

/** Begins the party, unless it would take the place of another one than the player has agreed to. */
export async function запуститьПартию(agreed = replacedParty()): Promise<void> {
  // Asks the store anew on every call. Null passes because a free slot costs nobody anything. If
  // the player agreed to '1 77' and the slot now gives '1 5', another party is there and the
  // answer is no.
  const isAgreed = () => [null, agreed].includes(replacedParty());
  // Without an argument `agreed` is the present state, so this check passes; it matters for the
  // value that the brief hands over.
  if (!isAgreed()) return показатьПутёвку();
  // Copied out before the wait, so the party gets these values even if the setup state changes
  // while loading.
  const { spec, race, color, opponents, size, difficulty, victory, seed } = setupState;
  leaveNetworkParty();
  const corpName = powerName().toUpperCase();
  rememberChoices();
  const options = { corpName, spec, race, color, opponents, size, difficulty, victory, seed };
  // Carries the outcome out of the callback, so that the code after the wait can tell a taken slot
  // from any other end.
  let isTaken = false;
  await startWithLoading(() => {
    // The pictures took their time, and another window may have begun a party meanwhile.
    isTaken = !isAgreed();
    // Stops the callback before a slot is chosen or a game made, so the other party stays as it
    // is.
    if (isTaken) throw new Error('The slot is taken');
    // The slot is worked out now and set before newGame, so that the new party belongs to it from
    // its first moment.
    setCurrentSlot(slotForNewParty());
    newGame(options);
  }, true);
  // The brief is shown again and reads the slot afresh, so its warning names the party that is
  // there now.
  if (!isTaken) return;
  отметкаЗагрузки(null);
  показатьПутёвку();
}

/** A stored party is replaced only when no slot is free. */
export function slotForNewParty(): number {
  const current = currentSlot();
  // The current slot is tried first, then the others in order. `??` is needed because slot 0 is a
  // valid find: `||` would discard it and return the current, filled slot.
  return [current, ...SAVE_SLOTS].find(isSlotEmpty) ?? current;
}

/** The slot and the party in it that a new one would replace, in a form to compare. */
function replacedParty(): string | null {
  // The seed tells parties in the same slot apart. Slot 1 with seed 77 gives '1 77'; a free slot
  // gives null.
  const slot = slotForNewParty();
  return isSlotEmpty(slot) ? null : `${slot} ${storedSeed(slot)}`;
}

/** The goal in one sentence, with the numbers of this very galaxy. */
export function цельСловами(): Markup {
  const { victory, size, opponents } = setupState;
  const mode = victoryModeById(victory);
  const stars = SIZE_CFG[size].stars;
  // Functions, so that only the sentence of the chosen mode is built and fields that other modes
  // lack are not touched. The Record type demands an entry for each mode.
  const goals: Readonly<Record<VictoryMode['id'], () => string>> = {
    conquest: () => msg('setup.goal.conquest', { n: opponents }),
    // A share of 0.5 in a galaxy of 45 stars reads as 50% and 23 worlds: 22.5 is rounded up, since
    // 22 would still be below the share.
    domination: () =>
      msg('setup.goal.domination', {
        доля: Math.round((mode.share ?? 0) * 100),
        лет: mode.hold,
        годслово: countedText('time.year', mode.hold ?? 0),
        миров: Math.ceil(stars * (mode.share ?? 0)),
        всего: stars,
      }),
    science: () => msg('setup.goal.science', { уровень: mode.theory }),
    economy: () => msg('setup.goal.economy', { очков: mode.score }),
    timed: () => msg('setup.goal.timed', { год: GAME_START_YEAR + (mode.years ?? 0), лет: mode.years }),
    relics: () => {
      // The count of the drawn preview goes first, even when it is 0; only a missing preview leads
      // to the estimate.
      const found = предпросмотрГалактики?.реликвий ?? Math.round(stars * RELIC_SHARE_OF_STARS);
      // The second number is the stars that are no power's capital: 40 stars with 3 opponents
      // leave 40 - 3 - 1 = 36.
      const всего = relicsOfRace(found, stars - opponents - 1);
      return msg('setup.goal.relics', { нужно: relicsNeededOf(всего, mode), всего });
    },
  };
  return html`<b>${mode.icon} ${mode.name}</b>: <span>${goals[victory]()}</span>`;
}

function briefMarkup(): Markup {
  const race = setupRace();
  const { difficulty, spec } = setupState;
  // Three steps: the translated adjective, else the one in SPEC_ADJ, else the short name of the
  // path.
  const adjective = tk(`specadj.${spec}`, SPEC_ADJ[spec] ?? коротСпец(spec));
  // Worked out from the seed, the race and the number of opponents, the same values that go into
  // newGame. Colours are then matched to rivals by position, so their number is taken from this
  // list.
  const rivals = расыСоперников(setupState.seed, race.id, setupState.opponents);
  const colours = rivalColours(setupState.color || race.color, rivals.length);
  return html`
    <header class="brief-head">
      <span class="brief-emblem emblem">${race.emblem || '✦'}</span>
      <div><strong>${powerName()}</strong><span>${adjective}</span></div>
    </header>
    <h2 class="card-title">${t('setup.briefTitle')}</h2>
    <p>${startSentence()}</p>
    <div class="brief-rivals">
      ${rivals.map(
        ({ emblem, name }, i) =>
          html`<span class="chip" style="--power:${colours[i]}"><span class="emblem">${emblem || '✦'}</span> ${name}</span>`,
      )}
    </div>
    <p class="brief-goal">${цельСловами()}</p>
    <div class="diff-card ${difficulty}">
      <strong class="diff-title">${translatedText(DIFF_TITLE[difficulty])}</strong>
      <p class="diff-note">${translatedText(DIFF_NOTE[difficulty])}</p>
    </div>
    <dl class="brief-facts">
      ${fact('setup.factStart', race.start.text ? startGift(race) : t('setup.factStartPlain'))}
      ${fact('setup.factFleet', t('setup.factFleetVal'))}
      ${fact('setup.factTrait', race.gain)}
      ${fact('setup.factCost', race.cost, 'плохо')}
    </dl>
    <div class="brief-chips">${numbers()}</div>
    ${replacementWarning()}
    <div class="card-actions stays">
      <button id="brief-back" class="btn btn-quiet" type="button">${t('setup.rethink')}</button>
      <button id="brief-go" class="btn btn-primary" type="button">${t('setup.go')}</button>
    </div>`;
}

function startSentence(): Markup {
  const race = setupRace();
  const { spec, size, opponents, color } = setupState;
  const name = powerName();
  const path = коротСпец(spec);
  // The race is named beside the path only if the power has a name of its own; otherwise the same
  // word would stand twice in the sentence.
  return msgHtml('setup.startsIn', {
    раса: html`<b style="color:${color || race.color}">${name}</b>`,
    путь: name === race.name ? path : `${race.name}, ${path}`,
    размер: t(`size.${size}`),
    звёзд: html`<b>${SIZE_CFG[size].stars}</b>`,
    соперников: html`<b>${opponents}</b>`,
    словоСоперник: plural(opponents, t('setup.rival1'), t('setup.rival2'), t('setup.rival2')),
  });
}

/**
 * `mark` becomes the class of the row; only the cost of the race sets it.
 */
function fact(key: string, value: string, mark = ''): Markup {
  return html`<div class="${mark}"><dt>${t(key)}</dt><dd>${value}</dd></div>`;
}

function numbers(): Markup[] {
  const { difficulty } = setupState;
  const { econ, combat, aggression } = DIFFICULTIES[difficulty];
  // `slot` is the name of the placeholder in the translated text, not a save slot. It has to match
  // the text of its key, as 'год' does for 'setup.startYear'.
  const chip = (key: string, slot: string, value: number) =>
    html`<span class="chip"><span>${msgHtml(key, { [slot]: html`<b>${value}</b>` })}</span></span>`;
  return [
    chip('setup.startYear', 'год', GAME_START_YEAR),
    chip('setup.grace', 'лет', GRACE_YEARS[difficulty]),
    chip('setup.aiEcon', 'кратно', econ),
    chip('setup.aiCombat', 'кратно', combat),
    chip('setup.aiAggr', 'кратно', aggression),
  ];
}

function replacementWarning(): Markup | null {
  // The same choice as the start makes, so the warning speaks of the slot that would be used. A
  // free slot needs no warning.
  const slot = slotForNewParty();
  if (isSlotEmpty(slot)) return null;
  const party = slotSummary(slot);
  // Slots are counted from 0 and shown from 1. When the party cannot be summed up, name and year
  // are undefined and the text for a damaged one is taken instead.
  const values = { slot: slot + 1, кто: party?.corp || party?.name, год: party?.year };
  const warning = party ? 'setup.replaces' : 'setup.replacesDamaged';
  return html`<p class="brief-warning">${msgHtml(warning, values)}</p>`;
}
