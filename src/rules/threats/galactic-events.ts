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

/** How the events of a kind begin, spend a year and end. */
interface EventCourse<Event extends GalacticEvent = GalacticEvent> {
  begin(birth: EventBirth): Event | null;
  spendYear(event: Event, running: readonly GalacticEvent[]): void;
  end(event: Event): void;
}

/** Chance takes the kinds in this order. */
const COURSES = {
  supernova: { begin: placeSupernova, spendYear: countDownSupernova, end: endSupernova },
  ionstorm: { begin: placeStorm, spendYear: blowStorm, end: endStorm },
  refugees: { begin: placeRefugees, spendYear: flowRefugees, end: endRefugees },
} satisfies { [Kind in GalacticEventKind]: EventCourse<Extract<GalacticEvent, { kind: Kind }>> };

const KINDS = Object.keys(COURSES) as GalacticEventKind[];

/** May begin one event. A kind that finds no place costs the year its event. */
export function spawnGalacticEvent(): void {
  G.galacticEvents ??= [];
  const running = G.galacticEvents;
  if (G.turn < GALACTIC_START_YEAR || running.length >= GALACTIC_MAX || random() > GALACTIC_CHANCE) return;
  const kind = pick(KINDS.filter((candidate) => running.every((event) => event.kind !== candidate)));
  const years = rndInt(...GALACTIC_EVENTS[kind].years);
  const event = COURSES[kind].begin({ yearsLeft: years, total: years, started: G.turn });
  if (event) running.push(event);
}

/** A year of every running event; those that reach their end are gone afterwards. */
export function processGalacticEvents(): void {
  const running = G.galacticEvents ?? [];
  for (const event of running) {
    const course: EventCourse = COURSES[event.kind];
    event.yearsLeft--;
    course.spendYear(event, running);
    if (event.yearsLeft <= 0) course.end(event);
  }
  G.galacticEvents = running.filter(({ yearsLeft }) => yearsLeft > 0);
}

function endStorm(): void {
  const { icon, name } = GALACTIC_EVENTS.ionstorm;
  addMessage(msg('log.eventEnded', { значок: icon, что: small(name) }));
}
