/*
 * Joins the English phrase tables into the single dictionary that phraseDictionary returns while
 * the language is English.
 */
import type { Dictionary } from '../dictionary';
import { EN_PHRASES_DOCTRINES } from './phrases-doctrines';
import { EN_PHRASES_LOG } from './phrases-log';
import { EN_PHRASES_NAMES } from './phrases-names';
import { EN_PHRASES_PANELS } from './phrases-panels';
import { EN_PHRASES_SETUP } from './phrases-setup';

/**
 * A phrase found in two parts gets the translation of the part spread later.
 */
export const LANG_EN_PHRASES: Dictionary = {
  ...EN_PHRASES_SETUP,
  ...EN_PHRASES_NAMES,
  ...EN_PHRASES_DOCTRINES,
  ...EN_PHRASES_LOG,
  ...EN_PHRASES_PANELS,
};
