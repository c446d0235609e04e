/** Firefox, driven through WebDriver BiDi, the one protocol that it speaks by itself. */
import { spawn } from 'node:child_process';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { WebSocket } from 'ws';
import type { Engine, EngineWindow } from './engine';

/** The game makes sounds, and nobody must be asked anything. */
const PREFERENCES = {
  'media.volume_scale': '0.0',
  'webgl.force-enabled': true,
  'browser.tabs.warnOnClose': false,
};

interface Answer {
  readonly id: number;
  readonly type: string;
  readonly message?: string;
  readonly result: Record<string, unknown>;
}

export async function openFirefox({ width, height }: EngineWindow): Promise<Engine> {
  const profile = await mkdtemp(join(tmpdir(), 'firefox-'));
  const lines = Object.entries(PREFERENCES).map(
    ([name, value]) => `user_pref("${name}", ${JSON.stringify(value)});`,
  );
  await writeFile(join(profile, 'user.js'), lines.join('\n'));
  const program = process.env.FIREFOX ?? 'firefox-esr';
  const options = ['--no-remote', '--profile', profile, '--remote-debugging-port=0'];
  // It has no WebGL without a screen.
  const firefox = spawn('xvfb-run', ['-a', '-s', `-screen 0 1600x1200x24`, program, ...options], {
    stdio: ['ignore', 'ignore', 'pipe'],
    env: { ...process.env, LIBGL_ALWAYS_SOFTWARE: '1' },
  });
  const socket = new WebSocket(`${await addressOf(firefox.stderr)}/session`);
  await new Promise((open, fail) => socket.once('open', open).once('error', fail));

  let lastId = 0;
  const waiting = new Map<number, (answer: Answer) => void>();
  socket.on('message', (data) => {
    const answer = JSON.parse(String(data)) as Answer;
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
  });
  const ask = async (method: string, params: object): Promise<Record<string, unknown>> => {
    const id = ++lastId;
    const answer = await new Promise<Answer>((come) => {
      waiting.set(id, come);
      socket.send(JSON.stringify({ id, method, params }));
    });
    if (answer.type === 'error') throw new Error(`${method}: ${answer.message}`);
    return answer.result;
  };

  await ask('session.new', { capabilities: {} });
  const { contexts } = await ask('browsingContext.getTree', {});
  const { context } = (contexts as { context: string }[])[0];
  await ask('browsingContext.setViewport', { context, viewport: { width, height } });

  return {
    open: async (url) => void (await ask('browsingContext.navigate', { context, url, wait: 'complete' })),
    async run(work, ...values) {
      // Texts go in and come out, since the protocol writes every value in a form of its own.
      const expression = `(async () => JSON.stringify({ value: await (${work})(...${JSON.stringify(values)}) }))()`;
      const { type, result, exceptionDetails } = await ask('script.evaluate', {
        expression,
        target: { context },
        awaitPromise: true,
      });
      if (type === 'exception') throw new Error((exceptionDetails as { text: string }).text);
      return JSON.parse((result as { value: string }).value).value;
    },
    perform: async (actions) => void (await ask('input.performActions', { context, actions })),
    async picture() {
      const { data } = await ask('browsingContext.captureScreenshot', { context });
      return Buffer.from(data as string, 'base64');
    },
    async close() {
      await ask('browser.close', {}).catch(() => {});
      socket.close();
      await new Promise((ended) => (firefox.exitCode === null ? firefox.once('exit', ended) : ended(0)));
      await rm(profile, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

async function addressOf(messages: NodeJS.ReadableStream): Promise<string> {
  for await (const line of createInterface(messages)) {
    const address = /WebDriver BiDi listening on (\S+)/.exec(line)?.[1];
    if (!address) continue;
    messages.resume();
    return address;
  }
  throw new Error('Firefox has ended at its start');
}
