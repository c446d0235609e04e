/** The artefact page: what the power's explorers have found, and whether it is of use yet. */
import { html, type Markup, msg, t, tИмя } from '../../lang';
import { ARTEFACTS } from '../../rules/content';
import { G, getPlayer, type Player, type Seat, type Star } from '../../rules/state';
import { emptyHint, itemCard } from '../cards';

export function renderArtPage({ id }: Player): Markup {
  // Finds are chosen by who claimed the artefact, not by who owns the star, so a find stays listed
  // while another power holds its star.
  const finds = G.galaxy.stars.filter(
    ({ artefact, artefactClaimedBy }) => artefact !== null && artefactClaimedBy === id,
  );
  if (!finds.length) return emptyHint(t('sci.noArtefacts'));
  return html`<h3 class="section-title">${msg('sci.artefactsN', { n: finds.length })}</h3>
    ${finds.map((star) => findCard(star, id))}`;
}

function findCard({ artefact, name, ownerId }: Star, me: Seat): Markup {
  // An artefact without an entry in the table leaves the title and description undefined instead
  // of throwing.
  const relic = ARTEFACTS.find(({ id }) => id === artefact);
  const isActive = ownerId === me;
  const owner = getPlayer(ownerId);
  // Three cases: the bonus works while the finder owns the star, another owner is named as its
  // holder, and a star without an owner asks for a colony first.
  const use = isActive
    ? t('art.bonusActive')
    : owner
      ? msg('art.heldBy', { кто: tИмя(owner.name) })
      : t('art.bonusAfterColony');
  return itemCard({
    title: relic?.name,
    side: html`<span class="tag gold">${name}</span>`,
    body: html`<p class="small">${relic?.desc}</p>
      <p class="small ${isActive ? 'green' : 'faint'}">${use}</p>`,
  });
}
