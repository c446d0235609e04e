/*
 * Builds the Ukrainian interface dictionary from ten sections, spread in the same order as the
 * Russian ones, so that a repeated key resolves to the same section in both.
 */
import type { Dictionary } from '../dictionary';
import { UK_COLONIES } from './ui-colonies';
import { UK_FLEET } from './ui-fleet';
import { UK_GALAXY } from './ui-galaxy';
import { UK_LOG } from './ui-log';
import { UK_LORE } from './ui-lore';
import { UK_MENUS } from './ui-menus';
import { UK_NETWORK } from './ui-network';
import { UK_POWERS } from './ui-powers';
import { UK_SCIENCE } from './ui-science';
import { UK_SETUP } from './ui-setup';

export const LANG_UK: Dictionary = {
  ...UK_MENUS,
  ...UK_COLONIES,
  ...UK_FLEET,
  ...UK_SCIENCE,
  ...UK_GALAXY,
  ...UK_POWERS,
  ...UK_SETUP,
  ...UK_LOG,
  ...UK_NETWORK,
  ...UK_LORE,
};
