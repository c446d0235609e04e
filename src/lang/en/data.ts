/*
 * Joins the English data texts, split by subject, into one flat dictionary, so that a reader needs
 * only the key and not the table it came from.
 */
import type { Dictionary } from '../dictionary';
import { EN_DATA_ACHIEVEMENTS } from './data-achievements';
import { EN_DATA_EQUIPMENT } from './data-equipment';
import { EN_DATA_GALAXY } from './data-galaxy';
import { EN_DATA_RACES } from './data-races';
import { EN_DATA_WORLDS } from './data-worlds';

/**
 * On a duplicate key the later spread wins without any error, so each key must belong to one table
 * only.
 */
export const LANG_EN_DATA: Dictionary = {
  ...EN_DATA_EQUIPMENT,
  ...EN_DATA_RACES,
  ...EN_DATA_WORLDS,
  ...EN_DATA_GALAXY,
  ...EN_DATA_ACHIEVEMENTS,
};
