/** The hall of fame: the player's own finished parties, the achievements, and the shared hall. */

import { neighbours } from '../../client/rooms';
import { html, type Markup, msgHtml, NO_MARKUP, t, tk } from '../../lang';
import { RACES, raceById, SPECS, type SpecCode, РАЗДЕЛЫ_ЗАДАНИЙ } from '../../rules/content';
import { type HallOfFameEntry, hallStats, loadHallOfFame, достиженияСписком } from '../../rules/threats';
import { openPage } from './screens';

/**
 * Taken from the list function's own result, so the cards follow when the shape of an entry
 * changes.
 */
type AchievementEntry = ReturnType<typeof достиженияСписком>[number];

const TROPHY_SIZE = 30;

/**
 * Maps the kind of a chronicle line to the class that colours its year; a kind that is not listed
 * here gets 'blue' in chronicle().
 */
const CHRONICLE_COLOURS: Readonly<Record<string, string>> = {
  war: 'red',
  capture_loss: 'red',
  elimination: 'red',
  peace: 'green',
  capture_win: 'green',
  colony: 'green',
  artifact: 'gold',
  contact: 'gold',
};

export function openHallPage(): void {
  const entries = loadHallOfFame();
  // Achievements and the shared hall are drawn even when no party has been finished; only the
  // first part changes between the list and the explanation.
  openPage(
    'hall',
    html`<h2 class="section-title">${t('ach.hallTitle')}</h2>
      ${entries.length ? filledHall(entries) : emptyHall()} ${разметкаЗаданий()} ${разметкаОбщегоЗала()}`,
  );
  // Must follow openPage, which puts the markup into the document: the places made by
  // разметкаОбщегоЗала cannot be found before that.
  neighbours.наполнитьОбщийЗал?.();
}

function emptyHall(): Markup {
  // These sentences can stand in Russian because openPage sends the whole markup through tHtml
  // before showing it.
  return html`<p class="field-note">Пока пусто — завершите первую партию, и её результат появится здесь.</p>
    <div class="hall-rules">
      <h3>КАК СЧИТАЕТСЯ СЧЁТ</h3>
      <ul>
        <li>10 за каждый миллион жителей</li>
        <li>15 за каждое построенное здание</li>
        <li>половина стоимости каждого корабля, 60 за саму колонию</li>
        <li>70 за каждую завершённую разработку, 45 за уровень теории и 120 за доктрину</li>
      </ul>
      <p class="field-note">Счёт растёт всю партию, а в зал славы попадает итоговый — и при победе, и при поражении.</p>
    </div>`;
}

function filledHall(entries: readonly HallOfFameEntry[]): Markup {
  // The place is simply the position in the list, so the order in which loadHallOfFame returns the
  // entries is the ranking; nothing is sorted here.
  return html`${statistics()}
    <ol class="hall-list">${entries.map((entry, i) => partyCard(entry, i + 1))}</ol>`;
}

function statistics(): Markup | null {
  const stats = hallStats();
  // No statistics means no tiles, and the list of parties then stands alone.
  if (!stats) return null;
  // An id that matches no race gives undefined, and the sentence then ends after the longest
  // party.
  const favourite = RACES.find(({ id }) => id === stats.favourite);
  // Wins are set against all parties: 5 wins in 12 parties read 5/12.
  return html`<div class="hall-tiles">
      <div class="tile"><span>ПАРТИЙ</span><strong>${stats.games}</strong></div>
      <div class="tile"><span>ПОБЕД</span><strong><span class="green">${stats.wins}</span>/${stats.games}</strong></div>
      <div class="tile"><span>ЛУЧШИЙ СЧЁТ</span><strong class="gold">${stats.best}</strong></div>
    </div>
    <p class="field-note centred">
      <span>Самая долгая партия — до</span> <b>${stats.longest} года</b>
      ${favourite && html`<span>· любимая раса:</span> <b style="color:${favourite.color}">${favourite.name}</b>`}
    </p>`;
}

function partyCard(entry: HallOfFameEntry, place: number): Markup {
  // An entry without a race loses both the emblem and the race name, but keeps its own name, year
  // and score.
  const race = entry.race ? raceById(entry.race) : null;
  // The cast only quiets the type check. At run time the code can be missing or unknown, and the
  // card then takes the name and colour of UNIV.
  const direction = SPECS[entry.spec as SpecCode] ?? SPECS.UNIV;
  return html`<li class="hall-card">
    <div class="hall-party">
      ${trophy(place)}
      <div class="hall-who">
        <strong>${race && html`<span class="emblem" style="color:${race.color}">${race.emblem}</span> `}<span>${entry.name}</span></strong>
        <span class="tag ${entry.won ? 'green' : 'red'}">${entry.won ? '✓ ПОБЕДА' : '✗ ПОРАЖЕНИЕ'}</span>
        <span class="hall-facts" style="color:${direction.color}">${race && html`<span>${race.name}</span> · `}<span>${direction.name}</span> · <span>${entry.year} год</span></span>
      </div>
      <strong class="hall-score">${entry.score}</strong>
    </div>
    ${entry.хроника?.length ? chronicle(entry.хроника) : null}
  </li>`;
}

