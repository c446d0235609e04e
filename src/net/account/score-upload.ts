/** What became of the last final score that was sent: the player asks for it the next day, long after any toast. */

import { keepText, keptText } from '../../client/device-texts';
import type { UploadStage } from '../../client/rooms/account-room';
import { msg, t } from '../../lang';
import { загрузитьДостижения } from '../../rules/threats';

const КАБИНЕТ_ОТПРАВКА = 'kab_last_score';
/** Longer than all tries take together: after that the page that was sending is gone. */
const GOING_FOR = 60_000;

export interface ScoreUploadRecord {
  readonly состояние: UploadStage;
  readonly счёт: number;
  readonly когда: number;
  readonly год?: number | null;
  readonly место?: number | string;
  /** Whose it is, as his achievements tell. Earlier versions of the game named nobody. */
  readonly account?: string;
}

const WORDS: Readonly<Record<UploadStage, string>> = {
  идёт: 'upload.going',
  засчитано: 'upload.counted',
  безПодписи: 'upload.unsigned',
  неУшло: 'upload.failed',
  вЗале: 'upload.inHall',
};

/** Keeps of the record before it what is not replaced. */
export function кабинетЗаписатьОтправку(
  stage: UploadStage,
  score: number | null = null,
  more: Readonly<Record<string, unknown>> | null = null,
): ScoreUploadRecord | null {
  const before = кабинетПоследняяОтправка();
  const record = {
    ...before,
    ...more,
    состояние: stage,
    счёт: Number(score ?? before?.счёт ?? 0),
    account: загрузитьДостижения().owner,
    когда: Date.now(),
  };
  return keepText(КАБИНЕТ_ОТПРАВКА, JSON.stringify(record)) ? record : null;
}

/** Like the achievements it stays when its owner signs out, until somebody else signs in. */
export function кабинетПоследняяОтправка(): ScoreUploadRecord | null {
  try {
    const record: ScoreUploadRecord | null = JSON.parse(keptText(КАБИНЕТ_ОТПРАВКА));
    if (record?.account && record.account !== загрузитьДостижения().owner) return null;
    const isBrokenOff = record?.состояние === 'идёт' && Date.now() - record.когда > GOING_FOR;
    return isBrokenOff ? { ...record, состояние: 'неУшло' } : record;
  } catch {
    return null;
  }
}

export function кабинетОтправкаСловами(record: ScoreUploadRecord | null): string | null {
  if (!record || !Object.hasOwn(WORDS, record.состояние)) return null;
  const { состояние, место } = record;
  return состояние === 'вЗале' && место ? msg('upload.place', { место }) : t(WORDS[состояние]);
}
