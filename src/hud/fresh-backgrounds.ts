/**
 * Pictures that the update has renewed replace the backgrounds named in the style sheet. The boot page does so
 * too, but an installed copy may be older than that.
 */

interface Place {
  readonly selector: string;
  /** Screens that lay a veil over their picture take it from a value: a new background would lose the veil. */
  readonly property: string;
}

const PLACES: Readonly<Record<string, readonly Place[]>> = {
  'net-bg.jpg': [
    { selector: '.scrim.net-lobby, .scrim.net-room', property: '--сетевойФон' },
    { selector: '.net-banner', property: 'background-image' },
  ],
  'setup-bg.jpg': [{ selector: '#screen-setup', property: '--picture' }],
  'menu-bg.jpg': [{ selector: '.menu-bg', property: 'background-image' }],
};

export function свежиеФоны(): void {
  const fresh = globalThis.ОБНОВЛЕНИЕ?.картинки ?? {};
  const rules = Object.entries(PLACES).flatMap(([picture, places]) =>
    fresh[picture] ? places.map(({ selector, property }) => rule(selector, property, fresh[picture])) : [],
  );
  if (!rules.length) return;
  const style = document.createElement('style');
  style.id = 'свежие-фоны';
  style.textContent = rules.join('\n');
  document.head.append(style);
}

function rule(selector: string, property: string, address: string): string {
  return `${selector} { ${property}: url("${address}") !important; }`;
}
