/** Gives the other rooms what the studio account offers them. */
import { neighbours } from '../../client/rooms';
import type { AccountRoom } from '../../client/rooms/account-room';
import { кабинетВершина, кабинетОтправитьИтог } from './account';
import { kabinet, resumeSignIn, showWhoIAm, завестиКабинет, кабинетЭкранЗакрыть } from './account-section';
import { кабинетСвестиДостижения } from './achievement-copy';
import { readDeviceKey, кабинетКлюч } from './device-key';
import { кабинетЗаписатьОтправку } from './score-upload';
import { наполнитьОбщийЗал } from './shared-hall';
import { КАБИНЕТ } from './site-requests';

/**
 * Copies the account's functions into the shared `neighbours` object, through which other rooms
 * reach them without importing the account. The copying happens once per call: `readDeviceKey()`
 * runs right here and its result is what they get, while the rest are handed over uncalled.
 * `satisfies` makes the compiler check the set against `AccountRoom`.
 */
export function wireAccount(): void {
  Object.assign(neighbours, {
    deviceKeyRead: readDeviceKey(),
    kabinet,
    resumeSignIn,
    КАБИНЕТ,
    завестиКабинет,
    кабинетВершина,
    кабинетЗаписатьОтправку,
    кабинетКлюч,
    кабинетКтоЯ: showWhoIAm,
    кабинетОтправитьИтог,
    кабинетСвестиДостижения,
    кабинетЭкранЗакрыть,
    наполнитьОбщийЗал,
  } satisfies AccountRoom);
}
