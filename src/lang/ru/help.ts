/** The manual in Russian. The other languages find each section by its place in this list. */
import { manualPages } from '../manual-pages';
import { RU_HELP_BASICS } from './help-basics';
import { RU_HELP_COLONIES } from './help-colonies';
import { RU_HELP_FLEET } from './help-fleet';
import { RU_HELP_GALAXY, RU_HELP_WAR } from './help-galaxy';
import { RU_HELP_ECONOMY, RU_HELP_OTHER } from './help-other';
import { RU_HELP_SCIENCE } from './help-science';

export interface HelpSection {
  /** The group under which the section stands, in capitals. */
  readonly g: string;
  readonly t: string;
  /** Markup of bold, underline and line breaks. */
  readonly b: string;
}

export const HELP_TEXT: readonly HelpSection[] = manualPages([
  RU_HELP_BASICS,
  RU_HELP_COLONIES,
  RU_HELP_FLEET,
  RU_HELP_ECONOMY,
  RU_HELP_SCIENCE,
  RU_HELP_GALAXY,
  RU_HELP_OTHER,
  RU_HELP_WAR,
]).map(({ group, title, body }) => ({ g: group, t: title, b: body }));
