import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { importRings, wrongImports } from './arrows';
import { joinStyles } from './join-styles';
import { SRC } from './modules';

it.each([
  ['rules/party/saves', `import '../../shell/start';`, false],
  ['rules/party/saves', `export * from '../../hud/icons';`, false],
  ['rules/party/saves', `const room = () => import('../../map/camera');`, false],
  ['rules/party/saves', `import { t } from '../../lang'; import { G } from '../state';`, true],
  ['rules/content/races', `import { G } from '../state';`, false],
  ['rules/content/races', `import { type Colony } from '../state'; import { tk } from '../../lang';`, true],
  ['rules/state/effects', `import { colonyName } from '../economy';`, false],
  ['rules/state/effects', `import { type Ship, makeShip } from '../fleet/ships';`, false],
  ['rules/state/effects', `import type { Ship } from '../fleet'; import { host } from '../host';`, true],
  ['rules/economy/trade', `import { makeShip } from '../fleet'; import { G } from '../state';`, true],
  ['lang/numbers', `import { G } from '../rules/state';`, false],
  ['hud/toasts', `import { camera } from '../map/camera'; import { byId } from '../client/page';`, true],
  ['map/camera', `import { toast } from '../hud/toasts';`, false],
  ['battle/screen', `import { enter } from '../net/lobby';`, false],
  ['shell/start', `import { enter } from '../net/lobby';`, true],
  ['shell/start', `import { CODE_FILES } from '../../build/code-files';`, true],
  ['shell/start', `import { startGameServer } from '../../server/game-server';`, false],
])('judges %s with: %s', (path, code, isSound) => {
  expect(wrongImports(join(SRC, `${path}.ts`), code)).toHaveLength(isSound ? 0 : 1);
});

it.each([
  [`import { b } from './b';`, 'import each other in a ring: hud/a, hud/b'],
  [`import type { B } from './b';`, undefined],
])('looks for rings of files through: %s', (code, fault) => {
  const files = { a: code, b: `import { a } from './a';`, c: `import { b } from './b';`, d: '' };
  const codes = Object.entries(files).map(([name, text]) => [join(SRC, `hud/${name}.ts`), text] as const);
  expect(importRings(new Map(codes))[0]).toBe(fault);
});

it('refuses a style sheet that names a missing file', () => {
  const folder = mkdtempSync(join(tmpdir(), 'styles-'));
  const entry = join(folder, 'style.css');
  writeFileSync(join(folder, 'base.css'), 'a {}');
  writeFileSync(entry, '@import "./base.css";');
  expect(joinStyles(entry)).toBe('a {}');
  writeFileSync(entry, '@import "./bse.css";');
  expect(() => joinStyles(entry)).toThrow('bse.css');
});
