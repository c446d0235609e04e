/** What waits for the player, counted on the tabs below the map. */
import { msg, small, t } from '../lang';
import { DIPLO_STATES } from '../rules/content';
import { hasResearchWork } from '../rules/economy';
import { atWar, type DiploOffer, diploState, haveMet, outdatedDesigns } from '../rules/fleet';
import {
  G,
  humanPlayer,
  type Player,
  pendingDoctrineTier,
  playerColonies,
  playerShips,
  моёМесто,
} from '../rules/state';
import { realPlayers } from '../rules/threats';

type BadgeKind = 'дело' | 'угроза' | 'мир';

const MOST_SHOWN = 9;
/** A ship below this share of its hull asks for a yard. */
const DAMAGED_BELOW = 0.6;

export function обновитьМеткиДел(): void {
  const player = humanPlayer();
  if (!player) return;
  const damaged = playerShips(моёМесто()).filter(({ hp, maxHp }) => hp < DAMAGED_BELOW * maxHp);
  setBadge('colonies', idleColonies(player), 'дело');
  setBadge('fleet', damaged.length, 'угроза');
  setBadge('science', scienceChoices(player), 'дело');
  setBadge('yard', outdatedDesigns(player).length, 'дело');
}

/** Colonies whose industry has workers and nothing to build. */
export function idleColonies(player: Player): number {
  return playerColonies(player.id).filter(({ colony }) => colony && !colony.queue && colony.alloc.ind > 0)
    .length;
}

/** An offer that awaits an answer goes before a war. */
export function обновитьМеткуДипломатии(): void {
  const badge = document.getElementById('nav-diplo-badge');
  if (!badge || !G) return;
  const me = моёМесто();
  const offers = offersToMe();
  const met = realPlayers().filter(({ id, alive }) => id !== me && alive && haveMet(me, id));
  const wars = met.filter(({ id }) => atWar(me, id)).length;
  if (offers.length) {
    setBadge('diplo', offers.length, offers.every(({ kind }) => kind === 'peace') ? 'мир' : 'угроза');
    badge.classList.add('зовёт');
  } else {
    setBadge('diplo', wars, 'угроза');
  }
  const relations = met.map(({ id, name }) => {
    const state = DIPLO_STATES[diploState(me, id)];
    return `${state.icon} ${name} — ${small(state.name)}`;
  });
  if (!met.length) relations.push(t('diplo.noneMet'));
  else if (offers.length) relations.push('', msg('diplo.awaitingN', { n: offers.length }));
  badge.parentElement!.title = relations.join('\n');
}

/** Offers of other powers that await the player's answer. */
export function offersToMe(): DiploOffer[] {
  const me = моёМесто();
  return (G.diploOffers ?? []).filter(({ toId }) => (toId ?? 0) === me);
}

function setBadge(tab: string, count: number, kind: BadgeKind): void {
  const badge = document.getElementById(`nav-${tab}-badge`);
  if (!badge) return;
  badge.className = `nav-badge ${count ? kind : 'пусто'}`;
  badge.textContent = count > MOST_SHOWN ? `${MOST_SHOWN}+` : String(count || '');
}

function scienceChoices(player: Player): number {
  const idle = !player.sciActive && hasResearchWork(player);
  return Number(idle) + Number(pendingDoctrineTier(player) !== undefined);
}
