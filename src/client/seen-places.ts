/**
 * Lists move: an entry leaves and the next ones go up, a year brings a fleet, a friend joins. To see that, to aim and to
 * press takes a player about a quarter of a second. What he presses before is what stood there until then.
 */

const AIMED_WITHIN = 250;
/** On a busy device a press is heard long after it began. */
const HEARD_WITHIN = 2000;
const CONTROLS = 'button, a, input, select';
const UNMARKED = '{}';

/** One that a player can press, as it was before a drawing. */
interface Place {
  readonly control: Element;
  readonly subject: string;
  readonly area: DOMRect;
}

interface Note {
  readonly root: Element;
  readonly places: readonly Place[];
  /** The deed of the player's own that the drawing answers. */
  answers: string | null;
  /** Drawings that he has not seen yet, and when he could see the last one. */
  unseen: number;
  shownAt: number;
  /** How far the root was scrolled then; null while another drawing may scroll it, to keep what is read in its place. */
  scrollTop: number | null;
}

export interface Press {
  readonly x: number;
  readonly y: number;
  /** When it began. */
  readonly time: number;
}

let notes: readonly Note[] = [];

/** Called just before what is inside an element changes: whatever scrolls with it may move too. */
export function notePlaces(changing: Element): void {
  const root = changing.closest('.scrolls') ?? changing;
  const { event } = window;
  const pressed = event?.type === 'click' ? (event.target as Element).closest(CONTROLS) : null;
  const answers = pressed && deedOf(pressed);
  let note = notes.find((each) => each.root === root && each.unseen > 0);
  if (note) note.answers ??= answers;
  else {
    note = { root, places: placesIn(root), answers, unseen: 0, shownAt: Infinity, scrollTop: null };
    notes = [...notes.filter((each) => isFresh(each, performance.now() - HEARD_WITHIN)), note];
    for (const each of notes) if (each.root === root) each.scrollTop = null;
  }
  note.unseen++;
  // The next frame draws it, and the one after that begins when it is on the screen.
  requestAnimationFrame(() => requestAnimationFrame(() => show(note)));
}

function show(shown: Note): void {
  if (--shown.unseen) return;
  shown.shownAt = performance.now();
  for (const note of notes) if (note.root === shown.root) note.scrollTop = scrollTopIn(note.root);
}

/** The control that a press is meant for, of which `under` is there now; null when it has gone. */
export function meantControl(press: Press, under: Element): Element | null {
  const fresh = notes.filter((note) => isFresh(note, press.time) && mayHaveMoved(note, under));
  if (!fresh.length) return under;
  const before = placeAt(fresh[0], press);
  const meant = before && controlNow(fresh[0], before);
  if (meant) return meant;
  const isNew = (note: Note) => note.places.every(({ subject }) => subject !== subjectOf(under));
  // Whoever turns a page knows what comes.
  if (fresh.some((note) => note.answers && note.answers !== deedOf(under) && isNew(note))) return under;
  return before || !isNew(fresh[0]) ? null : under;
}

function placesIn(root: Element): Place[] {
  return [...root.querySelectorAll(CONTROLS)].map((control) => ({
    control,
    subject: subjectOf(control),
    area: (control.matches('.card-press') ? control.closest('.item-card')! : control).getBoundingClientRect(),
  }));
}

/** Told by its marks, never by its text or price. One that goes on with one deed under changing marks has an id. */
export function subjectOf(control: Element): string {
  return control.id || JSON.stringify((control as HTMLElement).dataset);
}

function deedOf(control: Element): string {
  const { dataset } = control as HTMLElement;
  return control.id || dataset.do || Object.keys(dataset).join();
}

/** What sticks to an edge does not move with the rest. */
function mayHaveMoved({ root, places }: Note, under: Element): boolean {
  if (!root.contains(under) || !places.some(({ control }) => control.isConnected)) return false;
  for (let part = under; part !== root; part = part.parentElement!)
    if (getComputedStyle(part).position === 'sticky') return false;
  return true;
}

/** What the player has scrolled since is where he has put it. */
function isFresh({ root, shownAt, scrollTop }: Note, time: number): boolean {
  return time < shownAt + AIMED_WITHIN && (scrollTop === null || scrollTop === scrollTopIn(root));
}

function scrollTopIn(root: Element): number {
  return (root.matches('.scrolls') ? root : root.querySelector('.scrolls'))?.scrollTop ?? 0;
}

/** Of controls that lie on one another, the smallest lies on top. */
function placeAt({ places }: Note, { x, y }: Press): Place | undefined {
  const size = ({ area }: Place) => area.width * area.height;
  return places
    .filter(({ area }) => x >= area.left && x < area.right && y >= area.top && y < area.bottom)
    .sort((a, b) => size(a) - size(b))[0];
}

function controlNow({ root }: Note, { control, subject }: Place): Element | undefined {
  if (control.isConnected && subjectOf(control) === subject) return control;
  if (subject === UNMARKED) return undefined;
  return [...root.querySelectorAll(CONTROLS)].find((each) => subjectOf(each) === subject);
}
