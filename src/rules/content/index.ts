/** The door to the tuning numbers and the content tables. */
export * from './artefacts';
export * from './balance';
export * from './buildings';
export * from './rows';
export * from './ship-parts';
export * from './weapons';
