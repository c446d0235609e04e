/*
 * Checks how texts get from a key to finished markup in each language. The current language and
 * the text port are shared module state, and the network tests depend on their order: set the
 * marker port, build a text, restore the port, choose a language, then let `сетьПеревести` turn
 * the markers into words. Data tables follow the language only once `applyDataLanguage` has run.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { buildingName, buildingOf, DIPLO_STATES, RESOURCES } from '../rules';
import {
  applyDataLanguage,
  caps,
  countedText,
  detectLang,
  firstLetters,
  fixedNumber,
  html,
  markerTexts,
  markupText,
  msg,
  msgHtml,
  plural,
  setLang,
  setTextPort,
  shownNumber,
  storedHtml,
  t,
  td,
  tHtml,
  tOwn,
  tКомандир,
  wordedText,
  сетьПеревести,
} from './index';

// Undoes the language and the port even after a test that failed midway. The data tables are not
// put back here, so a test that rewrites them has to do it itself.
afterEach(() => {
  setTextPort();
  setLang('ru');
  vi.unstubAllGlobals();
});

describe('look-up', () => {
  test('falls back to English and then to the key itself; tOwn and data names do not', () => {
    expect(t('about.what.title')).toBe('WHAT THIS IS');
    // Russian is current and has no text for this key, so only `t` goes on to the English one.
    expect(tOwn('about.what.title')).toBeUndefined();
    expect(t('no.such')).toBe('no.such');
    // Plain objects inherit `constructor`, so a bare index into a dictionary would give a function
    // here.
    expect(t('constructor')).toBe('constructor');
    setLang('uk');
    expect(td('hull', 999, 'name', 'БОЛЬШОЙ')).toBe('БОЛЬШОЙ');
  });

  test('fills slots in one pass', () => {
    // The value holds a slot and `$&`; both must come out as written, neither filled again nor
    // expanded as a replacement pattern.
    expect(msg('end.line', { год: 2500, счёт: '{год}$&' })).toBe('2500 год · Счёт: {год}$&');
    expect(msg('end.line', { год: 0, счёт: null })).toBe('0 год · Счёт: ');
    expect(msg('no.such', { _запас: 'новое: {n}', n: 1 })).toBe('новое: 1');
  });

  test('takes the first language of the device that the game speaks', () => {
    const device = (...languages: string[]) => vi.stubGlobal('navigator', { languages });
    device('de-DE', 'fr');
    expect(detectLang()).toBe('en');
    // `be` is skipped and `uk-UA` counts as `uk`, which wins because it stands before `ru`.
    device('be', 'uk-UA', 'ru');
    expect(detectLang()).toBe('uk');
  });

  // Fractions go through the same remainders: 2.5 lies between 2 and 4 and takes `few`, while 1.5
  // and 4.5 fall outside. The remainder of -1 stays -1, so it isn't `one`.
  test.each([
    [1, 'one'],
    [3, 'few'],
    [12, 'many'],
    [21, 'one'],
    [112, 'many'],
    [2.5, 'few'],
    [1.5, 'many'],
    [4.5, 'many'],
    [-1, 'many'],
  ])('%d takes the form "%s"', (n, form) => expect(plural(n, 'one', 'few', 'many')).toBe(form));

  // 2.96 rounds to 3 without a decimal, and -0.04 to 0.0 without a minus. For 21, Russian and
  // Ukrainian use the singular, but English needs "yrs".
  test.each([
    ['ru', '2.5 3.0 3 −12 0.0 21 год'],
    ['en', '2.5 3.0 3 −12 0.0 21 yrs'],
    ['uk', '2.5 3.0 3 −12 0.0 21 рік'],
  ])('numbers are written and counted as in %s', (language, line) => {
    setTextPort(markerTexts);
    // Built before the reader's language is known, so the marker has to carry the count and not a
    // chosen word form.
    const fromServer = `21 ${countedText('time.year', 21)}`;
    setTextPort();
    setLang(language);
    const figures = [
      shownNumber(2.5),
      fixedNumber(3),
      shownNumber(2.96),
      shownNumber(-12),
      fixedNumber(-0.04),
    ];
    expect([...figures, сетьПеревести(fromServer)].join(' ')).toBe(line);
  });
});

describe('texts of a room server', () => {
  test('reach each player in the own language, with their letter case and nested texts', () => {
    setTextPort(markerTexts);
    // Capitals are asked for while the word is still a marker, and must show in the translated
    // word.
    const years = caps(`3 ${t('time.year2')}`);
    const sent = JSON.parse(JSON.stringify(msg('notify.debtGrows', { осталось: years })));
    setTextPort();
    setLang('en');
    expect(сетьПеревести(sent)).toBe('DEBT IS GROWING — IN 3 YRS THE FLEET WILL START DESERTING');
    setLang('uk');
    // A lone § that belongs to no marker stays in the text.
    expect(сетьПеревести(`${sent} §`)).toBe('БОРГ РОСТЕ — ЧЕРЕЗ 3 РОКИ ФЛОТ ПОЧНЕ РОЗБІГАТИСЯ §');
    setTextPort(markerTexts);
    const rings = wordedText('lore.tail.rings', 'Планету опоясывают кольца.');
    setTextPort();
    expect(сетьПеревести(rings)).toBe(tOwn('lore.tail.rings'));
    setLang('ru');
    expect(сетьПеревести(rings)).toBe('Планету опоясывают кольца.');
  });

  // The building and the ship share one name in Russian and Ukrainian but not in English, so a
  // marker must keep what kind of thing it names. ЗЕВ must likewise be understood as a cut
  // ЗЕВРАНЦЫ.
  test.each([
    ['ru', 'КАЛЬД ОСТОРОЖНЫЙ, ЗЕВ, ВИХРЬ, ВИХРЬ'],
    ['en', 'KALD THE CAREFUL, ZEV, MAELSTROM, WHIRLWIND'],
    ['uk', 'КАЛЬД ОБЕРЕЖНИЙ, ЗЕВ, ВИХОР, ВИХОР'],
  ])('name everything for what it is, also in capitals or cut short: %s', (language, line) => {
    setTextPort(markerTexts);
    // The last one is a ship, and «ЗЕВ» alone would be another.
    const names = [
      caps('Кальд Осторожный'),
      firstLetters('ЗЕВРАНЦЫ', 3),
      buildingName(buildingOf(30)!),
      'ВИХРЬ',
    ];
    const sent = names.map((что) => msg('log.standing', { что }));
    setTextPort();
    setLang(language);
    applyDataLanguage();
    expect(sent.map((text) => сетьПеревести(text).replace(' — ', '').trim()).join(', ')).toBe(line);
    setLang('ru');
    applyDataLanguage();
  });

  // The second form has unescaped quotes inside a quoted value, so the outer record isn't valid
  // JSON as it stands. Both must give the inner 3s before the outer 4s.
  test.each([
    ['as a text', JSON.stringify('§net.theirPause§{"кто":"§net.room§§","сек":3}§')],
    ['as it stands', '"§net.theirPause§{"кто":"§net.room§§","сек":3}§"'],
  ])('may hold a marker in the record of another, written %s', (_, inner) => {
    setLang('en');
    const text = сетьПеревести(`§net.theirPause§{"кто":${inner},"сек":4}§ §`);
    expect(text).toBe('pause: pause: ROOM · 3s · 4s §');
  });
});

describe('phrases', () => {
  test('are translated whole, by number pattern, or as long phrases that no letter touches', () => {
    const markup =
      '<b title="КОРАБЛИ"> КОРАБЛИ </b><i>🛡 броня 4.5</i><p>НЕИЗВЕСТНЫЙ АРТЕФАКТ: ВЕГА</p><p>КОРАБЛИ 5</p>';
    expect(tHtml(markup)).toBe(markup);
    setLang('en');
    // The title attribute stays Russian. "броня 4.5" is found by its number pattern, and the 20
    // characters of "НЕИЗВЕСТНЫЙ АРТЕФАКТ" pass the limit of 14 for a phrase inside a longer text.
    // "КОРАБЛИ" has 7, so beside a number it stays.
    expect(tHtml(markup)).toBe(
      '<b title="КОРАБЛИ"> SHIPS </b><i>🛡 armour 4.5</i><p>AN UNKNOWN ARTEFACT: ВЕГА</p><p>КОРАБЛИ 5</p>',
    );
    // The Ы right after the phrase makes it part of another word.
    expect(tHtml('<p>НЕИЗВЕСТНЫЙ АРТЕФАКТЫ</p>')).toBe('<p>НЕИЗВЕСТНЫЙ АРТЕФАКТЫ</p>');
    expect(tКомандир('Хальд Стальной')).toBe('Hald the Steel');
  });
});

test('data tables are rewritten in place and come back to Russian', () => {
  const metal = RESOURCES.find(({ id }) => id === 'metal')!;
  // A copy is needed because the row itself is rewritten, and `metal` would otherwise be compared
  // with itself.
  const before = structuredClone(metal);
  setLang('en');
  applyDataLanguage();
  expect(metal).toEqual({ ...before, name: 'METAL' });
  expect(сетьПеревести('§log.cargoDelivered§{"что":"металл"}§')).toContain(' metal —');
  setTextPort(markerTexts);
  // The value mixes a plain Russian name with a marker, and both have to be translated.
  const change = msg('log.diploChange', { что: `война — ${t('diplo.reasonExhausted')}` });
  setTextPort();
  expect(сетьПеревести(change)).toContain('war — both sides are exhausted');
  setLang('ru');
  applyDataLanguage();
  expect([metal, DIPLO_STATES.war.name]).toEqual([before, 'ВОЙНА']);
});

describe('markup', () => {
  const name = '<img onerror="x">&';
  const escapedName = '&lt;img onerror=&quot;x&quot;&gt;&amp;';

  test('escapes whatever is put in, unless it is markup itself', () => {
    const rows = [1, 2].map((n) => html`<li>${n}</li>`);
    expect(markupText(html`<p>${name}${null}${false}${rows}</p>`)).toBe(
      `<p>${escapedName}<li>1</li><li>2</li></p>`,
    );
    // An object with a `markup` field that comes from JSON is not accepted as markup and adds
    // nothing.
    expect(markupText(html`${JSON.parse('{"markup":"<img>"}')}`)).toBe('');
  });

  test('keeps the tags of a template and escapes its slots', () => {
    expect(markupText(msgHtml('fleet.tooFarPick', { где: name }))).toContain(`<b>${escapedName}</b>`);
    // Only the bare bold tags survive; a `b` with an attribute is escaped like any other tag.
    expect(markupText(storedHtml('<b>ВЕГА</b> <img src=x><b onclick=x>'))).toBe(
      '<b>ВЕГА</b> &lt;img src=x&gt;&lt;b onclick=x&gt;',
    );
  });
});
