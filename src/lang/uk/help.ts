/*
 * Hands the eight Ukrainian manual parts to `manualTexts` in the same order as the Russian list,
 * because sections are matched between languages by their place.
 */
import { manualTexts } from '../manual-pages';
import { UK_HELP_BASICS } from './help-basics';
import { UK_HELP_COLONIES } from './help-colonies';
import { UK_HELP_FLEET } from './help-fleet';
import { UK_HELP_GALAXY, UK_HELP_WAR } from './help-galaxy';
import { UK_HELP_ECONOMY, UK_HELP_OTHER } from './help-other';
import { UK_HELP_SCIENCE } from './help-science';

export const LANG_UK_HELP = manualTexts([
  UK_HELP_BASICS,
  UK_HELP_COLONIES,
  UK_HELP_FLEET,
  UK_HELP_ECONOMY,
  UK_HELP_SCIENCE,
  UK_HELP_GALAXY,
  UK_HELP_OTHER,
  UK_HELP_WAR,
]);
