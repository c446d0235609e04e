/** A request for peace to a computer power, and its answer. */
import { t } from '../../lang';
import { setDiploState, переговорыЗасечь } from '../fleet';
import { random } from '../state';
import type { Seat } from '../state/party-records';
import { peaceChance } from './strength';

/** Whatever the answer, the pair has talked now. */
export function askForPeace(asking: Seat, asked: Seat): boolean {
  const agrees = random() < peaceChance(asking, asked);
  переговорыЗасечь(asking, asked);
  if (agrees) setDiploState(asking, asked, 'peace', t('diplo.talksOk'));
  return agrees;
}
