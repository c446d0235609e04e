/**
 * Runs before each test file: those of one worker share the game's modules, and must find them as at a start. For the
 * same reason no test can put another module in the place of one.
 */
import { vi } from 'vitest';
import { neighbours } from '../src/client/rooms';
import { applyDataLanguage, setLang } from '../src/lang';
import { HALLOFFAME_KEY, host, setG, setSettings, ДОСТИЖЕНИЯ_КЛЮЧ } from '../src/rules';
import { writeRecord } from '../src/rules/threats/stored-records';
import { memoryStore } from './headless';

vi.useRealTimers();
vi.unstubAllGlobals();
vi.restoreAllMocks();
setG(null);
setSettings(null);
// A record that no store has taken is remembered until one does.
host.store = memoryStore();
for (const key of [HALLOFFAME_KEY, ДОСТИЖЕНИЯ_КЛЮЧ]) writeRecord(key, null, (value) => value === null);
for (const filled of [host, neighbours])
  for (const name of Object.keys(filled)) Reflect.deleteProperty(filled, name);
setLang('ru');
applyDataLanguage();
