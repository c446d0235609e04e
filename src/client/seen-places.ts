/**
 * Lists move: an entry leaves and the next ones go up, a year brings a fleet, a friend joins. To see that, to aim and to
 * press takes a player about a quarter of a second. What he presses before is what stood there until then.
 */

const AIMED_WITHIN = 250;
const CONTROLS = 'button, a, input, select';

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
  readonly answers: string | null;
  /** When the player could see the drawing, and how far its root was scrolled then. */
  shownAt: number;
  scrollTop: number;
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
  // Nobody has seen what was drawn since.
  if (notes.some((note) => note.root === root && note.shownAt === Infinity)) return;
  const { event } = window;
  const pressed = event?.type === 'click' ? (event.target as Element).closest(CONTROLS) : null;
  const note: Note = {
    root,
    places: [...root.querySelectorAll(CONTROLS)].map((control) => ({
      control,
      subject: subjectOf(control),
      area: (control.matches('.card-press') ? control.closest('.item-card')! : control).getBoundingClientRect(),
    })),
    answers: pressed && deedOf(pressed),
    shownAt: Infinity,
    scrollTop: 0,
  };
  notes = [...notes.filter(({ shownAt }) => performance.now() < shownAt + AIMED_WITHIN), note];
  // The frame is on the screen when the next task begins.
  requestAnimationFrame(() =>
    setTimeout(() => Object.assign(note, { shownAt: performance.now(), scrollTop: root.scrollTop })),
  );
}

/** The control that a press is meant for, of which `under` is there now; null when it has gone. */
export function meantControl(press: Press, under: Element): Element | null {
  const fresh = notes.filter((note) => press.time < note.shownAt + AIMED_WITHIN && isInPlace(note, under));
  if (!fresh.length) return under;
  const before = placeAt(fresh[0], press);
  const meant = before && controlNow(fresh[0], before);
  if (meant) return meant;
  const isNew = (note: Note) => note.places.every(({ subject }) => subject !== subjectOf(under));
  // Whoever turns a page knows what comes.
  if (fresh.some((note) => note.answers && note.answers !== deedOf(under) && isNew(note))) return under;
  return before || !isNew(fresh[0]) ? null : under;
}

/** Told by its marks, never by its text or price. One that goes on with one deed under changing marks has an id. */
export function subjectOf(control: Element): string {
  return control.id || JSON.stringify((control as HTMLElement).dataset);
}

function deedOf(control: Element): string {
  const { dataset } = control as HTMLElement;
  return control.id || dataset.do || Object.keys(dataset).join();
}

/** What the player has scrolled since is where he has put it. */
function isInPlace({ root, shownAt, scrollTop }: Note, under: Element): boolean {
  return root.contains(under) && (shownAt === Infinity || root.scrollTop === scrollTop);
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
  return [...root.querySelectorAll(CONTROLS)].find((each) => subjectOf(each) === subject);
}
