/**
 * Lists move: an entry leaves and the next ones go up, a year brings a fleet, a friend joins. To see that, to aim and to
 * press takes a player about a third of a second. What he presses before is what stood there until then.
 */

const AIMED_WITHIN = 320;
/** On a busy device a press is heard long after it began. */
const HEARD_WITHIN = 2000;
const CONTROLS = 'button, a, input, select';
/** Whoever turns a page knows what comes. */
const TURNS_PAGE = '[data-tab], [data-page], .build-tabs *';

/** One that a player can press, as it was before a drawing. */
interface Place {
  readonly control: Element;
  readonly subject: string;
  readonly area: DOMRect;
  /** Beyond its edges nothing of the list can be pressed. */
  readonly list: DOMRect;
}

interface Note {
  /** What moves as one. */
  readonly root: Element;
  readonly places: readonly Place[];
  /** When the player could see the drawing. */
  shownAt: number;
  /** What the player scrolls after it lies where he has put it. */
  scrollTop: number;
}

export interface Press {
  readonly x: number;
  readonly y: number;
  /** When it began. */
  readonly time: number;
}

/** The oldest first. */
let notes: readonly Note[] = [];

/** Called just before what is inside an element changes. */
export function notePlaces(changing: Element): void {
  const { event } = window;
  if (event?.type === 'click' && (event.target as Element).closest(TURNS_PAGE)) {
    forgetPlaces();
    return;
  }
  const root = changing.closest('.panel-wrap') ?? changing.closest('.scrolls') ?? changing;
  notes = notes.filter((note) => isFresh(note, performance.now() - HEARD_WITHIN));
  const unseen = notes.find((note) => note.root === root && note.shownAt === Infinity);
  const drawn = unseen ?? { root, places: placesIn(root), shownAt: Infinity, scrollTop: scrollTopIn(root) };
  if (!unseen) notes = [...notes, drawn];
  // The drawing itself may scroll, to keep what is read in its place.
  queueMicrotask(() => {
    for (const note of notes) if (note.root === root) note.scrollTop = scrollTopIn(root);
  });
  // The next frame draws it, and the one after that begins when it is on the screen.
  requestAnimationFrame(() => requestAnimationFrame(() => (drawn.shownAt = performance.now())));
}

/** For another page, of which nothing was there before. */
export function forgetPlaces(): void {
  notes = [];
}

/** The control that a press is meant for, of which `under` is there now; null when it has gone. */
export function meantControl(press: Press, under: Element): Element | null {
  const recent = notes.filter(
    (note) => isFresh(note, press.time) && note.root.contains(under) && !isStuck(under, note.root),
  );
  if (!recent.length) return under;
  const [{ root, places }] = recent;
  // Where nothing stood at first, something may have come and moved on since.
  const [before] = recent.flatMap((note) => placeAt(note.places, press) ?? []);
  const meant = before && controlNow(root, before);
  if (meant) return meant;
  const isNew = places.every(({ subject }) => subject !== subjectOf(under));
  return isNew && !before ? under : null;
}

/** Told by its marks, never by its text or price. One that goes on with one deed under changing marks has an id. */
export function subjectOf(control: Element): string {
  return control.id || JSON.stringify((control as HTMLElement).dataset);
}

function placesIn(root: Element): Place[] {
  return [...root.querySelectorAll(CONTROLS)].map((control) => {
    const pressed = control.matches('.card-press') ? control.closest('.item-card')! : control;
    return {
      control,
      subject: subjectOf(control),
      area: pressed.getBoundingClientRect(),
      list: (control.closest('.scrolls') ?? pressed).getBoundingClientRect(),
    };
  });
}

function isFresh({ root, shownAt, scrollTop }: Note, time: number): boolean {
  return time < shownAt + AIMED_WITHIN && scrollTop === scrollTopIn(root);
}

function scrollTopIn(root: Element): number {
  return (root.matches('.scrolls') ? root : root.querySelector('.scrolls'))?.scrollTop ?? 0;
}

/** What sticks to an edge does not move with the rest, which may lie behind it. */
function isStuck(control: Element, root: Element): boolean {
  for (let part = control; part !== root; part = part.parentElement!)
    if (getComputedStyle(part).position === 'sticky') return true;
  return false;
}

/** Of controls that lie on one another, the smallest lies on top. */
function placeAt(places: readonly Place[], { x, y }: Press): Place | undefined {
  const size = ({ area }: Place) => area.width * area.height;
  const isIn = ({ left, right, top, bottom }: DOMRect) => x >= left && x < right && y >= top && y < bottom;
  return places.filter(({ area, list }) => isIn(area) && isIn(list)).sort((a, b) => size(a) - size(b))[0];
}

function controlNow(root: Element, { control, subject }: Place): Element | undefined {
  if (control.isConnected && subjectOf(control) === subject) return control;
  return [...root.querySelectorAll(CONTROLS)].find((each) => subjectOf(each) === subject);
}
