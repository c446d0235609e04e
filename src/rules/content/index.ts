/** The door to the tuning numbers and the content tables. */
export * from './achievement-list';
export * from './admiral-traits';
export * from './anomaly-kinds';
export * from './artefacts';
export * from './balance';
export * from './buildings';
export * from './colony-event-kinds';
export * from './colony-specs';
export * from './directions';
export * from './doctrine-tiers';
export * from './galactic-kinds';
export * from './galaxy-intro';
export * from './planets';
export * from './practical-pool';
export * from './race-stories';
export * from './races';
export * from './rows';
export * from './science-fields';
export * from './ship-parts';
export * from './star-names';
export * from './stock-designs';
export * from './victory-modes';
export * from './weapons';

import './translated-tables';
