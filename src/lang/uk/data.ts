/*
 * Spreads five Ukrainian data tables into one dictionary; where two of them share a key, the one
 * spread later wins.
 */
import type { Dictionary } from '../dictionary';
import { UK_DATA_ACHIEVEMENTS } from './data-achievements';
import { UK_DATA_EQUIPMENT } from './data-equipment';
import { UK_DATA_GALAXY } from './data-galaxy';
import { UK_DATA_RACES } from './data-races';
import { UK_DATA_WORLDS } from './data-worlds';

export const LANG_UK_DATA: Dictionary = {
  ...UK_DATA_EQUIPMENT,
  ...UK_DATA_RACES,
  ...UK_DATA_WORLDS,
  ...UK_DATA_GALAXY,
  ...UK_DATA_ACHIEVEMENTS,
};
