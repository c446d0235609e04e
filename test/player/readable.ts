/** What a player could not read on the page as it is now. Runs inside the page, so it may use nothing of this file. */
export function unreadableTexts(language: string): string[] {
  const WINDOWS =
    '#topbar, #bottomnav, #panel.open, #star-tooltip:not(.hidden), #mode-bar.show, #toast.show, .overlay-card, ' +
    '#battle-screen, .screen:not(.hidden, .screen-game)';
  const FOREIGN: Readonly<Record<string, RegExp>> = { en: /[а-яёіїєґ]/i, uk: /[ыэъё]/i, ru: /[іїєґ]/i };
  const BROKEN = /undefined|NaN|Infinity|\[object|§|\{[^}]+\}|^\w+\.[\w.]*[a-z]\w*$/;
  const SLACK = 2;
  const THUMB = 44;

  /** The name of the nearest ancestor over whose edge the text runs, unless that one scrolls. */
  const cutBy = (node: Text): string | null => {
    const range = document.createRange();
    range.selectNodeContents(node);
    const text = range.getBoundingClientRect();
    for (let box = node.parentElement; box && box !== document.body; box = box.parentElement) {
      const { overflowX, webkitLineClamp } = getComputedStyle(box);
      if (overflowX === 'auto' || overflowX === 'scroll' || webkitLineClamp !== 'none') return null;
      if (overflowX === 'visible') continue;
      const edge = box.getBoundingClientRect();
      if (text.left < edge.left - SLACK || text.right > edge.right + SLACK) return box.id || box.className;
    }
    return text.right > innerWidth + SLACK || text.left < -SLACK ? 'the window' : null;
  };

  /** A control may take presses beside what it shows. Sliders are dragged, not hit. */
  const isTooSmall = (control: HTMLElement): boolean => {
    if (!navigator.maxTouchPoints || control.matches(':disabled, [type="range"]')) return false;
    const { left, top, width, height } = control.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    const hits = (dx: number, dy: number) => {
      // An achievement's card leaves by itself, but lies over the top bar until then.
      const hit = document.elementsFromPoint(x + dx, y + dy).find((each) => !each.closest('.ach-toast'));
      return control.contains(hit ?? null) || Boolean(hit?.closest('label')?.contains(control));
    };
    const reach = (dx: number, dy: number) => {
      let steps = 0;
      while (steps < THUMB && hits(dx * (steps + 1), dy * (steps + 1))) steps++;
      return steps;
    };
    // What lies half under the edge of a list can be scrolled into reach.
    const list = control.closest('#panel-body')?.getBoundingClientRect();
    if (!hits(0, 0) || (list && (top < list.top || top + Math.max(height, THUMB) > list.bottom)))
      return false;
    return reach(-1, 0) + reach(1, 0) < THUMB - SLACK || reach(0, -1) + reach(0, 1) < THUMB - SLACK;
  };

  const found = new Set<string>();
  for (const window of document.querySelectorAll(WINDOWS)) {
    const texts = document.createTreeWalker(window, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const node = texts.currentNode as Text;
      const text = node.data.trim().replace(/\s+/g, ' ');
      if (!text || !node.parentElement?.checkVisibility({ visibilityProperty: true })) continue;
      const where = `${window.id || window.className}: «${text.slice(0, 90)}»`;
      if (FOREIGN[language]?.test(text)) found.add(`not translated in ${where}`);
      if (BROKEN.test(text)) found.add(`broken text in ${where}`);
      const edge = cutBy(node);
      if (edge) found.add(`cut off by ${edge} in ${where}`);
    }
    for (const control of window.querySelectorAll<HTMLElement>('button, input, select')) {
      if (!control.checkVisibility()) continue;
      const labels = (control as HTMLInputElement).labels;
      const name =
        control.textContent?.trim() ||
        control.ariaLabel ||
        control.getAttribute('aria-labelledby') ||
        control.title ||
        labels?.[0]?.textContent;
      const sign = control.id || control.outerHTML.slice(0, 80);
      if (!name) found.add(`no name for ${sign}`);
      if (isTooSmall(control)) found.add(`too small for a thumb: ${sign}`);
    }
  }
  return [...found];
}
