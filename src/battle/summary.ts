/** The card at the end of a battle: who won, what each side lost, how much force is left. */

import { HULL_BASE_HUE, hueOfHex } from '../client/colours';
import { armorIcon } from '../hud/drawn-icons';
import { satelliteIcon, shipIcon, поправкаНоса } from '../hud/model-icons';
import { html, type Markup, markupText, msg, msgHtml, t, tИмя } from '../lang';
import { COLONIZER_HULL } from '../render3d';
import { type Battle, part } from './battle';
import { colonyFell, hasWinner, type OwnReport, ownVictory, withoutIcon, подписьСтороны } from './own-side';
import type { BattleSide, Snapshot } from './records';
import { lossesOf } from './scripted-battle';
import { bsumПогибшие, forceOf, heaviestFirst, shownShips } from './tally';

/**
 * Compared with the field's width in field pixels: below it the flagship's picture is 56 wide
 * instead of 76.
 */
const NARROW = 520;
const ICON = 22;
/**
 * In the order that the gradient in notes expects: the middle tone, the dark rim, the highlight.
 */
const PLANET_COLOURS = ['#a9846a', '#5c4634', '#e0c2a0'];
const NO_COLOUR = '#9fb0d8';

/**
 * Needs the finished report in battle. The content of the result part is replaced as a whole, so a
 * second call draws the card anew instead of adding another. Without that part nothing happens.
 */
export function showSummary(battle: Battle): void {
  const result = part(battle, 'battle-result');
  if (!result) return;
  const line = withoutIcon(battle.report.resultText ?? '');
  result.innerHTML = markupText(html`${battleSummary(battle)}<div class="bsum-line">${line}</div>`);
  result.style.opacity = '1';
}

/** Once the card is before the player's eyes, which it never is in the corner, he needs a while to read it. */
export function noteSummary(battle: Battle): void {
  // Must come first: the test below reads the freeShare that this call has just set.
  measureSummary(battle);
  if (battle.freeShare < 1) battle.summarySince = performance.now();
}

/** The camera keeps the fleets above the card. */
export function measureSummary(battle: Battle): void {
  // A missing part gives undefined and a card at the very top, or one without layout, gives 0. In
  // both cases freeShare keeps its former value. A card that starts at 300 in a field 600 high
  // gives 0.5.
  const top = part(battle, 'battle-result')?.offsetTop;
  if (top) battle.freeShare = top / battle.page.field.clientHeight;
}

/**
 * One column of the card, gathered once so that the columns, the title and the force bars work
 * from the same figures. The number lost is what the text states, while fallen names the ships
 * drawn as dead and left out of the remaining force. Captured settlers are neither lost nor left:
 * of 10 ships with 3 lost and 2 captured, 5 are left.
 */
interface SideOfCard {
  readonly side: BattleSide;
  readonly ships: readonly Snapshot[];
  readonly name: string;
  readonly colour: string;
  readonly weapon: string;
  readonly lost: number;
  readonly captured: number;
  readonly fallen: ReadonlySet<Snapshot>;
}

function battleSummary(battle: Battle): Markup {
  const { report, att, def, fallen } = battle;
  const { lostAtt, lostDef } = lossesOf(report);
  const taken = report.capturedColonizers ?? 0;
  // The attacker has the left column and the defender the right, whoever won. Without a winner
  // this is false as well and the right side is passed as the winner, so outcomeOf has to ask
  // hasWinner before it uses either.
  const leftWon = report.outcome === 'attacker';
  const left: SideOfCard = {
    side: att,
    ships: report.attackerShips,
    name: tИмя(report.attackerName),
    colour: safeColour(report.attackerColor),
    weapon: подписьСтороны(report.attackerShips, report.attackerWeaponType),
    lost: lostAtt,
    captured: leftWon ? 0 : taken,
    fallen: bsumПогибшие(report.attackerShips, lostAtt, fallen),
  };
  // Mirrors the left side. Captured settlers belong to the loser, so at most one of the two
  // columns has a number above 0 there.
  const right: SideOfCard = {
    side: def,
    ships: report.defenderShips,
    name: tИмя(report.defenderName),
    colour: safeColour(report.defenderColor),
    weapon: подписьСтороны(report.defenderShips, report.defenderWeaponType),
    lost: lostDef,
    captured: leftWon ? taken : 0,
    fallen: bsumПогибшие(report.defenderShips, lostDef, fallen),
  };
  const [title, look] = outcomeOf(report, leftWon ? left : right, leftWon ? right : left);
  return html`
    <div class="battle-summary ${look}">
      <div class="bsum-outcome">${title}</div>
      <div class="bsum-sides">${bsumСторона(left, battle)}${bsumСторона(right, battle)}</div>
      ${forceBars(left, right)}
      ${notes(report, taken, leftWon ? def : att)}
    </div>`;
}

