/** A request for peace to a computer power, and its answer. */
import { t } from '../../lang';
import { setDiploState, переговорыЗасечь } from '../fleet';
import { random } from '../state';
import type { Seat } from '../state/party-records';
import { peaceChance } from './strength';

export interface PeaceAnswer {
  readonly agreed: boolean;
  /** Before the pair may talk again, whatever the answer was. */
  readonly pause: number;
}

export function askForPeace(asking: Seat, asked: Seat): PeaceAnswer {
  const agreed = random() < peaceChance(asking, asked);
  const pause = переговорыЗасечь(asking, asked);
  if (agreed) setDiploState(asking, asked, 'peace', t('diplo.talksOk'));
  return { agreed, pause };
}
