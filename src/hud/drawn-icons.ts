/** The interface's own small drawings, in a square of 24 units. The style sheet moves the parts with a class. */
import { html, type Markup, NO_MARKUP } from '../lang';
import { BCAT, type BuildingCategory } from '../rules/content';

const SIZE = 24;
const CATEGORY_SIZE = 22;

const SHIELD = 'M12 2.8l7.6 2.7v5.7c0 4.9-3.1 8.3-7.6 10-4.5-1.7-7.6-5.1-7.6-10V5.5z';
const TICK = 'M8.4 11.8l2.6 2.7 4.7-5.3';
const FIVE_POINTS =
  'M12 2.9l2.66 5.84 6.38.74-4.74 4.34 1.28 6.28L12 16.96 6.42 20.1l1.28-6.28-4.74-4.34 6.38-.74z';

const CATEGORIES: Readonly<Record<BuildingCategory, (colour: string) => Markup>> = {
  FARM: (colour) => html`<g class="bicon-sprout" fill="${colour}">
    <path d="M12 20v-9" fill="none" stroke="${colour}" stroke-width="1.6" stroke-linecap="round"/>
    <path d="M12 13.4C7.4 13.5 4.4 10.7 4 5.4c5-.3 8 2.6 8 8z"/>
    <path d="M12.2 11.3c-.1-4.4 2.7-7.2 7.8-7.3.1 4.8-2.8 7.5-7.8 7.3z" opacity=".72"/>
  </g>`,
  IND: (
    colour,
  ) => html`<circle class="bicon-gearteeth" cx="12" cy="12" r="7.4" fill="none" stroke="${colour}" stroke-width="2.6" stroke-dasharray="2.6 2.55"/>
    <circle cx="12" cy="12" r="4" fill="${colour}"/><circle cx="12" cy="12" r="1.6" fill="#0b1224"/>`,
  SCI: (colour) => html`<g fill="none" stroke="${colour}">
      <ellipse cx="12" cy="12" rx="9" ry="3.4" opacity=".35" transform="rotate(60 12 12)"/>
      <ellipse cx="12" cy="12" rx="9" ry="3.4" opacity=".35" transform="rotate(120 12 12)"/>
    </g>
    <g class="bicon-orbit">
      <ellipse cx="12" cy="12" rx="9" ry="3.4" fill="none" stroke="${colour}" stroke-width="1.3" opacity=".8"/>
      <circle cx="21" cy="12" r="1.5" fill="${colour}"/>
    </g>
    <circle cx="12" cy="12" r="2.4" fill="${colour}"/>`,
  MORALE: (colour) => html`<path class="bicon-star" d="${FIVE_POINTS}" fill="${colour}"/>`,
  ECON: (
    colour,
  ) => html`<circle class="bicon-coin" cx="12" cy="12" r="7.6" fill="none" stroke="${colour}" stroke-width="1.8"/>
    <text x="12" y="15.4" font-size="9.5" font-weight="800" text-anchor="middle" fill="${colour}">$</text>`,
  DEF: (
    colour,
  ) => html`<g class="bicon-shield" fill="none" stroke="${colour}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">
    <path d="${SHIELD}"/><path d="${TICK}"/>
  </g>`,
};

/** Gold, silver, bronze, and one colour for everyone after them. */
const TROPHY_COLOURS = ['#ffd76a', '#cfd8e3', '#e0a262'];
const TROPHY_REST = '#7fa0c9';

export function bcatIcon(cat: string | undefined, size = CATEGORY_SIZE): Markup {
  if (!cat || !Object.hasOwn(CATEGORIES, cat)) return drawing(size, NO_MARKUP);
  const category = cat as BuildingCategory;
  return drawing(size, CATEGORIES[category](BCAT[category].color));
}

