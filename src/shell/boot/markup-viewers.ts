/** What lies outside the game's field: the music players, the fleet view and the ship inspection. */

export const VIEWERS_MARKUP = `
<audio id="bg-music" src="audio/theme.mp3" loop preload="none"></audio>
<audio id="threat-music" src="audio/threat.mp3" loop preload="none"></audio>
<section id="fleet-viewer" class="fleet-viewer hidden">
  <canvas id="fv-canvas"></canvas>
  <header class="viewer-head">
    <div class="viewer-names">
      <h2 id="fv-name" class="viewer-name"></h2>
      <p id="fv-sub" class="viewer-sub"></p>
    </div>
    <button id="fv-toggle" class="round-button" type="button" title="список кораблей" aria-label="список кораблей" data-label="label.ships">☰</button>
    <button id="fv-close" class="round-button" type="button" aria-label="Закрыть" data-label="label.close">✕</button>
  </header>
  <div id="fv-list" class="fv-list scrolls"></div>
  <div id="fv-card" class="fv-card hidden"></div>
  <p id="fv-hint" class="viewer-hint"></p>
</section>
<section id="ship-viewer" class="ship-viewer hidden">
  <div class="sv-box scrolls">
    <header class="viewer-head">
      <div class="viewer-names">
        <h2 id="sv-name" class="viewer-name"></h2>
        <p id="sv-parts" class="viewer-sub"></p>
      </div>
      <button id="sv-close" class="round-button" type="button" aria-label="Закрыть" data-label="label.close">✕</button>
    </header>
    <div class="sv-stage"><canvas id="sv-canvas"></canvas></div>
    <div id="sv-stats" class="sv-stats"></div>
    <footer class="sv-foot">
      <button id="sv-spin" class="round-button" type="button" aria-label="Вращать" data-label="label.spin">⟳</button>
      <p id="sv-hint" class="viewer-hint"></p>
    </footer>
  </div>
</section>`;
