/** Hands the tables with texts to the translation. */
import { giveContentTables } from '../../lang';
import { ADMIRAL_TRAITS } from './admiral-traits';
import { ANOMALIES } from './anomaly-kinds';
import { BUILDINGS } from './buildings';
import { COLONY_EVENTS } from './colony-event-kinds';
import { COLONY_SPECS } from './colony-specs';
import { SPECS } from './directions';
import { DIPLO_STATES, GALACTIC_EVENTS } from './galactic-kinds';
import { PLANET_TRAITS, RESOURCES } from './planets';
import { rebuildPracticalPool } from './practical-pool';
import { RACES } from './races';
import { TECH_CAT_EFFECT, TECH_CATS } from './science-fields';
import { ARMORS, ENGINES, HULLS } from './ship-parts';
import { VICTORY_MODES } from './victory-modes';
import { WEAPONS } from './weapons';

// Passes a function, so the tables are read when the translation calls it and not at this point.
// The shorthand makes each constant's name its key, so renaming a constant changes what the
// receiver sees. `rebuildPracticalPool` is handed over uncalled. The module exports nothing:
// importing it is what makes this call happen.
giveContentTables(() => ({
  ENGINES,
  ARMORS,
  WEAPONS,
  HULLS,
  BUILDINGS,
  RACES,
  PLANET_TRAITS,
  ADMIRAL_TRAITS,
  GALACTIC_EVENTS,
  ANOMALIES,
  RESOURCES,
  VICTORY_MODES,
  COLONY_EVENTS,
  COLONY_SPECS,
  DIPLO_STATES,
  SPECS,
  TECH_CATS,
  TECH_CAT_EFFECT,
  rebuildPracticalPool,
}));
