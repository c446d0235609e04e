/*
 * Merges ten sections of Russian interface texts into one dictionary by spreading them in order,
 * so a key that stands in two sections keeps the text of the later one.
 */
import type { Dictionary } from '../dictionary';
import { RU_COLONIES } from './ui-colonies';
import { RU_FLEET } from './ui-fleet';
import { RU_GALAXY } from './ui-galaxy';
import { RU_LOG } from './ui-log';
import { RU_LORE } from './ui-lore';
import { RU_MENUS } from './ui-menus';
import { RU_NETWORK } from './ui-network';
import { RU_POWERS } from './ui-powers';
import { RU_SCIENCE } from './ui-science';
import { RU_SETUP } from './ui-setup';

export const LANG_RU: Dictionary = {
  ...RU_MENUS,
  ...RU_COLONIES,
  ...RU_FLEET,
  ...RU_SCIENCE,
  ...RU_GALAXY,
  ...RU_POWERS,
  ...RU_SETUP,
  ...RU_LOG,
  ...RU_NETWORK,
  ...RU_LORE,
};
