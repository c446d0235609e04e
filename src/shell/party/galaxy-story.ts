/** The galaxy's back-story, told between the loading window and the main menu. */
import { html, markupText, t, tk } from '../../lang';
import { GALAXY_INTRO } from '../../rules/content';

const FIRST_PARAGRAPH_AFTER = 350;
const NEXT_PARAGRAPH_AFTER = 1600;

/** Ends when the player leaves the page. */
export function показатьИсториюГалактики(): Promise<void> {
  if (GALAXY_INTRO.length === 0) return Promise.resolve();
  const page = document.createElement('div');
  page.className = 'scrim galaxy-intro';
  page.tabIndex = -1;
  page.setAttribute('role', 'dialog');
  page.setAttribute('aria-labelledby', 'gi-title');
  page.innerHTML = markupText(storyMarkup());
  page.querySelector('.gi-emblem')!.innerHTML = эмблемаЗапуска();
  document.getElementById('app')!.append(page);

  const button = page.querySelector<HTMLButtonElement>('#gi-go')!;
  const showAll = () => {
    clearTimeout(reveal);
    page.classList.add('whole');
    button.classList.add('видна');
  };
  const reveal = setTimeout(showAll, FIRST_PARAGRAPH_AFTER + NEXT_PARAGRAPH_AFTER * GALAXY_INTRO.length);
  page.addEventListener('click', showAll);
  page.addEventListener('keydown', (event) => {
    if (event.repeat || event.target !== page || (event.key !== 'Enter' && event.key !== ' ')) return;
    event.preventDefault();
    if (button.classList.contains('видна')) button.click();
    else showAll();
  });
  // The page and not the button, which would show itself and its ring before its time.
  page.focus({ preventScroll: true });
  return new Promise((done) => {
    button.addEventListener('click', (event) => {
      event.stopPropagation();
      clearTimeout(reveal);
      page.remove();
      done();
    });
  });
}

/**
 * The emblem of the loading window as markup. Its inner ids are renamed: a gradient that stands twice on a
 * page leaves the second drawing unfilled.
 */
export function эмблемаЗапуска(): string {
  const emblem = document.querySelector('#screen-loading .ld-mark svg');
  return emblem ? emblem.outerHTML.replace(/\bld(?=[A-Z][A-Za-z0-9]*)/g, 'gi') : '';
}

function storyMarkup() {
  const paragraphs = GALAXY_INTRO.map((russian, index) => {
    const delay = (FIRST_PARAGRAPH_AFTER + NEXT_PARAGRAPH_AFTER * index) / 1000;
    return html`<p class="gi-p" style="animation-delay:${delay}s">${tk(`intro.p${index + 1}`, russian)}</p>`;
  });
  return html`
    <div class="ld-sky"></div><div class="ld-neb"></div><div class="ld-dust"></div><div class="gi-veil"></div>
    <div class="gi-box scrolls">
      <div class="gi-emblem ld-mark" aria-hidden="true"></div>
      <h1 id="gi-title" class="gi-title">${t('intro.title')}</h1>
      ${paragraphs}
      <button id="gi-go" class="btn btn-primary gi-go" type="button">${t('intro.go')}</button>
    </div>`;
}
