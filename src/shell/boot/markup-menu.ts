/** The main menu and the new-game setup. Their Russian texts are also the keys of their translations. */

export const MENU_MARKUP = `
<section id="screen-menu" class="screen screen-menu hidden">
  <div class="menu-bg"></div>
  <div class="menu-decor d1"></div>
  <div class="menu-decor d2"></div>
  <button id="btn-music-toggle" class="round-button" type="button" aria-label="Музыка" data-label="label.music">🔊</button>
  <main class="menu-card scrolls">
    <header class="menu-title">
      <div class="logo mfall" lang="en" aria-hidden="true">ZARVEND</div>
      <div class="logo-glow" aria-hidden="true"></div>
      <h1 class="logo-main mfall">ЗАРВЕНД<br>ГАЛАКТИКИ</h1>
      <p class="logo-sub mfall">КВАРНИС · космическая 4X-стратегия</p>
    </header>
    <button id="menu-stuck" class="menu-stuck hidden" type="button"></button>
    <nav class="menu-buttons">
      <button id="btn-newgame" class="btn btn-primary mfall" type="button">НОВАЯ ИГРА</button>
      <button id="btn-continue" class="btn mfall" type="button">ПРОДОЛЖИТЬ ИГРУ</button>
      <button id="btn-network" class="btn mfall" type="button">ИГРА ПО СЕТИ</button>
      <button id="btn-howto" class="btn btn-quiet mfall" type="button">СПРАВКА</button>
      <button id="btn-halloffame" class="btn btn-quiet mfall" type="button">ЗАЛ СЛАВЫ</button>
      <button id="btn-settings" class="btn btn-quiet mfall" type="button">НАСТРОЙКИ</button>
      <button id="btn-about" class="btn btn-quiet mfall" type="button">ОБ ИГРЕ</button>
    </nav>
    <footer>
      <p class="menu-foot mfall"></p>
      <p id="menu-version" class="menu-version mfall"></p>
    </footer>
  </main>
</section>`;

/**
 * The starting choices are written out twice and have to agree: position 2 of the slider's 0 to 4
 * goes with СРЕДНЯЯ beside it, and the class sel marks the normal difficulty. Likewise the rename
 * row starts hidden while its button says aria-expanded="false", so whoever shows the row must
 * change both. The limit of 16 characters holds for what a player types, not for a value set by a
 * script. Grids, notes and the preview are empty here and wait to be filled by id. The data-preset
 * and data-v values identify choices independently of their captions.
 */
export const SETUP_MARKUP = `
<section id="screen-setup" class="screen screen-setup hidden">
  <div class="setup-scroll scrolls">
    <header class="setup-banner">
      <h1 class="banner-title">НОВАЯ ИГРА</h1>
      <p class="banner-sub">Основание расы</p>
    </header>
    <div class="setup-plate">
      <div class="setup-column">
        <section class="field field-race">
          <div class="field-head">
            <h2 class="field-label">Раса</h2>
            <strong id="race-head-name" class="race-head-name"></strong>
            <button id="btn-rename" class="text-button" type="button" aria-expanded="false" aria-controls="rename-row">ИЗМЕНИТЬ</button>
          </div>
          <div id="rename-row" class="rename-row hidden">
            <input id="inp-corpname" class="text-input" type="text" maxlength="16" autocomplete="off" spellcheck="false" enterkeyhint="done" placeholder="ЛЮДИ" aria-labelledby="btn-rename">
            <button id="btn-rename-ok" class="btn btn-small" type="button">ГОТОВО</button>
          </div>
          <div id="race-grid" class="race-grid"></div>
          <div id="race-detail" class="race-detail"></div>
        </section>
        <section class="field field-spec">
          <h2 class="field-label">Направление развития</h2>
          <div id="spec-grid" class="spec-grid"></div>
          <p class="field-note">Раса задаёт врождённую черту, направление — уклон державы. Каждой расе свойственны не все пути.</p>
        </section>
      </div>
      <div class="setup-column">
        <section class="field field-presets">
          <h2 class="field-label">Быстрый выбор</h2>
          <div class="tpl-chips">
            <button class="tpl-chip" data-preset="fast" type="button">⚡ БЫСТРАЯ ПАРТИЯ</button>
            <button class="tpl-chip" data-preset="long" type="button">🌌 ДОЛГАЯ КАМПАНИЯ</button>
            <button class="tpl-chip" data-preset="duel" type="button">⚔ ДУЭЛЬ</button>
            <button class="tpl-chip tpl-gold" data-preset="chaos" type="button">🔥 ХАОС</button>
          </div>
          <p class="field-note">Задаёт размер галактики, число соперников и сложность одним нажатием.</p>
        </section>
        <section class="field field-galaxy">
          <div class="field-head">
            <h2 id="size-label" class="field-label">Размер галактики</h2>
            <strong id="size-value" class="field-value">СРЕДНЯЯ</strong>
          </div>
          <input id="size-slider" class="slider" type="range" min="0" max="4" step="1" value="2" aria-labelledby="size-label size-value">
          <canvas id="galaxy-preview" class="galaxy-preview" role="img" aria-labelledby="size-label size-value"></canvas>
          <p id="size-note" class="field-note"></p>
        </section>
        <section class="field field-opponents">
          <h2 id="opp-label" class="field-label">Соперники</h2>
          <div class="rival-count" role="group" aria-labelledby="opp-label">
            <button id="opp-minus" class="stepper-button" type="button">−</button>
            <output id="opp-val" class="stepper-value">3</output>
            <button id="opp-plus" class="stepper-button" type="button">+</button>
            <span id="opp-hint" class="field-note"></span>
          </div>
        </section>
        <section class="field field-difficulty">
          <h2 id="difficulty-label" class="field-label">Сложность (сила и агрессивность ИИ)</h2>
          <div id="difficulty-seg" class="segment" role="group" aria-labelledby="difficulty-label">
            <button data-v="easy" type="button">ЛЁГКАЯ</button>
            <button data-v="normal" class="sel" type="button">СРЕДНЯЯ</button>
            <button data-v="hard" type="button">СЛОЖНАЯ</button>
          </div>
          <div id="diff-card" class="diff-card">
            <strong id="diff-title" class="diff-title"></strong>
            <p id="diff-note" class="diff-note"></p>
          </div>
        </section>
        <section class="field field-victory">
          <h2 class="field-label">Путь к победе</h2>
          <div id="victory-grid" class="victory-grid"></div>
          <p id="victory-note" class="field-note"></p>
        </section>
      </div>
    </div>
  </div>
  <footer class="screen-actions">
    <button id="btn-setup-back" class="btn btn-quiet" type="button">Назад</button>
    <button id="btn-launch" class="btn btn-primary" type="button">НАЧАТЬ ЭКСПАНСИЮ</button>
  </footer>
</section>`;
