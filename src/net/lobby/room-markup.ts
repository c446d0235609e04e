/** The parts of the room's screen. Each is drawn anew only when it has changed. */

import { SIZE_LABEL, SIZE_NOTE } from '../../hud/new-party/galaxy-sizes';
import { разметкаКарточкиРасы, разметкаНаправлений } from '../../hud/new-party/race-card';
import { html, type Markup, msg, NO_MARKUP, t, tИмя, коротСпец } from '../../lang';
import { RACES, type Race, VICTORY_MODES, victoryModeById } from '../../rules/content';
import { ПРЕДЕЛ_ДЕРЖАВ } from '../../rules/party';
import { DIFFICULTIES, SIZE_ORDER, type SizeKey } from '../../rules/state';
import type { BotSeat, RoomPlayer } from '../messages';
import { playerColour } from '../player-colour';
import { СЕТЬ } from '../session-record';
import { botRowAt, holderOf, type RoomView } from './room-view';

const NO_EMBLEM = '✦';

/**
 * Each data-part name here must match a key of roomParts, because redrawParts passes over a name
 * that has no element. The race grid and the race card are separate parts, so a change in one
 * doesn't rebuild the other. The footer stands outside the plate: the plate becomes inert when the
 * link is lost, yet leaving and coming back must still work.
 */
export const ROOM_FRAME = html`
  <div class="setup-scroll scrolls">
    <header class="setup-banner" data-part="banner"></header>
    <div class="setup-plate">
      <div class="setup-column">
        <section class="field net-code-card" data-part="code"></section>
        <section class="field" data-part="crew"></section>
        <section class="field"><div data-part="races"></div><div data-part="card"></div></section>
        <section class="field" data-part="spec"></section>
      </div>
      <div class="setup-column">
        <section class="field" data-part="galaxy"></section>
        <section class="field" data-part="goal"></section>
        <p class="field-note" data-part="note"></p>
      </div>
    </div>
  </div>
  <footer class="screen-actions" data-part="actions"></footer>`;

/**
 * Builds the whole screen at each call and leaves it to redrawParts to compare the texts and
 * replace what differs. Anything that should cause a part to be drawn anew must therefore show in
 * its markup.
 */
export function roomParts(view: RoomView): Readonly<Record<string, Markup>> {
  return {
    banner: banner(view),
    code: codeCard(),
    crew: crew(view),
    races: races(view),
    card: raceCard(view),
    spec: directions(view),
    galaxy: galaxy(view),
    goal: goal(view),
    note: note(view),
    actions: actions(view),
  };
}

/**
 * A lost link outranks the role: without it neither host nor guest is told who they are.
 */
function banner({ isHost, isLinked }: RoomView): Markup {
  const about = isLinked ? (isHost ? 'net.youHost' : 'net.youGuest') : 'net.noLinkRoom';
  return html`<h1 class="banner-title">${t('net.room')}</h1>
    <p class="banner-sub">${t(about)}</p>`;
}

function codeCard(): Markup {
  // The code is spread into single characters to be read out easily, so "AB12" shows as "A B 1 2".
  // The copy button takes it from the session instead, without the spaces.
  return html`<h2 class="field-label">${t('net.codeCard')}</h2>
    <div class="net-code-line">
      <strong class="net-code">${[...(СЕТЬ.код ?? '')].join(' ')}</strong>
      <button class="btn btn-small" data-do="copy" type="button">${t('net.copy')}</button>
    </div>
    <p class="field-note">${t('net.codeHow')}</p>`;
}

function crew(view: RoomView): Markup {
  const { players, settings, occupied, isHost } = view;
  const { мест, боты } = settings;
  // With 6 seats, 4 of them occupied, two free rows follow the people and the bots.
  const free = Math.max(0, мест - occupied);
  // At the limit the plus button is only aria-disabled, not disabled, so that the press still
  // arrives and moreSeats can say why nothing is added. Bots carry the row number from botRowAt
  // rather than their place in the list; the host's actions turn it back with placeOfBot.
  return html`<div class="field-head">
      <h2 class="field-label">${msg('net.playersOf', { сколько: occupied, мест })}</h2>
      ${
        isHost &&
        html`<span class="net-seats">
        <button class="stepper-button" data-do="fewerSeats" type="button" aria-label="${t('net.fewerSeats')}">−</button>
        <output>${мест}</output>
        <button class="stepper-button" data-do="moreSeats" type="button" aria-label="${t('net.moreSeats')}" ${мест >= ПРЕДЕЛ_ДЕРЖАВ && html`aria-disabled="true"`}>+</button>
      </span>`
      }
    </div>
    <div class="net-crew">
      ${players.map((player) => playerRow(player, view))}
      ${боты.map((bot, place) => botRow(bot, botRowAt(place), isHost))}
      ${Array.from({ length: free }, (_, i) => freeRow(боты.length + i, isHost))}
    </div>`;
}