/**
 * Answers the title and the class that styles the card. The order of the tests matters: first
 * whether anyone won, then whether the player took part, and only for a battle between others are
 * both powers named.
 */
function outcomeOf(report: OwnReport, winner: SideOfCard, loser: SideOfCard): [Markup | string, string] {
  if (!hasWinner(report)) return [t('battle.sumDraw'), 'bsum-draw'];
  const victory = ownVictory(report);
  // Null means that the battle is not the player's own. A plain truth test would mix that up with
  // a defeat.
  if (victory !== null) {
    return victory ? [t('battle.sumVictory'), 'bsum-win'] : [t('battle.sumDefeat'), 'bsum-lose'];
  }
  // The colour has already been through safeColour when the side was built, which is why it can be
  // put into the style as it stands.
  const named = ({ name, colour }: SideOfCard) => html`<span style="color:${colour}">${name}</span>`;
  return [msgHtml('battle.sumWon', { кто: named(winner), враг: named(loser) }), 'bsum-other'];
}

function bsumСторона(
  { side, ships, name, colour, weapon, lost, captured, fallen }: SideOfCard,
  { field }: Battle,
) {
  const flagSize = field.FW < NARROW ? 56 : 76;
  const flagship = flagshipOf(ships);
  // The leading space keeps it apart from the class it is appended to. The condition is the same
  // as for the markers on the field, so a ship looks alike in both places.
  const hull = side.pirate && !side.рой && ' pirate-hull';
  // At most 12 icons in all. Of 30 ships with 10 fallen, round(12 × 10 / 30) = 4 are drawn as
  // fallen and 8 as alive, and the ×30 behind them tells the true size.
  const shown = shownShips(ships, fallen);
  const small = (ship: Snapshot, isDead: boolean) => html`
    <span class="bsum-ship${isDead && ' dead'}${hull}">${icon(ship, side, ICON)}</span>`;
  // A side without ships still gets a column: an armour icon stands in for the flagship, and the
  // fleet and its counts are left out. Pirates get no tint, since their hulls have a class of
  // their own.
  return html`
    <div class="bsum-side" style="${!side.pirate && bsumОттенок(colour)}">
      ${
        flagship
          ? html`<div class="bsum-flag${hull}">${icon(flagship, side, flagSize)}</div>`
          : html`<div class="bsum-flag bsum-flag-def">${armorIcon(flagSize - 16)}</div>`
      }
      <div class="bsum-name" style="color:${colour}">${name}</div>
      ${flagship?.имя && html`<div class="bsum-flagname">${tИмя(flagship.имя)}</div>`}
      <div class="bs-weapon">${weapon}</div>
      ${
        ships.length > 0 &&
        html`
          <div class="bsum-fleet">
            ${shown.alive.map((ship) => small(ship, false))}${shown.fallen.map((ship) => small(ship, true))}
            ${shown.alive.length + shown.fallen.length < ships.length && html`<span class="bsum-more">×${ships.length}</span>`}
          </div>
          <div class="bsum-counts">
            ${t('battle.lost')} <b>${lost}</b> · ${t('battle.left')} <b>${Math.max(0, ships.length - lost - captured)}</b>
          </div>`
      }
    </div>`;
}

