/** The full-screen page, the game screen with its bars and map, the sliding panel and the toast. */

export const PAGE_MARKUP = `
<section id="screen-page" class="screen screen-page hidden">
  <div class="setup-scroll scrolls">
    <header id="page-banner" class="setup-banner">
      <h1 id="page-title" class="banner-title"></h1>
      <p id="page-sub" class="banner-sub"></p>
    </header>
    <main id="page-body" class="setup-plate page-body"></main>
  </div>
  <footer class="screen-actions">
    <button id="btn-page-back" class="btn btn-quiet" type="button">Назад</button>
  </footer>
</section>`;

/** Drawn in a 24-unit square with strokes in the current colour, so the bar looks alike on every system. */
const COIN = '<circle cx="12" cy="12" r="8.5"/><path d="M14.8 9.2A4 4 0 1 0 14.8 14.8M8.5 12h4.5"/>';
/** With a mouth for each mood, of which the style shows one. */
const FACE =
  '<circle cx="12" cy="12" r="8.5"/><path d="M9.2 9.6v.4M14.8 9.6v.4"/><path class="glad" d="M8.6 14a4 4 0 0 0 6.8 0"/><path class="even" d="M8.8 15h6.4"/><path class="sad" d="M8.6 16a4 4 0 0 1 6.8 0"/>';
/**
 * Stroke outlines without fill or colour of their own. The glass, its neck and the line of its
 * contents share one path, so they take one stroke style together.
 */
const FLASK =
  '<path d="M9.5 3.5h5M10.5 3.5v6L5.4 18a1.8 1.8 0 0 0 1.6 2.6h10a1.8 1.8 0 0 0 1.6-2.6l-5.1-8.5v-6M7.8 15h8.4"/>';
/**
 * The ring is left open at the top, where the disc would hide it. Its ends lie at x 7.2 and 16.8
 * at height 9.6, just on the edge of a disc of radius 5.4 around 12,12. Whoever changes the radius
 * has to move both ends, or the ring comes loose or cuts into the disc.
 */
const PLANET =
  '<circle cx="12" cy="12" r="5.4"/><path d="M16.8 9.6c3 .3 4.9 1 4.9 2.2 0 1.8-4.4 3.4-9.7 3.4S2.3 13.6 2.3 11.8c0-1.2 1.9-1.9 4.9-2.2"/>';
const SHIP =
  '<path d="M12 2.8c2.4 2.7 3.4 6 3.4 9.4l3.6 4v2.6l-5.2-1.4-1.8 3.2-1.8-3.2L5 18.8v-2.6l3.6-4c0-3.4 1-6.7 3.4-9.4zM12 9v3"/>';
const STAR = '<path d="M12 3.2l2.6 5.7 6.2.7-4.6 4.2 1.3 6.1-5.5-3.1-5.5 3.1 1.3-6.1-4.6-4.2 6.2-.7z"/>';

/**
 * The order here is the order on the bar. A name goes into the button's id and into data-open, so
 * renaming one changes what scripts and styles have to look for. The table must stand above
 * GAME_MARKUP, which reads it as soon as the module loads; topFigure and tab may stand below
 * because function declarations are hoisted.
 */
const TOP_FIGURES = [
  ['money', COIN],
  ['morale', FACE],
  ['research', FLASK],
  ['colonies', PLANET],
  ['fleet', SHIP],
  ['score', STAR],
] as const;

/**
 * Pairs of a panel's name and its caption, in the order of the bar. The name also picks the
 * picture and the badge's id: 'yard' needs icons/nav_yard.png and yields nav-yard-badge. A new row
 * therefore needs a picture of that name.
 */
const TABS = [
  ['map', 'КАРТА'],
  ['colonies', 'КОЛОНИИ'],
  ['fleet', 'ФЛОТ'],
  ['yard', 'ВЕРФЬ'],
  ['science', 'НАУКА'],
  ['diplo', 'ДИПЛОМАТИЯ'],
] as const;

/**
 * Built once, when the module loads, with both bars already filled in from their tables. The
 * screen starts hidden, and its figures are placeholders until something writes to them. The year
 * ring depends on its numbers agreeing: a circle of radius 19.6 is 2π × 19.6 ≈ 123.15 long, so a
 * dash of that length shifted by the same amount shows nothing. An offset of about 61.6 shows half
 * the ring, and 0 the whole. A new radius needs a new length in both attributes.
 */
