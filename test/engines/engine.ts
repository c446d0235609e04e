/** What the walk through the game asks of a browser, whatever language the browser is driven in. */

export interface Engine {
  open(address: string): Promise<void>;
  /** Runs a function of its own text in the page, and answers its result as plain data. */
  run<Values extends unknown[], Result>(
    work: (...values: Values) => Result,
    ...values: Values
  ): Promise<Awaited<Result>>;
  /** Performs the input sources of the WebDriver standard, such as a finger's way. */
  perform(sources: readonly object[]): Promise<void>;
  /** A PNG of the window. */
  picture(): Promise<Buffer>;
  /** Tells a crash of the browser from a fault of the page. */
  hasDied?(): Promise<boolean>;
  close(): Promise<void>;
}

export interface EngineWindow {
  readonly width: number;
  readonly height: number;
}

const STEP = 100;
const ANSWERS_WITHIN = 600;
const PATIENCE = 180_000;

export const pause = (time: number) => new Promise((over) => setTimeout(over, time));

/** Presses a control, as a player does, until what it leads to is there. */
export async function pressUntil(engine: Engine, selector: string, next: string): Promise<void> {
  const deadline = Date.now() + PATIENCE;
  while (!(await engine.run(isThere, next))) {
    if (Date.now() > deadline) throw new Error(`${selector} does not lead to ${next}`);
    const at = await engine.run(freePlace, selector);
    if (at) await press(engine, at);
    await pause(at ? ANSWERS_WITHIN : STEP);
  }
}

async function press(engine: Engine, at: { x: number; y: number }): Promise<void> {
  await engine.perform([
    {
      type: 'pointer',
      id: 'finger',
      parameters: { pointerType: 'mouse' },
      actions: [
        { type: 'pointerMove', duration: 0, ...at },
        { type: 'pointerDown', button: 0 },
        { type: 'pause', duration: 60 },
        { type: 'pointerUp', button: 0 },
      ],
    },
  ]);
}

function isThere(selector: string): boolean {
  return !!document.querySelector(selector)?.getClientRects().length;
}

/** The middle of a control that nothing covers. */
function freePlace(selector: string): { x: number; y: number } | null {
  const control = document.querySelector(selector);
  if (!control?.getClientRects().length) return null;
  control.scrollIntoView({ block: 'nearest' });
  const { left, top, width, height } = control.getBoundingClientRect();
  const at = { x: Math.round(left + width / 2), y: Math.round(top + height / 2) };
  return control.contains(document.elementFromPoint(at.x, at.y)) ? at : null;
}
