/** In a network party a pause stops the years for all. The client only shows it: the server keeps the time. */
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { holdFlights } from '../../map/flown-share';
import { G } from '../../rules/state';
import { сетьОтправить } from '../link';
import type { SharedPause } from '../messages';
import { сетьСообщение } from '../notices';
import { СЕТЬ } from '../session-record';
import { сетьНарисоватьПолосу } from './party-chip';
import { pauseYears, resumeYears } from './server-years';

const SECOND = 1000;

let countdown: ReturnType<typeof setInterval> | undefined;

/** From a player who doesn't hold the pause, `false` asks to go on. */
export function сетьПоставитьПаузу(надо: boolean): void {
  сетьОтправить({ вид: 'пауза', надо: Boolean(надо) });
}

/** The local year clock never runs in a network party. */
export function сетьПрименитьПаузу(): void {
  if (G?.сетеваяИгра) neighbours.stopAutoPlay?.();
}

export function takePause(pause: SharedPause | null): void {
  const flyOn = holdFlights();
  if (pause) {
    stopResumeCountdown();
    pauseYears();
  } else if (СЕТЬ.отсчёт === null) resumeYears();
  СЕТЬ.пауза = pause;
  flyOn();
}

export function pauseTicks({ осталось, просьбаОсталось }: Omit<SharedPause, 'кто' | 'имя'>): void {
  if (СЕТЬ.пауза) СЕТЬ.пауза = { ...СЕТЬ.пауза, осталось, просьбаОсталось };
  сетьНарисоватьПолосу();
}

/** Counts down to the moment at which the server lets the years go on. Until then everything stands still. */
export function сетьОтсчётПоехали(мс: number, причина?: string): void {
  stopResumeCountdown();
  let seconds = Math.round(мс / SECOND);
  СЕТЬ.отсчёт = seconds;
  СЕТЬ.пауза = null;
  сетьНарисоватьПолосу();
  if (причина === 'времяВышло') сетьСообщение(t('net.pauseOver'));
  countdown = setInterval(() => {
    if (--seconds > 0) СЕТЬ.отсчёт = seconds;
    else letYearsGoOn();
    сетьНарисоватьПолосу();
  }, SECOND);
}

function letYearsGoOn(): void {
  const flyOn = holdFlights();
  stopResumeCountdown();
  resumeYears();
  flyOn();
  сетьПрименитьПаузу();
}

/** The room is left. */
export function forgetPause(): void {
  stopResumeCountdown();
  СЕТЬ.пауза = null;
  resumeYears();
}

function stopResumeCountdown(): void {
  clearInterval(countdown);
  СЕТЬ.отсчёт = null;
}