export const GAME_MARKUP = `
<section id="screen-game" class="screen screen-game hidden">
  <header id="topbar" class="topbar">
    ${TOP_FIGURES.map(([name, icon]) => topFigure(name, icon)).join('')}
    <div class="tb-turn"><span class="lbl">ГОД</span><span id="tb-turnnum">2500</span></div>
    <button id="btn-menu" class="tb-menu" type="button" aria-label="Меню" data-label="label.menu">☰</button>
  </header>
  <div id="lost-link" class="lost-link" role="status"></div>
  <div id="stage" class="stage">
    <div id="cosmic-bg" class="cosmic-bg"><div id="bgl1"></div><div id="bgl2"></div></div>
    <canvas id="stage-dust" class="stage-dust"></canvas>
    <div id="map-wrap" class="map-wrap">
      <div id="map-anchor" class="map-anchor"><div id="map-view" class="map-view"><canvas id="map-canvas"></canvas></div></div>
      <div id="map-spacer"></div>
    </div>
    <div id="stage-fx" class="stage-fx"><div class="fx-vignette"></div><div class="fx-grain"></div></div>
    <div id="fps-meter" class="fps-meter"></div>
    <div id="galactic-bar" class="galactic-bar"></div>
    <div id="minimap-overlay" class="minimap-overlay">
      <canvas id="minimap-canvas" width="200" height="160"></canvas>
      <button id="minimap-expand" type="button" title="Развернуть" aria-label="Развернуть" data-label="label.expand">⤢</button>
    </div>
    <div id="star-tooltip" class="star-tooltip hidden" role="region" aria-labelledby="st-name"></div>
    <div id="mode-bar" class="mode-bar">
      <span id="mode-bar-text"></span>
      <button id="mode-bar-cancel" class="btn btn-small" type="button">ОТМЕНА</button>
    </div>
    <div id="endturn-fab" class="endturn-fab">
      <span id="year-note" class="year-note"></span>
      <button id="btn-speed" class="year-speed" type="button" aria-label="Скорость хода" data-label="label.speed">×1</button>
      <button id="btn-autoplay" class="year-button" type="button" aria-label="Ход года" data-label="label.years">
        <svg class="year-ring" viewBox="0 0 44 44" aria-hidden="true">
          <circle class="et-bg" cx="22" cy="22" r="19.6"/>
          <circle class="et-fg" cx="22" cy="22" r="19.6" stroke-dasharray="123.15" stroke-dashoffset="123.15"/>
        </svg>
        <svg class="year-icon et-pause" viewBox="0 0 24 24" aria-hidden="true"><path d="M7.5 5.5h3v13h-3zM13.5 5.5h3v13h-3z"/></svg>
        <svg class="year-icon et-play" viewBox="0 0 24 24" aria-hidden="true"><path d="M8.5 5.2v13.6L19 12z"/></svg>
      </button>
    </div>
  </div>
  <nav id="bottomnav" class="bottomnav">${TABS.map(([panel, label]) => tab(panel, label)).join('')}</nav>
</section>`;

/**
 * The heading stands outside the scrolling body, so the title and the close button stay in place
 * while long contents move. A tabindex of -1 lets a script put the focus on the panel without
 * adding a stop for the Tab key, and the title then serves as the panel's spoken name. The toast
 * lies outside the wrapper, so hiding the panel does not hide it. It is present and empty from the
 * start because a screen reader announces changes in a status region that it already knows.
 */
export const PANEL_MARKUP = `
<div id="panel-wrap" class="panel-wrap">
  <div id="panel-scrim" class="scrim panel-scrim hidden"></div>
  <section id="panel" class="panel" aria-labelledby="panel-title" tabindex="-1">
    <div class="panel-handle"></div>
    <header class="panel-head">
      <h2 id="panel-title" class="panel-title">—</h2>
      <button id="panel-close" class="panel-close" type="button" aria-label="Закрыть" data-label="label.close">×</button>
    </header>
    <div id="panel-body" class="panel-body scrolls"></div>
  </section>
</div>
<div id="toast" class="toast" role="status"></div>`;

/**
 * Puts its arguments into the markup unescaped, which suits the fixed rows of TOP_FIGURES but not
 * text from elsewhere. The value starts empty and has no id of its own, so it is reached through
 * the button: for 'money', the tb-val inside tb-money.
 */
function topFigure(name: string, icon: string): string {
  // The leading space keeps the two class names apart. The score's button is hidden rather than
  // left out, so tb-score can still be found.
  const hidden = name === 'score' ? ' hidden' : '';
  // The picture is drawn inline, not loaded as an image, because only so can the page's style
  // reach the mouths inside FACE and pass on the current colour.
  return `<button id="tb-${name}" class="tb-item${hidden}" data-open="${name}" type="button"><svg class="tb-ico" viewBox="0 0 24 24" aria-hidden="true">${icon}</svg><span class="tb-val"></span></button>`;
}

/**
 * Joins the picture, an optional badge and the caption into one button. Like topFigure it escapes
 * nothing, and relies on the fixed rows of TABS.
 */
function tab(panel: string, label: string): string {
  // The badge of 'diplo' starts with the class nav-badge alone, the others with "nav-badge пусто".
  const empty = panel === 'diplo' ? '' : ' пусто';
  // The map has no badge, so a search for nav-map-badge finds null, and code that walks through
  // all the tabs has to allow for that.
  const badge = panel === 'map' ? '' : `<span id="nav-${panel}-badge" class="nav-badge${empty}"></span>`;
  // The empty alt keeps a screen reader from naming the button twice, as the caption already does
  // so. Without draggable="false" a pull on the bar could drag the picture away as an image. The
  // picture's address is relative, so it follows the page's own folder.
  return `<button class="nav-btn" data-panel="${panel}" type="button"><img class="ni" src="icons/nav_${panel}.png" alt="" draggable="false">${badge}<span class="nt">${label}</span></button>`;
}
