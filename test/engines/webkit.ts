/** WebKit, the engine of Safari, in a window of its own on a screen that nobody sees. */
import { type ChildProcess, spawn } from 'node:child_process';
import { resolve } from 'node:path';
import { type Engine, type EngineWindow, pause } from './engine';

const START = 20_000;
/** The driver fails what it was asked for first, and ends its session a moment later. */
const LEARNS_OF_DEATH = 1000;

export async function openWebKit({ width, height }: EngineWindow): Promise<Engine> {
  const port = 20_000 + Math.floor(Math.random() * 20_000);
  const driver = spawn(
    'xvfb-run',
    ['-a', '-s', `-screen 0 ${width}x${height}x24`, 'WebKitWebDriver', `--port=${port}`],
    {
      detached: true,
      stdio: 'ignore',
      env: {
        ...process.env,
        WINDOW_WIDTH: `${width}`,
        WINDOW_HEIGHT: `${height}`,
        // It runs only as an ordinary user inside its sandbox.
        WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1',
        LIBGL_ALWAYS_SOFTWARE: '1',
      },
    },
  );
  const ask = async (method: string, path: string, body?: object): Promise<unknown> => {
    const answer = await fetch(`http://127.0.0.1:${port}${path}`, {
      method,
      body: body && JSON.stringify(body),
    });
    const { value } = (await answer.json()) as { value: { error?: string; message?: string } };
    if (value?.error) throw new Error(`${value.error}: ${value.message}`);
    return value;
  };
  await untilUp(() => ask('GET', '/status'));
  const capabilities = {
    alwaysMatch: {
      'webkitgtk:browserOptions': { binary: resolve('test/engines/webkit-window.py'), args: [] },
    },
  };
  const { sessionId } = (await ask('POST', '/session', { capabilities })) as { sessionId: string };
  const session = `/session/${sessionId}`;
  await ask('POST', `${session}/timeouts`, { script: 120_000, pageLoad: 120_000 });

  return {
    open: async (url) => void (await ask('POST', `${session}/url`, { url })),
    async run(work, ...values) {
      const script = `return (${work})(...arguments)`;
      return (await ask('POST', `${session}/execute/sync`, { script, args: values })) as never;
    },
    perform: async (actions) => void (await ask('POST', `${session}/actions`, { actions })),
    picture: async () => Buffer.from((await ask('GET', `${session}/screenshot`)) as string, 'base64'),
    async hasDied() {
      await pause(LEARNS_OF_DEATH);
      return ask('GET', `${session}/window`).then(
        () => false,
        () => true,
      );
    },
    async close() {
      await ask('DELETE', session).catch(() => {});
      end(driver);
    },
  };
}

async function untilUp(look: () => Promise<unknown>): Promise<void> {
  const deadline = Date.now() + START;
  for (;;) {
    try {
      await look();
      return;
    } catch (error) {
      if (Date.now() > deadline) throw error;
      await pause(100);
    }
  }
}

/** With all that it has started. */
function end({ pid }: ChildProcess): void {
  if (pid) process.kill(-pid, 'SIGTERM');
}