/**
 * The neighbour's icon is preferred. If the function is absent or returns nothing, a plain medal
 * shows the number, with a class such as place-1 for its look.
 */
function trophy(place: number): Markup {
  return (
    neighbours.trophyIcon?.(TROPHY_SIZE, place) ?? html`<span class="medal place-${place}">${place}</span>`
  );
}

/**
 * Called only for a chronicle with at least one line, so an empty fold is not drawn. The lines
 * keep their stored order and stay folded until the player opens them.
 */
function chronicle(lines: NonNullable<HallOfFameEntry['хроника']>): Markup {
  return html`<details class="hall-chronicle">
    <summary>${t('hall.chronicle')}</summary>
    ${lines.map(
      ({ год, kind, text }) => html`<p class="chron-line chron-${kind}">
        <b class="${CHRONICLE_COLOURS[kind] ?? 'blue'}">${год}</b>${neighbours.значокХроники?.(kind)}<span>${text}</span>
      </p>`,
    )}
  </details>`;
}

export function разметкаЗаданий(): Markup {
  const all = достиженияСписком();
  // Counts over the whole list, including achievements whose section is unknown, so the heading
  // can exceed the sum of the section counts.
  const done = all.filter(({ сделано }) => сделано).length;
  // Typed as a set of plain strings so that it can be asked about a section it does not hold.
  // Achievements from such sections are drawn as loose cards below the others instead of
  // vanishing.
  const known = new Set<string>(РАЗДЕЛЫ_ЗАДАНИЙ.map(({ ключ }) => ключ));
  return html`<h2 class="section-title">${msgHtml('ach.title', { сделано: done, всего: all.length })}</h2>
    <p class="field-note">${t('ach.note')}</p>
    ${РАЗДЕЛЫ_ЗАДАНИЙ.map(({ ключ, имя }) => {
      const rows = all.filter(({ раздел }) => раздел === ключ);
      return rows.length > 0 && achievementSection(tk(`achgrp.${ключ}`, имя), rows);
    })}
    ${all.filter(({ раздел }) => !known.has(раздел)).map(achievementCard)}`;
}

/**
 * Gets only the rows of its own section and is not called for an empty one: 3 done out of 8 gives
 * 3 / 8.
 */
function achievementSection(name: string, rows: readonly AchievementEntry[]): Markup {
  const done = rows.filter(({ сделано }) => сделано).length;
  return html`<div class="ach-head"><h3>${name}</h3><span>${done} / ${rows.length}</span></div>
    <div class="ach-grid">${rows.map(achievementCard)}</div>`;
}

function achievementCard(entry: AchievementEntry): Markup {
  // Most of the card does not depend on a race; where `раса` matches none, the tag is left out.
  const race = RACES.find(({ id }) => id === entry.раса);
  // Builds the key from the entry's id and the part, as in ach.<id>.name, and hands over the
  // Russian wording of the entry along with it.
  const text = (part: string, russian: string) => tk(`ach.${entry.id}.${part}`, russian);
  return html`<div class="ach-card ${entry.сделано && 'done'}">
    <span class="ach-mark">${entry.сделано ? '✓' : '🔒'}</span>
    <div>
      <strong>${text('name', entry.имя)}</strong>
      ${race && html`<span class="tag" style="color:${race.color}"><span class="emblem">${race.emblem}</span> ${race.name}</span>`}
      <p>${text('what', entry.что)}</p>
      ${entry.зачем && html`<p class="ach-why">${text('why', entry.зачем)}</p>`}
    </div>
  </div>`;
}

/** The places that the studio account fills once its site answers. */
export function разметкаОбщегоЗала(): Markup {
  // The function is only tested for being there, not called. Without it the section is left out
  // completely, heading included.
  if (!neighbours.кабинетВершина) return NO_MARKUP;
  // The first text depends on whether кабинетКлюч returns something: loading if so, the text for
  // guests if not.
  return html`<h2 class="section-title">${t('hall.shared')}</h2>
    <p class="field-note">${t('hall.sharedSub')}</p>
    <div id="moya-zapis"></div>
    <div id="obshchiy-zal" class="set-card"><p class="set-row">${t(neighbours.кабинетКлюч?.() ? 'hall.sharedLoading' : 'hall.sharedGuest')}</p></div>`;
}
