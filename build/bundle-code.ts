/** Bundles the code files of the client, each alone, all sharing the name space `ЗВ`. */
import { join } from 'node:path';
import { createContext, Script } from 'node:vm';
import { rolldown } from 'rolldown';
import { browserslist } from '../package.json';
import { CODE_FILES, codeFileOf } from './code-files';
import { type ModuleMap, modulePath, readModules, SRC, withoutDoors } from './modules';
import { placeFile } from './place-file';

const NAME_SPACE = 'ЗВ';
/** Such as "chrome97". Chrome counts alike on a phone. */
const OLDEST_BROWSERS = browserslist
  .filter((browser) => !browser.startsWith('ChromeAndroid'))
  .map((browser) => browser.replace(' >= ', '').toLowerCase());

export async function bundleCodeFiles(target: string, minify: boolean): Promise<string[]> {
  const modules = readModules();
  if (modules.duplicates.length) {
    throw new Error(`Names exported twice in one name space:\n  ${modules.duplicates.join('\n  ')}`);
  }
  const codes = await Promise.all(CODE_FILES.map((file) => bundleOne(file.name, modules, minify)));
  checkLoadOrder(codes);
  await Promise.all(CODE_FILES.map((file, index) => placeFile(target, `${file.name}.js`, codes[index])));
  return CODE_FILES.map((file) => `${file.name}.js`);
}

async function bundleOne(name: string, modules: ModuleMap, minify: boolean): Promise<string> {
  const own = [...modules.exportsOf.keys()].filter((path) => codeFileOf(path) === name);
  const entry = `\0${name}`;
  const bundle = await rolldown({
    input: entry,
    platform: 'browser',
    logLevel: 'warn',
    transform: { target: OLDEST_BROWSERS },
    external: (id, importer, resolved) =>
      resolved && id.startsWith('/') && importer !== undefined ? codeFileOf(modulePath(id)) !== name : false,
    plugins: [
      {
        name: 'code-file',
        resolveId: (id) => (id === entry ? entry : null),
        load: (id) =>
          id === entry
            ? own.map((path) => `export * from ${JSON.stringify(join(SRC, `${path}.ts`))};`).join('\n') ||
              'export {}'
            : null,
        transform: (code, id) => (id.endsWith('.ts') ? withoutDoors(code, id, modules) : null),
      },
    ],
  });
  const { output } = await bundle.generate({
    format: 'iife',
    name: NAME_SPACE,
    extend: true,
    globals: () => NAME_SPACE,
    minify,
  });
  await bundle.close();
  return output[0].code;
}

/**
 * Runs all code files in their order with nothing but a name space: whatever a file reads from it while it
 * loads must have been defined by an earlier one.
 */
export function checkLoadOrder(codes: readonly string[]): void {
  const space = new Proxy<Record<string | symbol, unknown>>(
    {},
    {
      get(names, name) {
        if (typeof name === 'string' && !(name in names)) {
          throw new Error(`${name} is read while loading, before any code file defines it`);
        }
        return names[name];
      },
    },
  );
  const context = createContext({ [NAME_SPACE]: space, console });
  codes.forEach((code, index) => {
    try {
      new Script(code, { filename: `${CODE_FILES[index].name}.js` }).runInContext(context);
    } catch (error) {
      throw new Error(`Code file ${CODE_FILES[index].name} does not load: ${(error as Error).message}`);
    }
  });
}
