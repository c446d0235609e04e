/**
 * The one table of the shipped client: which modules make up which code file, in the order they run.
 * A module belongs to the code file that names the longest beginning of its path below `src/`.
 */
export interface CodeFile {
  readonly name: string;
  readonly modules: readonly string[];
  /** Without it there is no game to play. */
  readonly needed?: true;
  /** The menu opens without it, but no party can be played. */
  readonly neededToPlay?: true;
}

export const CODE_FILES: readonly CodeFile[] = [
  { name: 'lang/ru/ui', modules: ['lang/ru/', 'lang/manual-pages'], needed: true },
  { name: 'lang/en/ui', modules: ['lang/en/'] },
  { name: 'lang/en/data', modules: ['lang/en/data'] },
  { name: 'lang/en/phrases', modules: ['lang/en/phrases'] },
  { name: 'lang/en/help', modules: ['lang/en/help'] },
  { name: 'lang/uk/ui', modules: ['lang/uk/'] },
  { name: 'lang/uk/data', modules: ['lang/uk/data'] },
  { name: 'lang/uk/phrases', modules: ['lang/uk/phrases'] },
  { name: 'lang/uk/help', modules: ['lang/uk/help'] },
  { name: 'i18n', modules: ['lang/'], needed: true },
  { name: 'balance', modules: ['rules/content/balance'], needed: true },
  { name: 'data', modules: ['rules/content/'], needed: true },
  { name: 'boy-tikami/combat-data', modules: ['rules/fleet/boy-tikami/combat-data'] },
  { name: 'boy-tikami/spatial-combat', modules: ['rules/fleet/boy-tikami/'] },
  { name: 'boy-tikami/blueprint-adapter', modules: ['rules/fleet/boy-tikami/blueprint-adapter'] },
  { name: 'game', modules: ['rules/', 'client/'], needed: true },
  { name: 'game-ai', modules: ['rules/ai/'], neededToPlay: true },
  { name: 'zhurnal', modules: ['shell/journal'] },
  { name: 'kabinet', modules: ['net/account'] },
  { name: 'yadro3d', modules: ['render3d/'], neededToPlay: true },
  { name: 'ships3d', modules: ['render3d/registry', 'render3d/model-list'], neededToPlay: true },
  { name: 'zvuki', modules: ['shell/sound/'] },
  { name: 'ship-viewer', modules: ['viewer/'] },
  { name: 'station3d', modules: ['render3d/station'] },
  { name: 'ui', modules: ['hud/', 'map/'], neededToPlay: true },
  { name: 'karta3d', modules: ['map/gpu/'], neededToPlay: true },
  { name: 'prikazy', modules: ['rules/party/orders'] },
  { name: 'set', modules: ['net/'] },
  { name: 'set-lobbi', modules: ['net/lobby'] },
  { name: 'ui-panels', modules: ['panels/'], neededToPlay: true },
  { name: 'ui-battle', modules: ['battle/'] },
  { name: 'boy3d', modules: ['battle/view3d'] },
  { name: 'main', modules: ['shell/'], needed: true },
  { name: 'pribory', modules: ['shell/diagnostics'] },
];

/** Modules below `src/` that are no part of the shared name space: the boot page and the shell file. */
export const OUTSIDE_CODE_FILES: readonly string[] = ['shell/boot/', 'rules/index'];

export function codeFileOf(modulePath: string): string | null {
  if (OUTSIDE_CODE_FILES.some((start) => modulePath.startsWith(start))) return null;
  let best = '';
  let name: string | null = null;
  for (const file of CODE_FILES) {
    for (const start of file.modules) {
      if (modulePath.startsWith(start) && start.length > best.length) {
        best = start;
        name = file.name;
      }
    }
  }
  return name;
}
