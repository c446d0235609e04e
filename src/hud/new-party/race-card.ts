/** What a player sees of a race and of its directions before choosing; shared with the network room. */
import { естьМышь } from '../../client/device';
import { html, type Markup, msg, NO_MARKUP, t, tk, tИмя, коротСпец } from '../../lang';
import {
  type Race,
  raceById,
  SPEC_LIST,
  SPECS,
  WEAPONS,
  type WeaponType,
  описаниеПриёма,
} from '../../rules/content';
import { заданиеДляРасы } from '../../rules/threats';

export const FLAGSHIP_CANVAS = { width: 288, height: 170 };

export function разметкаКарточкиРасы(
  r: Race,
  idХолста = 'rd-ship',
  заперта = false,
  играемЗа: Race | null = null,
): Markup {
  const { width, height } = FLAGSHIP_CANVAS;
  const directions = r.schools.map(
    (code, i) => html`${i > 0 && ', '}<b style="color:${SPECS[code].color}">${коротСпец(code)}</b>`,
  );
  return html`<div class="rd-ship" ${разметкаСтволаРасы(r)}>
      <canvas id="${idХолста}" width="${width}" height="${height}"></canvas>
      <span class="rd-ship-hint">${t(естьМышь() ? 'setup.dragShip.pc' : 'setup.dragShip')}</span>
    </div>
    <div class="rd-name" style="color:${r.color}"><span class="emblem">${r.emblem}</span> <span>${tИмя(r.name)}</span></div>
    ${заперта && разметкаЗамкаРасы(r, играемЗа)}
    <p class="rd-lore">${r.lore}</p>
    ${r.start.text && html`<p class="rd-start">${msg('setup.gift', { что: startGift(r) })}</p>`}
    <p class="rd-line up"><span>▲</span> <span>${r.gainSoft || r.gain}</span></p>
    <p class="rd-line down"><span>▼</span> <span>${r.costSoft || r.cost}</span></p>
    ${разметкаСвоегоОружия(r)}
    <p class="rd-schools"><span>Направления, доступные расе:</span> ${directions}</p>`;
}

export function startGift(race: Race): string {
  return tk(`race.${race.id}.start`, race.start.text ?? '');
}

/** What the card's ship fires: the mark that the shots read from the ship's box. */
export function разметкаСтволаРасы(r: Race): Markup {
  const senior = weaponLine(r).at(-1);
  return senior?.вид ? html`data-вид="${senior.вид}" data-цвет="${senior.цвет}"` : NO_MARKUP;
}

export function разметкаСвоегоОружия(r: Race): Markup {
  const line = weaponLine(r);
  const [junior] = line;
  const senior = line.at(-1);
  if (!junior || !senior) return NO_MARKUP;
  return html`<div class="rd-weapon" style="--weapon:${senior.цвет}">
    <p class="rd-w-name">⌖ ${msg('setup.ownWeapon', { что: senior.name })}</p>
    <p class="rd-w-note">${описаниеПриёма(senior)}</p>
    <p class="rd-w-sub">${msg('setup.weaponLine', {
      первое: junior.name,
      тех1: junior.treq,
      топ: senior.name,
      тех2: senior.treq,
    })}</p>
  </div>`;
}

export function разметкаЗамкаРасы(r: Race, играемЗа: Race | null): Markup {
  const task = заданиеДляРасы(r.id);
  const what = task?.что && tk(`ach.${task.id}.what`, task.что);
  const why = task?.зачем && tk(`ach.${task.id}.why`, task.зачем);
  return html`<div class="rd-locked">
    <p class="rd-locked-head">🔒 ${t('setup.lockedRace')}</p>
    ${what && html`<p class="rd-locked-task">${what}</p>`}
    ${why && html`<p class="rd-locked-why">${why}</p>`}
    ${играемЗа && html`<p class="rd-locked-cur">${msg('setup.playingAs', { раса: tИмя(играемЗа.name) })}</p>`}
  </div>`;
}

/** One card for each direction; those foreign to the race are locked. */
export function разметкаНаправлений(raceId: string, spec: string): Markup {
  const allowed = raceById(raceId).schools ?? SPEC_LIST;
  return html`${SPEC_LIST.map((code) => {
    const { color, gain, cost } = SPECS[code];
    const open = allowed.includes(code);
    const lines = open
      ? [
          ...gain.map((text) => html`<span class="oc-line up">▲ ${text}</span>`),
          ...cost.map((text) => html`<span class="oc-line down">▼ ${text}</span>`),
        ]
      : html`<span class="oc-line faint">не свойственно этой расе</span>`;
    return html`<button class="opt-card ${code === spec && 'sel'} ${!open && 'locked'}" data-spec="${code}" data-ok="${open ? 1 : 0}" type="button" aria-pressed="${String(code === spec)}">
      <strong class="oc-name" style="color:${color}">${коротСпец(code)}${!open && ' 🔒'}</strong>${lines}
    </button>`;
  })}`;
}

/** The weapons that only this race has, the first to be discovered first. */
function weaponLine(race: Race): readonly WeaponType[] {
  return WEAPONS.filter(({ раса }) => раса === race.id).sort((a, b) => a.treq - b.treq);
}
