/** Runs before each test file: those of one worker share the game's modules, and must find them as at a start. */
import { applyDataLanguage, setLang } from '../src/lang';
import { host, setG, setSettings } from '../src/rules';

setG(null);
setSettings(null);
for (const name of Object.keys(host)) delete host[name as keyof typeof host];
setLang('ru');
applyDataLanguage();
