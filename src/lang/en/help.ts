/*
 * Merges the eight English manual groups into one dictionary with a group, a title and a body text
 * for each page number.
 */
import { manualTexts } from '../manual-pages';
import { EN_HELP_BASICS } from './help-basics';
import { EN_HELP_COLONIES } from './help-colonies';
import { EN_HELP_FLEET } from './help-fleet';
import { EN_HELP_GALAXY, EN_HELP_WAR } from './help-galaxy';
import { EN_HELP_ECONOMY, EN_HELP_OTHER } from './help-other';
import { EN_HELP_SCIENCE } from './help-science';

/**
 * The order of this list does not order the pages, since manualTexts sorts them by number. A
 * number used in two groups would keep the later group's texts alone.
 */
export const LANG_EN_HELP = manualTexts([
  EN_HELP_BASICS,
  EN_HELP_COLONIES,
  EN_HELP_FLEET,
  EN_HELP_ECONOMY,
  EN_HELP_SCIENCE,
  EN_HELP_GALAXY,
  EN_HELP_OTHER,
  EN_HELP_WAR,
]);
