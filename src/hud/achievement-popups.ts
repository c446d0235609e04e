/** An achievement is marked where it is earned: a card under the top bar, one at a time, that leaves by itself. */
import { hearOnceSeen } from '../client/early-press';
import { html, type Markup, markupText, msg, t, tk, tИмя } from '../lang';
import { type Achievement, type Race, raceById } from '../rules/content';
import { host } from '../rules/host';

const ДОСТИЖ_СЕКУНД = 5;
const LEAVES_IN = 420;

const _очередьДостижений: Achievement[] = [];

export function показатьДостижения(список: readonly Achievement[]): void {
  _очередьДостижений.push(...список);
}

/** The next one, once the last card has left. */
export function _следующееДостижение(): void {
  const achievement = document.querySelector('.ach-toast') ? undefined : _очередьДостижений.shift();
  if (!achievement) return;
  const race = achievement.раса ? raceById(achievement.раса) : null;
  const card = document.createElement('button');
  card.type = 'button';
  card.className = 'ach-toast';
  card.style.setProperty('--ach-цвет', race?.color ?? 'var(--gold)');
  card.style.setProperty('--ach-time', `${ДОСТИЖ_СЕКУНД}s`);
  card.innerHTML = markupText(achievementCard(achievement, race));
  document.getElementById('app')?.append(card);
  host.звук?.(race ? 'artifact' : 'research');
  const leave = () => {
    card.classList.add('уходит');
    setTimeout(() => card.remove(), LEAVES_IN);
  };
  setTimeout(leave, ДОСТИЖ_СЕКУНД * 1000);
  hearOnceSeen(card);
  card.addEventListener('click', leave);
}

function achievementCard({ id, имя, что }: Achievement, race: Race | null): Markup {
  const line = race ? msg('ach.raceOpened', { раса: tИмя(race.name) }) : tk(`ach.${id}.what`, что);
  return html`<span class="ach-mark emblem">${race?.emblem ?? '★'}</span>
    <span class="ach-text" role="status">
      <span class="ach-kicker">${t(race ? 'ach.toastRace' : 'ach.toastDone')}</span>
      <b class="ach-name">${tk(`ach.${id}.name`, имя)}</b>
      <span class="ach-line">${line}</span>
    </span>
    <span class="ach-left"></span>`;
}
