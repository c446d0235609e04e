/** An achievement is marked where it is earned: a card under the top bar, one at a time, that leaves by itself. */
import { hearOnceSeen } from '../client/early-press';
import { html, type Markup, markupText, msg, t, tk, tИмя } from '../lang';
import { type Achievement, type Race, raceById } from '../rules/content';
import { host } from '../rules/host';
import { G, settings } from '../rules/state';

const ДОСТИЖ_СЕКУНД = 5;
const LEAVES_IN = 420;
const ASK_AGAIN = 500;

const _очередьДостижений: Achievement[] = [];
let _показДостиженияИдёт = false;

export function показатьДостижения(список: readonly Achievement[] | null | undefined): void {
  if (!список?.length) return;
  _очередьДостижений.push(...список);
  if (_показДостиженияИдёт) return;
  _показДостиженияИдёт = true;
  setTimeout(_следующееДостижение);
}

function _следующееДостижение(): void {
  if (_очередьДостижений.length && wouldTellBattle()) {
    setTimeout(_следующееДостижение, ASK_AGAIN);
    return;
  }
  const achievement = _очередьДостижений.shift();
  _показДостиженияИдёт = achievement !== undefined;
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
  const timer = setTimeout(leave, ДОСТИЖ_СЕКУНД * 1000);
  hearOnceSeen(card);
  card.addEventListener('click', leave, { once: true });

  function leave(): void {
    clearTimeout(timer);
    if (card.classList.contains('уходит')) return;
    card.classList.add('уходит');
    setTimeout(() => {
      card.remove();
      _следующееДостижение();
    }, LEAVES_IN);
  }
}

/** A card must not tell the outcome of a battle that the player is still to see. */
function wouldTellBattle(): boolean {
  if (document.getElementById('battle-screen')) return true;
  return !settings.skipBattles && Boolean(G?.battleReports?.length);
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
