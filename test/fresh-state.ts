/**
 * Runs before each test file: those of one worker share the game's modules, and must find them as at a start. For the
 * same reason no test can put another module in the place of one.
 */
import { vi } from 'vitest';
import { neighbours } from '../src/client/rooms';
import { applyDataLanguage, setLang } from '../src/lang';
import { host, setG, setSettings } from '../src/rules';

vi.useRealTimers();
vi.unstubAllGlobals();
vi.restoreAllMocks();
setG(null);
setSettings(null);
for (const filled of [host, neighbours])
  for (const name of Object.keys(filled)) Reflect.deleteProperty(filled, name);
setLang('ru');
applyDataLanguage();
