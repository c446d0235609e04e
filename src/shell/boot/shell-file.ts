/** The shell file `obolochka`: it defines the two records that the loader reads, and does nothing else. */
import { РАЗМЕТКА_ИГРЫ, СКРИПТЫ_ИГРЫ } from './game-markup';

Object.assign(globalThis, { РАЗМЕТКА_ИГРЫ, СКРИПТЫ_ИГРЫ });
