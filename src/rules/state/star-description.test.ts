/*
 * Checks that changing a star's richness also swaps the matching sentence in its description,
 * whether that was written in a language or as markers. The stars come from a generated small
 * galaxy with a fixed seed.
 */
import { afterEach, expect, test } from 'vitest';
import { interfaceText, type LangCode, markerTexts, setLang, setTextPort } from '../../lang';
import { genGalaxy } from './galaxy';
import { mulberry32 } from './numbers';
import { withRandom } from './random';
import { setRichness } from './star-description';

afterEach(() => {
  setLang('ru');
  setTextPort();
});

/**
 * Call it after setting the language or text port, since the description is composed during
 * generation.
 */
const richStar = () =>
  withRandom(mulberry32(3), () => genGalaxy('small')).stars.find(({ resource }) => resource === 'БОГАТ')!;

test.each<LangCode>(['ru', 'en', 'uk'])(
  'what a star written in %s has in store changes in its words',
  (language) => {
    setLang(language);
    const star = richStar();
    const { description } = star.lore;
    // A shallow copy shares `lore` with the star, so the last check fails if `setRichness` writes
    // into it.
    const forecast = { ...star };
    setLang(language === 'en' ? 'uk' : 'en');
    setRichness(forecast, 'БЕДНАЯ');
    // Either of the two lines may have been drawn.
    const sentences = [0, 1].map((line) => interfaceText(language, `lore.res.poor.${line}`)!);
    expect(sentences.some((sentence) => forecast.lore.description.includes(sentence))).toBe(true);
    expect(star.lore.description).toBe(description);
  },
);

test('so do the markers of a room', () => {
  setTextPort(markerTexts);
  const star = richStar();
  setRichness(star, 'БЕДНАЯ');
  expect(star.lore.description).toMatch(/§lore\.res\.poor\.\d§/);
});
