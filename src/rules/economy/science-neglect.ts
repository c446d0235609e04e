/** A power that starves theory or practice for long forgets what it knew. */
import { caps, msg, t, имяОбласти } from '../../lang';
import { SCI_NEGLECT_GRACE, SCI_NEGLECT_SHARE, TECH_CATS } from '../content';
import type { Player, SciNeglect } from '../state';
import { addMessage, catLevelFromPoints, noNeglect, sciNeglect, вестьИгроку } from '../state';
import type { ScienceWarning } from './colony-records';
import { hasResearchWork } from './research-queue';

/** A year with less science than this neglects nothing. */
const NO_SCIENCE = 0.01;

/** Counts the years of neglect and lets knowledge decay, before the year's points are spent. */
export function updateScienceNeglect(player: Player, science: number): void {
  player.sciNeglect = neglectAfterYear(player, science);
  if (!(science > NO_SCIENCE)) return;
  const neglect = player.sciNeglect;
  if (neglect.theory > SCI_NEGLECT_GRACE) forgetTheory(player, neglect.theory - SCI_NEGLECT_GRACE);
  if (neglect.practice > SCI_NEGLECT_GRACE) forgetPractice(player, neglect.practice - SCI_NEGLECT_GRACE);
}

/** How long each half of science will have been neglected after a year that brings so much. */
export function neglectAfterYear(player: Player, science: number): SciNeglect {
  const neglect = player.sciNeglect ?? noNeglect();
  if (!(science > NO_SCIENCE)) return neglect;
  const theoryShare = player.theorySplit / 100;
  const starvesTheory = theoryShare < SCI_NEGLECT_SHARE;
  const starvesPractice = 1 - theoryShare < SCI_NEGLECT_SHARE && hasResearchWork(player);
  return {
    theory: starvesTheory ? neglect.theory + 1 : 0,
    practice: starvesPractice ? neglect.practice + 1 : 0,
    warnedT: starvesTheory && neglect.warnedT,
    warnedP: starvesPractice && neglect.warnedP,
  };
}

/** What the science panel warns of; null while both halves are tended. */
export function sciNeglectWarning(player: Player): ScienceWarning | null {
  const { theory, practice } = player.sciNeglect ?? { theory: 0, practice: 0 };
  const years = Math.max(theory, practice);
  if (years <= 0) return null;
  return {
    kind: theory >= practice ? 'theory' : 'practice',
    years,
    left: Math.max(0, SCI_NEGLECT_GRACE - years + 1),
    active: years > SCI_NEGLECT_GRACE,
  };
}

/** Field points fade, and with them field levels; the theory level itself stays. */
function forgetTheory(player: Player, years: number): void {
  const kept = 1 - Math.min(0.06, 0.012 * years);
  const neglect = sciNeglect(player);
  if (!neglect.warnedT) {
    neglect.warnedT = true;
    addMessage(t('log.fundamentalAbandoned'), { pid: player.id });
    вестьИгроку(player.id, t('log.sciAbandoned'), 'mutiny', { sign: 'science' });
  }
  player.theoryProgress = Math.max(0, player.theoryProgress * kept);
  player.catPoints = player.catPoints.map((points, field) => {
    const left = Math.max(0, points * kept);
    const level = catLevelFromPoints(left);
    if (level < catLevelFromPoints(points)) reportLostLevel(player, TECH_CATS[field], level);
    return left;
  });
}

function reportLostLevel(player: Player, field: string, level: number): void {
  addMessage(msg('log.theoryLost', { что: имяОбласти(field), ур: level }), { pid: player.id });
  вестьИгроку(player.id, msg('log.techLost', { что: caps(имяОбласти(field)), ур: level }), 'mutiny', {
    sign: 'science',
  });
}

function forgetPractice(player: Player, years: number): void {
  player.sciProgress *= 1 - Math.min(0.08, 0.015 * years);
  const neglect = sciNeglect(player);
  if (neglect.warnedP) return;
  neglect.warnedP = true;
  addMessage(t('log.appliedIdle'), { pid: player.id });
  вестьИгроку(player.id, t('log.appliedIdle'), 'mutiny', { sign: 'science' });
}