function playerRow(player: RoomPlayer, { me, isHost }: RoomView): Markup {
  const { id, имя, ведущий, готов, spec, цвет, связь } = player;
  // Being away outranks being ready: a player who pressed ready and then lost the link is shown as
  // away, and the row loses its ready look too.
  const state = связь === 'нет' ? 'net.stateAway' : готов ? 'net.stateReady' : 'net.stateWait';
  const race = raceOf(player.раса);
  const about = race
    ? [tИмя(race.name), spec && коротСпец(spec)].filter(Boolean).join(' · ')
    : t('net.noRace');
  // The own row is found by comparing objects, so `me` must be the very entry from `players`, not
  // a copy. The host can remove everyone but the leading player, whose row gets no button.
  return html`<div class="net-seat ${player === me && 'own'} ${state === 'net.stateReady' && 'ready'}" style="--power:${playerColour(цвет, race?.color)}">
    <span class="net-seat-mark emblem">${race ? race.emblem || NO_EMBLEM : '?'}</span>
    <span class="net-who"><strong>${ведущий && '★ '}${имя}${player === me && html` <span class="tag">${t('net.you')}</span>`}</strong><small>${about}</small></span>
    <span class="net-seat-state">${t(state)}</span>
    ${isHost && !ведущий && removeButton('kick', id, 'net.kick')}
  </div>`;
}

/**
 * The host gets buttons for the race, the level and removal; a guest sees the level as plain text
 * and a disabled race button. A level button sends row and level in one value, such as "3:hard",
 * which botLevel splits at the colon. A bot without a known race shows a die.
 */
function botRow({ раса, сложность }: BotSeat, row: number, isHost: boolean): Markup {
  const race = raceOf(раса);
  const emblem = race ? html`<span class="emblem">${race.emblem || NO_EMBLEM}</span>` : html`<span>🎲</span>`;
  // A level that DIFFICULTIES doesn't know is shown by its key.
  const level = (key: string) => tИмя(DIFFICULTIES[key as BotSeat['сложность']]?.label ?? key);
  return html`<div class="net-seat net-bot" style="--power:${playerColour(race?.color)}">
    <button class="net-seat-mark" data-do="botRace" data-value="${row}" type="button" aria-label="${t('net.botRacePick')}" ${!isHost && html`disabled`}>${emblem}</button>
    <span class="net-who"><strong>${race ? tИмя(race.name) : t('net.botRandom')} <span class="tag">${t('net.bot')}</span></strong>
      <small>${isHost ? t('net.botTapRace') : level(сложность)}</small></span>
    ${isHost && removeButton('botOut', String(row), 'net.botOut')}
    ${
      isHost &&
      html`<div class="segment" role="group">${(['easy', 'normal', 'hard'] as const).map(
        (key) =>
          html`<button class="${key === сложность && 'sel'}" data-do="botLevel" data-value="${row}:${key}" type="button" aria-pressed="${String(key === сложность)}">${level(key)}</button>`,
      )}</div>`
    }
  </div>`;
}

/** The number of its bot tells a place from the next one, which goes up when a bot has come. */
function freeRow(bot: number, isHost: boolean): Markup {
  // The number in data-bot isn't passed to the action, for addBot puts the new one at the end
  // whichever place was pressed. With two bots and two free seats the places are numbered 2 and 3;
  // after one more bot, only 3 remains.
  return html`<div class="net-seat net-free">
    <span class="net-seat-mark" aria-hidden="true">+</span>
    <span class="net-who"><strong>${t('net.freeSeat')}</strong><small>${t('net.freeSeatSub')}</small></span>
    ${isHost && html`<button class="btn btn-small btn-quiet" data-do="addBot" data-bot="${bot}" type="button">${t('net.addBot')}</button>`}
  </div>`;
}

/**
 * The value is a player's id for kick and a row number for botOut; both travel as text in
 * data-value.
 */
function removeButton(action: string, value: string, hint: string): Markup {
  return html`<button class="net-remove" data-do="${action}" data-value="${value}" data-once type="button" title="${t(hint)}" aria-label="${t(hint)}">✕</button>`;
}

function races(view: RoomView): Markup {
  // No tile is marked until the player's entry names a race, even though the view already has one
  // in `race`.
  const own = view.me?.раса ? view.race : null;
  // A race that someone holds stays open to the press. It only gains the holder's name as a hint
  // and a spot of the holder's colour.
  const tile = ({ id, emblem, color, name }: Race) => {
    const holder = holderOf(view, id);
    return html`<button class="race-cell ${id === own?.id && 'sel'}" data-do="race" data-value="${id}" type="button" style="--power:${color}" aria-pressed="${String(id === own?.id)}" ${holder && html`title="${holder.name}"`}>
      <span class="race-emblem emblem">${emblem || NO_EMBLEM}</span><span class="race-name">${tИмя(name)}</span>
      ${holder && html`<span class="net-held" style="background:${holder.colour}"></span>`}
    </button>`;
  };
  return html`<div class="field-head">
      <h2 class="field-label">${t('net.pickRace')}</h2>
      ${own ? html`<strong class="race-head-name" style="color:${own.color}">${tИмя(own.name)}</strong>` : html`<span class="faint">${t('net.noRace')}</span>`}
    </div>
    <div class="race-grid">${RACES.map(tile)}</div>
    <p class="field-note net-after">${t('net.sameRaceOk')}</p>`;
}

