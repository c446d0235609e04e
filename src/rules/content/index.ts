/** The door to the tuning numbers and the content tables. */
export * from './achievements';
export * from './admirals';
export * from './anomalies';
export * from './artefacts';
export * from './balance';
export * from './buildings';
export * from './colony-events';
export * from './colony-specs';
export * from './directions';
export * from './doctrines';
export * from './galactic-kinds';
export * from './galaxy-intro';
export * from './planets';
export * from './practical-pool';
export * from './race-stories';
export * from './races';
export * from './rows';
export * from './ship-parts';
export * from './star-names';
export * from './stock-designs';
export * from './theory';
export * from './victory-modes';
export * from './weapons';

import './translated-tables';
