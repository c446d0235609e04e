/*
 * Merges five groups of Ukrainian phrases into one dictionary; a phrase found in two groups takes
 * its translation from the later one.
 */
import type { Dictionary } from '../dictionary';
import { UK_PHRASES_DOCTRINES } from './phrases-doctrines';
import { UK_PHRASES_LOG } from './phrases-log';
import { UK_PHRASES_NAMES } from './phrases-names';
import { UK_PHRASES_PANELS } from './phrases-panels';
import { UK_PHRASES_SETUP } from './phrases-setup';

export const LANG_UK_PHRASES: Dictionary = {
  ...UK_PHRASES_SETUP,
  ...UK_PHRASES_NAMES,
  ...UK_PHRASES_DOCTRINES,
  ...UK_PHRASES_LOG,
  ...UK_PHRASES_PANELS,
};
