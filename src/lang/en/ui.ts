/*
 * Joins the English interface texts into LANG_EN, the first place where interfaceText looks for an
 * English key, before the manual and the own texts.
 */
import type { Dictionary } from '../dictionary';
import { EN_COLONIES } from './ui-colonies';
import { EN_FLEET } from './ui-fleet';
import { EN_GALAXY } from './ui-galaxy';
import { EN_LOG } from './ui-log';
import { EN_LORE } from './ui-lore';
import { EN_MENUS } from './ui-menus';
import { EN_NETWORK } from './ui-network';
import { EN_POWERS } from './ui-powers';
import { EN_SCIENCE } from './ui-science';
import { EN_SETUP } from './ui-setup';

/**
 * With a key in two parts, the later spread wins without any error, so keys have to be unique
 * across the parts.
 */
export const LANG_EN: Dictionary = {
  ...EN_MENUS,
  ...EN_COLONIES,
  ...EN_FLEET,
  ...EN_SCIENCE,
  ...EN_GALAXY,
  ...EN_POWERS,
  ...EN_SETUP,
  ...EN_LOG,
  ...EN_NETWORK,
  ...EN_LORE,
};
