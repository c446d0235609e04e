/** The page about the game: what it is, how it was made and by whom. */

import { neighbours } from '../client/rooms';
import { ВЕРСИЯ_ИГРЫ, датаВерсии } from '../client/version';
import { ABOUT_BLOCKS, html, ownHtml, tOwn } from '../lang';

export function openAboutPanel(): void {
  const подстановки = { версия: ВЕРСИЯ_ИГРЫ, дата: датаВерсии() };
  const blocks = ABOUT_BLOCKS.map(
    ({ key, title, body }) => html`<h2 class="section-title">${tOwn(`about.${key}.title`) ?? title}</h2>
      <div class="about-block">${ownHtml(`about.${key}.body`, body, подстановки)}</div>`,
  );
  neighbours.openPage?.('about', html`${blocks}`);
}