function raceCard({ me, race }: RoomView): Markup {
  if (!me?.раса) return html`<p class="field-note net-after gold">${t('net.pickRaceFirst')}</p>`;
  // The second argument must agree with the "#net-ship" that the room's redraw looks for when it
  // sets the flagship turning.
  return html`<div class="race-detail" style="--power:${race.color}">${разметкаКарточкиРасы(race, 'net-ship')}</div>`;
}

/**
 * Without a chosen race the part is emptied, heading and all. The cards are answered by the page's
 * own data-spec listener, not by the table of actions.
 */
function directions({ me, race, spec }: RoomView): Markup {
  if (!me?.раса) return NO_MARKUP;
  return html`<h2 class="field-label">${t('net.spec')}</h2>
    <div class="spec-grid">${разметкаНаправлений(race.id, spec)}</div>
    <p class="field-note">${t('net.specNote')}</p>`;
}

/** The canvas names what it shows, so that another galaxy draws this part anew. */
function galaxy({ settings, occupied, isHost }: RoomView): Markup {
  // An unknown size gives -1. The slider then stands at its first step, while the name and the
  // note stay empty.
  const place = SIZE_ORDER.indexOf(settings.size as SizeKey);
  const last = SIZE_ORDER.length - 1;
  // The filled share follows the step: place 1 with a last step of 4 gives 25%. The canvas carries
  // seed and powers as "5:3", which drawGalaxy reads back. A missing seed counts as 1, and at
  // least two powers are drawn even when the host is alone.
  return html`<div class="field-head">
      <h2 class="field-label">${t('net.galaxy')}${!isHost && ` · ${t('net.hostSets')}`}</h2>
      <strong class="field-value" data-size-name>${SIZE_LABEL[settings.size as SizeKey] ?? ''}</strong>
    </div>
    <input class="slider" data-do="size" type="range" min="0" max="${last}" step="1" value="${Math.max(0, place)}" style="--share:${(Math.max(0, place) / last) * 100}%" aria-label="${t('net.galaxy')}" ${!isHost && html`disabled`}>
    <canvas class="galaxy-preview" data-galaxy="${settings.seed ?? 1}:${Math.max(2, occupied)}"></canvas>
    <p class="field-note net-after" data-size-note>${SIZE_NOTE[settings.size as SizeKey] ?? ''}</p>
    ${isHost && html`<button class="btn btn-small net-after" data-do="reseed" type="button">${t('net.reseed')}</button>`}`;
}

function goal({ settings, isHost }: RoomView): Markup {
  // The chosen card is marked by comparing objects, so this lookup has to return the entry of
  // VICTORY_MODES itself.
  const chosen = victoryModeById(settings.victory);
  return html`<h2 class="field-label">${t('net.goal')}${!isHost && ` · ${t('net.hostSets')}`}</h2>
    <div class="victory-grid">${VICTORY_MODES.map(
      (
        mode,
      ) => html`<button class="victory-card ${mode === chosen && 'sel'}" data-do="victory" data-value="${mode.id}" type="button" aria-pressed="${String(mode === chosen)}" ${!isHost && html`disabled`}>
        <span class="victory-icon">${mode.icon}</span><strong>${tИмя(mode.name)}</strong><small>${mode.short}</small>
      </button>`,
    )}</div>
    <p class="field-note">${chosen.desc || chosen.short}</p>`;
}

function note({ isHost }: RoomView): Markup {
  return html`${t(isHost ? 'net.hostNote' : 'net.guestNote')} <span class="touch-only">${t('net.backSwipe')}</span>`;
}

/**
 * Without a link only two ways remain, leaving and coming back, and the second is disabled while a
 * link is on its way, so that it can't be asked for twice.
 */
function actions({ me, isHost, isLinked, isLinkComing, obstacle }: RoomView): Markup {
  const leave = html`<button class="btn btn-quiet mouse-only" data-do="leave" type="button">${t('net.leave')}</button>`;
  if (!isLinked)
    return html`${leave}<button class="btn btn-primary" data-do="comeBack" type="button" ${isLinkComing && html`disabled`}>${t(isLinkComing ? 'net.connecting' : 'net.comeBackToRoom')}</button>`;
  // The ready button stays pressable without a race, because its action then scrolls to the races.
  // The start button is truly disabled by an obstacle and wears the obstacle's text in place of
  // its own.
  return html`${leave}
    <button class="btn ${!me?.готов && 'btn-primary'}" data-do="ready" type="button" ${!me?.раса && html`aria-disabled="true"`}>${t(me?.готов ? 'net.notReady' : 'net.ready')}</button>
    ${isHost && html`<button class="btn btn-primary" data-do="start" type="button" ${obstacle && html`disabled`}>${t(obstacle ?? 'net.start')}</button>`}`;
}

/**
 * Gives undefined for null as well as for an unknown id, and the rows then draw a question mark or
 * a die.
 */
function raceOf(id: string | null): Race | undefined {
  return RACES.find((race) => race.id === id);
}