/** The heaviest warship. Satellites and settlers lead only where nobody else does. */
function flagshipOf(ships: readonly Snapshot[]): Snapshot | undefined {
  const armed = ships.filter(({ colonizer }) => !colonizer);
  const warships = armed.filter(({ sat }) => !sat);
  // Takes the first group that is not empty, then its heaviest ship. Two satellites and a settler
  // give a satellite; a settler alone leads itself. An empty fleet gives undefined, which the
  // column tests for.
  return heaviestFirst([warships, armed, ships].find(({ length }) => length) ?? [])[0];
}

/** Turns the blue to which the style sheet brings all hulls into the power's colour. */
function bsumОттенок(colour: string): string {
  // The style sheet's hue is the zero point, so only the difference is turned. It may be negative,
  // which hue-rotate accepts.
  return `--hull-tint:hue-rotate(${Math.round(hueOfHex(colour) - HULL_BASE_HUE)}deg) saturate(1.15)`;
}

/** The two sides face each other as on the field. */
function icon(ship: Snapshot, { side, raceId, pirate, рой }: BattleSide, size: number): Markup {
  // The same headings as on the field, 0 for the left side and 180 for the right, less the
  // correction for the way the pictures point.
  const turn = (side === 'left' ? 0 : 180) - поправкаНоса();
  const picture = ship.sat
    ? satelliteIcon(size)
    : shipIcon(ship.hullId, ship.colonizer, size, raceId, true, pirate, рой);
  return html`<span class="bsum-rot" style="transform:rotate(${Math.round(turn)}deg)">${picture}</span>`;
}

/** Both rows are measured by the force before the battle, so the gap between the ends is what burned. */
function forceBars(left: SideOfCard, right: SideOfCard): Markup | false {
  // Both rows divide by this one total. With 600 against 400 before and 450 against 0 after, the
  // first row is 60% and 40%, the second 45% and 0%, and 55% stays empty.
  const total = forceOf(left.ships) + forceOf(right.ships);
  // A fleet of settlers alone has no force, so two of them would make the total 0 and the widths a
  // division by zero.
  if (!left.ships.length || !right.ships.length || total <= 0) return false;
  const row = (caption: string, forces: readonly number[]) => html`
    <div class="bsum-bar-row">
      <span>${caption}</span>
      <div class="bsum-bar">
        ${[left, right].map(
          ({ colour }, i) =>
            html`<i style="--c:${colour};width:${((100 * forces[i]) / total).toFixed(1)}%"></i>`,
        )}
      </div>
    </div>`;
  // Passing the set of fallen is what switches forceOf to the hit points after the battle. An
  // empty set does so too, so it must be passed even when nobody fell.
  return html`
    <div class="bsum-bars">
      ${row(t('battle.sumBefore'), [forceOf(left.ships), forceOf(right.ships)])}
      ${row(t('battle.sumAfter'), [forceOf(left.ships, left.fallen), forceOf(right.ships, right.fallen)])}
    </div>`;
}

function notes(report: OwnReport, taken: number, loser: BattleSide): Markup | false {
  const isColonyTaken = colonyFell(report);
  // The two notes are independent of each other; the block is left out only when neither applies.
  if (!isColonyTaken && !taken) return false;
  const [first, second, third] = (report.scene?.planetColors ?? PLANET_COLOURS).map(safeColour);
  const ground = `radial-gradient(circle at 35% 35%,${third},${first} 55%,${second})`;
  return html`
    <div class="bsum-notes">
      ${isColonyTaken && html`<div class="bsum-note"><i class="bsum-planet" style="background:${ground}"></i>${t('battle.colonyTaken')}</div>`}
      ${
        taken > 0 &&
        html`<div class="bsum-note"><span class="bsum-ship">${shipIcon(COLONIZER_HULL, true, ICON, loser.raceId, true)}</span>${msg('battle.sumPrize', { n: taken })}</div>`
      }
    </div>`;
}

/** A colour out of a report goes into a style only when it is one. */
export function safeColour(colour: string | undefined): string {
  // Takes three or six hexadecimal digits after the sign, in either case. Colour names, four or
  // eight digits, a missing value and anything with text before or after it give the default.
  return /^#([\da-f]{3}|[\da-f]{6})$/i.test(colour ?? '') ? colour! : NO_COLOUR;
}
