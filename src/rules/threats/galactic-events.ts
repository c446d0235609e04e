/** Events that last for years and show on the map: at most two at once, each of its own kind. */
import { msg, small } from '../../lang';
import { GALACTIC_CHANCE, GALACTIC_EVENTS, GALACTIC_MAX, GALACTIC_START_YEAR } from '../content';
import { addMessage, G, pick, random, rndInt } from '../state';
import { blowStorm, placeStorm } from './ion-storm';
import { endRefugees, flowRefugees, placeRefugees } from './refugees';
import { countDownSupernova, endSupernova, placeSupernova } from './supernova';
import type { GalacticEvent, GalacticEventKind } from './threat-records';

/** What every event is born with. */
export interface EventBirth {
  readonly yearsLeft: number;
  readonly total: number;
  readonly started: number;
}

const KINDS = ['supernova', 'ionstorm', 'refugees'] as const satisfies readonly GalacticEventKind[];

/** May begin one event. A kind that finds no place costs the year its event. */
export function spawnGalacticEvent(): void {
  G.galacticEvents ??= [];
  const running = G.galacticEvents;
  if (G.turn < GALACTIC_START_YEAR || running.length >= GALACTIC_MAX || random() > GALACTIC_CHANCE) return;
  const kind = pick(KINDS.filter((candidate) => running.every((event) => event.kind !== candidate)));
  const years = rndInt(...GALACTIC_EVENTS[kind].years);
  const event = placeEvent(kind, { yearsLeft: years, total: years, started: G.turn });
  if (event) running.push(event);
}

/** A year of every running event; those that reach their end are gone afterwards. */
export function processGalacticEvents(): void {
  const running = G.galacticEvents ?? [];
  for (const event of running) {
    event.yearsLeft--;
    if (event.kind === 'supernova') countDownSupernova(event);
    else if (event.kind === 'ionstorm') blowStorm(event, running);
    else flowRefugees(event);
    if (event.yearsLeft <= 0) endEvent(event);
  }
  G.galacticEvents = running.filter(({ yearsLeft }) => yearsLeft > 0);
}

function placeEvent(kind: GalacticEventKind, birth: EventBirth): GalacticEvent | null {
  if (kind === 'supernova') return placeSupernova(birth);
  return kind === 'ionstorm' ? placeStorm(birth) : placeRefugees(birth);
}

function endEvent(event: GalacticEvent): void {
  if (event.kind === 'supernova') endSupernova(event);
  else if (event.kind === 'refugees') endRefugees(event);
  else endStorm();
}

function endStorm(): void {
  const { icon, name } = GALACTIC_EVENTS.ionstorm;
  addMessage(msg('log.eventEnded', { значок: icon, что: small(name) }));
}
