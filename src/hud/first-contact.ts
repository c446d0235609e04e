/** The player's first word to a power that he has just met: a treaty or war. Nothing but the answer closes it. */
import { действия } from '../client/actions';
import { openOverlayCard } from '../client/overlay-card';
import { html, type Markup, msg, t, tИмя } from '../lang';
import { playerPower } from '../rules/ai';
import { raceById, SPECS } from '../rules/content';
import { type PendingMeeting, переговорыЗасечь } from '../rules/fleet';
import { G, getPlayer, type Player, random, type Seat, моёМесто } from '../rules/state';
import { showToast } from './toasts';

/** The oldest one first. With others the years go on: there the diplomacy panel decides. */
export function показатьВстречу(): void {
  const meeting = G.сетеваяИгра || G.over ? undefined : nextMeeting();
  if (!meeting) return;
  const power = getPlayer(meeting.кто)!;
  const card = openOverlayCard(meetingCard(power), {
    layer: 'vstrecha-scrim',
    card: 'vstrecha-card',
    mustAnswer: true,
    opensByItself: true,
  });
  card.layer.style.setProperty('--раса', power.color);
  const answer = (buttonId: string, act: (seat: Seat) => void) => {
    card.layer.querySelector(`#${buttonId}`)?.addEventListener('click', () => {
      act(power.id);
      card.close();
      forget(meeting);
    });
  };
  answer('vs-peace', offerPeace);
  answer('vs-war', (seat) => действия.setDiploState(моёМесто(), seat, 'war', t('meet.warWhy')));
}

/** Powers that fell before an answer are forgotten. */
function nextMeeting(): PendingMeeting | undefined {
  G.встречиЖдут = (G.встречиЖдут ?? []).filter(
    ({ место, кто }) => место !== моёМесто() || getPlayer(кто)?.alive,
  );
  return G.встречиЖдут.find(({ место }) => место === моёМесто());
}

function forget({ место, кто }: PendingMeeting): void {
  G.встречиЖдут = G.встречиЖдут.filter((entry) => entry.место !== место || entry.кто !== кто);
}

/** A refusal is not war: the plain peace of the meeting stays. */
function offerPeace(seat: Seat): void {
  const me = моёМесто();
  const power = getPlayer(seat)!;
  const chance = treatyChance(playerPower(seat) / Math.max(1, playerPower(me)));
  // A first meeting counts as talks: new ones wait.
  переговорыЗасечь(me, seat);
  const agreed = random() < chance;
  if (agreed) действия.setDiploState(me, seat, 'peace', t('meet.treatyWhy'));
  showToast(msg(agreed ? 'diplo.peaceAgreed' : 'meet.refused', { кто: tИмя(power.name) }));
}

/** The stronger they are, the less they need a treaty. */
function treatyChance(ratio: number): number {
  if (ratio > 1.3) return 0.5;
  return ratio < 0.8 ? 0.9 : 0.75;
}

function meetingCard({ race, spec, name }: Player): Markup {
  const direction = Object.hasOwn(SPECS, spec) ? SPECS[spec as keyof typeof SPECS].name : '';
  return html`<p class="vs-title">${t('meet.title')}</p>
    <div class="vs-emblem emblem">${(race && raceById(race).emblem) || '✦'}</div>
    <h2 class="vs-name">${tИмя(name)}</h2>
    <p class="vs-direction">${direction}</p>
    <p class="vs-text">${msg('meet.text', { кто: tИмя(name) })}</p>
    <div class="card-actions stays">
      <button id="vs-peace" class="btn btn-primary" type="button">${t('diplo.offerPeace')}</button>
      <button id="vs-war" class="btn btn-danger" type="button">${t('diplo.declareWarBtn')}</button>
    </div>`;
}
