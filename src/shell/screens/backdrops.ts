/** The moving backgrounds of menu and stage. */
import { watchShellMetrics } from '../../client/shell-metrics';
import { stageDustBg } from './stage-dust';
import { starfieldBg } from './starfield';

/** Setting the picture in motion needs one costly preparation, which must not fall into the menu's entry. */
const DRIFT_AFTER = 2200;

export function startBackdrops(): void {
  starfieldBg();
  stageDustBg();
  setTimeout(() => document.querySelector('.menu-bg')?.classList.add('дрейфует'), DRIFT_AFTER);
  watchShellMetrics();
}
