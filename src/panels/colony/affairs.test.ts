/*
 * Checks that the development block shows each artefact in English, with no Cyrillic letter left
 * over from the names and descriptions in the data.
 */
import { expect, test } from 'vitest';
import { applyDataLanguage, markupText, setLang } from '../../lang';
import { ARTEFACTS } from '../../rules/content';
import { openSmallParty } from '../../rules/economy/small-party.fixture';
import { developmentBlock } from './affairs';
import { colonyView, ownColonyAt } from './own-colony';

test('every artefact is named in the language of the screen', () => {
  setLang('en');
  applyDataLanguage();
  const { stars } = openSmallParty([{}]);
  for (const { id } of ARTEFACTS) {
    // The claim must match the colony owner's id, or developmentBlock leaves the artefact line
    // out.
    Object.assign(stars[0], { artefact: id, artefactClaimedBy: 0 });
    const text = markupText(developmentBlock(colonyView(ownColonyAt(stars[0].id)!)));
    expect(text).toContain('Artefact');
    expect(text).not.toMatch(/[а-яё]/i);
  }
});