export function engineIcon(size = SIZE): Markup {
  return drawing(
    size,
    html`<path class="eicon-flame" d="M7.6 12h8.8c-.2 3.9-2 6.9-4.4 9.5-2.4-2.6-4.2-5.6-4.4-9.5z" fill="#ffb257"/>
      <path class="eicon-flame" d="M9.8 12h4.4c-.1 2.7-.9 4.6-2.2 6.5-1.3-1.9-2.1-3.8-2.2-6.5z" fill="#fff3d0" opacity=".85"/>
      <path d="M9 3.5h6l2.6 8.5H6.4z" fill="#9fb0d9"/>
      <rect x="7.8" y="2.6" width="8.4" height="2.6" rx="1.3" fill="#c7d2ee"/>`,
  );
}

export function armorIcon(size = SIZE): Markup {
  return drawing(
    size,
    html`<path d="${SHIELD}" fill="#3a4568" stroke="#9fb0d9" stroke-width="1.4" stroke-linejoin="round"/>
      <path class="aicon-shine" d="M12 2.8l7.6 2.7v5.7c0 4.9-3.1 8.3-7.6 10z" fill="#c7d2ee" fill-opacity=".2"/>
      <path d="M12 3.6v16.8M4.8 8.8h14.4M5.6 14.2h12.8" stroke="#9fb0d9" opacity=".7"/>`,
  );
}

export function weaponIcon(size = SIZE): Markup {
  return drawing(
    size,
    html`<path class="wicon-bolt" d="M13.8 2.4L5.2 13.6h5.5l-1.5 8 9.2-11.8h-5.8z" fill="#ff9a4d" stroke="#ffd3a0" stroke-opacity=".6" stroke-width=".8" stroke-linejoin="round"/>`,
  );
}

export function trophyIcon(size = SIZE, rank = 0): Markup {
  const colour = TROPHY_COLOURS[rank - 1] ?? TROPHY_REST;
  return drawing(
    size,
    html`<g fill="none" stroke="${colour}" stroke-width="1.5">
        <path d="M7.2 5.4H4c0 3.6 1.3 5.6 4 6M16.8 5.4H20c0 3.6-1.3 5.6-4 6"/>
      </g>
      <path class="sicon-twinkle" d="M6.8 3.4h10.4v4.9a5.2 5.2 0 0 1-10.4 0z" fill="${colour}"/>
      <path d="M11 13h2v4h-2zM7.6 17h8.8l.9 3.6H6.7z" fill="${colour}"/>`,
  );
}

export function starDiscoverIcon(size = SIZE): Markup {
  return drawing(
    size,
    html`<circle class="sicon-ring" cx="12" cy="13" r="7.5" fill="none" stroke="#8fe9ff" stroke-dasharray="14 3" opacity=".55"/>
      <circle cx="12" cy="13" r="3.4" fill="#8fe9ff"/>
      <circle class="sicon-twinkle" cx="19" cy="6" r="1.1" fill="#fff"/>`,
  );
}

export function captureIcon(size = SIZE, won = false): Markup {
  const colour = won ? '#6fe08a' : '#ff5f6b';
  return drawing(
    size,
    html`<g stroke="${colour}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">
      <path d="${SHIELD}" fill="${colour}" fill-opacity=".28"/>
      <path class="sicon-twinkle" d="${TICK}" fill="none"/>
    </g>`,
  );
}

export function eliminationIcon(size = SIZE): Markup {
  return drawing(
    size,
    html`<circle class="wicon-bolt" cx="12" cy="12" r="7" fill="#ff9a4d" fill-opacity=".3"/>
      <circle cx="12" cy="12" r="3.4" fill="#ff5f6b"/>
      <path d="M12 7.4V5M12 16.6V19M7.4 12H5M16.6 12H19" stroke="#ffb46a" stroke-width="1.6" stroke-linecap="round"/>`,
  );
}

export function artifactIcon(size = SIZE): Markup {
  return drawing(
    size,
    html`<path class="sicon-twinkle" d="${FIVE_POINTS}" fill="#ffd76a"/><circle cx="12" cy="12" r="2.2" fill="#fff6d8"/>`,
  );
}

function drawing(size: number, content: Markup): Markup {
  return html`<svg viewBox="0 0 24 24" width="${size}" height="${size}" aria-hidden="true">${content}</svg>`;
}
