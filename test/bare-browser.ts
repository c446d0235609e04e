/**
 * A browser that is told only what to do. Playwright also listens to the network, and the log that the browser then
 * keeps weighs more than the game.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { WebSocket } from 'ws';
import { BROWSER_SWITCHES, browserProgram } from './browser';

export interface BarePage {
  /** Runs a function in the page, and answers what it answers. */
  run<Result, Values extends readonly unknown[]>(
    work: (...values: Values) => Result | Promise<Result>,
    ...values: Values
  ): Promise<Result>;
  send(method: string, options?: object): Promise<Record<string, unknown>>;
}

export interface BareBrowser {
  /** Opens a page in which the functions have run before its own code. */
  open(address: string, screen: Screen, before: readonly string[]): Promise<BarePage>;
  /** Megabytes that the largest process of each kind holds for itself. */
  weigh(): Promise<Readonly<Record<string, number>>>;
  /** Opens an empty page over all others, which are hidden until the answered function takes it away. */
  cover(): Promise<() => Promise<void>>;
  close(): Promise<void>;
}

export interface Screen {
  readonly width: number;
  readonly height: number;
  readonly deviceScaleFactor: number;
  readonly mobile: boolean;
}

interface Message {
  readonly id?: number;
  readonly method?: string;
  readonly sessionId?: string;
  readonly result?: Record<string, unknown>;
  readonly error?: { readonly message: string };
  readonly params?: Record<string, unknown>;
}

interface TraceEvent {
  readonly pid: number;
  readonly name: string;
  readonly args: {
    readonly name?: string;
    readonly dumps?: { readonly process_totals?: { readonly private_footprint_bytes?: string } };
  };
}

const MEGABYTE = 2 ** 20;

export async function openBareBrowser(): Promise<BareBrowser> {
  const folder = await mkdtemp(join(tmpdir(), 'bare-browser-'));
  const program = spawn(
    browserProgram(),
    [
      ...BROWSER_SWITCHES,
      '--headless=new',
      '--no-sandbox',
      '--no-first-run',
      '--remote-debugging-port=0',
      `--user-data-dir=${folder}`,
      'about:blank',
    ],
    { stdio: ['ignore', 'ignore', 'pipe'] },
  );
  const line = new WebSocket(await protocolAddress(program.stderr));
  await once(line, 'open');
  let count = 0;
  const answers = new Map<number, (answer: Message) => void>();
  const listeners = new Map<string, (message: Message) => void>();
  line.on('message', (text) => {
    const message: Message = JSON.parse(String(text));
    if (message.method) listeners.get(message.method)?.(message);
    else answers.get(message.id!)?.(message);
  });
  const send = async (method: string, params: object = {}, sessionId?: string) => {
    const id = ++count;
    const answered = new Promise<Message>((answer) => answers.set(id, answer));
    line.send(JSON.stringify({ id, method, params, sessionId }));
    const { result, error } = await answered;
    answers.delete(id);
    if (error) throw new Error(`${method}: ${error.message}`);
    return result!;
  };

  return {
    async open(address, screen, before) {
      const { targetId } = await send('Target.createTarget', { url: 'about:blank' });
      const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true });
      const tell = (method: string, options?: object) => send(method, options, sessionId as string);
      await Promise.all(['Page.enable', 'Performance.enable'].map((method) => tell(method)));
      await tell('Emulation.setDeviceMetricsOverride', screen);
      await tell('Emulation.setTouchEmulationEnabled', { enabled: screen.mobile });
      for (const source of before) await tell('Page.addScriptToEvaluateOnNewDocument', { source });
      await tell('Page.navigate', { url: address });
      return {
        send: tell,
        async run(work, ...values) {
          const expression = `(${work})(...${JSON.stringify(values)})`;
          const options = { expression, awaitPromise: true, returnByValue: true };
          const { result, exceptionDetails } = await tell('Runtime.evaluate', options);
          if (exceptionDetails) throw new Error(JSON.stringify(exceptionDetails));
          return (result as { value: never }).value;
        },
      };
    },
    async weigh() {
      const events: TraceEvent[] = [];
      listeners.set('Tracing.dataCollected', ({ params }) => events.push(...(params!.value as TraceEvent[])));
      const told = new Promise((end) => listeners.set('Tracing.tracingComplete', end));
      const includedCategories = ['disabled-by-default-memory-infra'];
      const traceConfig = {
        includedCategories,
        excludedCategories: ['*'],
        memoryDumpConfig: { triggers: [] },
      };
      await send('Tracing.start', { traceConfig });
      await send('Tracing.requestMemoryDump', { deterministic: true });
      await send('Tracing.end');
      await told;
      return weightByProcess(events);
    },
    async cover() {
      const { targetId } = await send('Target.createTarget', { url: 'about:blank' });
      return async () => {
        await send('Target.closeTarget', { targetId });
      };
    },
    async close() {
      await send('Browser.close');
      if (program.exitCode === null) await once(program, 'exit');
      await rm(folder, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}

async function protocolAddress(output: NodeJS.ReadableStream): Promise<string> {
  for await (const text of createInterface(output)) {
    const address = /^DevTools listening on (.+)$/.exec(text)?.[1];
    if (address) return address;
  }
  throw new Error('The browser has not started.');
}

function weightByProcess(events: readonly TraceEvent[]): Record<string, number> {
  const kinds = new Map(
    events.flatMap(({ pid, name, args }) => (name === 'process_name' ? [[pid, args.name!] as const] : [])),
  );
  const weights: Record<string, number> = {};
  for (const { pid, args } of events) {
    const bytes = args.dumps?.process_totals?.private_footprint_bytes;
    if (!bytes) continue;
    const kind = kinds.get(pid) ?? 'other';
    weights[kind] = Math.max(weights[kind] ?? 0, Number.parseInt(bytes, 16) / MEGABYTE);
  }
  return weights;
}
