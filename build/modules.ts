/**
 * What the build knows of the modules below `src/`: the names each exports as values, and where each name
 * lives. Names are unique across the program because all code files share one name space.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve, sep } from 'node:path';
import { parseAst } from 'rolldown/parseAst';
import { OUTSIDE_CODE_FILES } from './code-files';

export const SRC = resolve('src');

export interface ModuleMap {
  /** Path below `src/` without ending, to the value names it exports. */
  readonly exportsOf: ReadonlyMap<string, readonly string[]>;
  /** Exported value name to the path of the module that defines it. */
  readonly homeOf: ReadonlyMap<string, string>;
  readonly duplicates: readonly string[];
}

interface Node {
  type: string;
  start: number;
  end: number;
  [field: string]: unknown;
}

export function moduleFiles(folder: string = SRC): string[] {
  return readdirSync(folder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && entry.name.endsWith('.ts'))
    .map((entry) => join(entry.parentPath, entry.name))
    .filter((path) => !/\.(test|fixture|d)\.ts$/.test(path))
    .sort();
}

export function modulePath(file: string): string {
  return relative(SRC, file).split(sep).join('/').replace(/\.ts$/, '');
}

/** A room's door only passes names on; imports through it are sent straight to the defining module. */
function isDoor(path: string): boolean {
  return path.endsWith('/index');
}

export function readModules(): ModuleMap {
  const exportsOf = new Map<string, string[]>();
  const homeOf = new Map<string, string>();
  const duplicates: string[] = [];
  known.clear();
  for (const file of moduleFiles()) {
    const path = modulePath(file);
    if (isDoor(path) || OUTSIDE_CODE_FILES.some((start) => path.startsWith(start))) continue;
    const names = exportedValues(programOf(readFileSync(file, 'utf8'), file));
    exportsOf.set(path, names);
    for (const name of names) {
      const home = homeOf.get(name);
      if (home) duplicates.push(`${name}: ${home} and ${path}`);
      else homeOf.set(name, path);
    }
  }
  return { exportsOf, homeOf, duplicates };
}

/** Sends every import through a door to the modules behind it, so that a code file holds only its own. */
export function withoutDoors(code: string, file: string, modules: ModuleMap): string {
  let result = '';
  let done = 0;
  for (const statement of programOf(code, file)) {
    const isImport = statement.type === 'ImportDeclaration' && statement.importKind !== 'type';
    if (!isImport) continue;
    const source = (statement.source as { value: string }).value;
    if (!source.startsWith('.') || !isDoor(doorPath(source, file))) continue;
    const wanted = new Map<string, string[]>();
    for (const specifier of statement.specifiers as Node[]) {
      if (specifier.importKind === 'type') continue;
      const imported = (specifier.imported as { name?: string } | undefined)?.name;
      const local = (specifier.local as { name: string }).name;
      const home = imported && modules.homeOf.get(imported);
      if (!home) throw new Error(`${modulePath(file)} imports ${imported ?? '*'}, which nobody exports`);
      const names = wanted.get(home) ?? [];
      names.push(imported === local ? local : `${imported} as ${local}`);
      wanted.set(home, names);
    }
    const imports = [...wanted].map(
      ([home, names]) => `import { ${names.join(', ')} } from ${JSON.stringify(join(SRC, `${home}.ts`))};`,
    );
    result += code.slice(done, statement.start) + imports.join(' ');
    done = statement.end;
  }
  return result + code.slice(done);
}

function doorPath(source: string, file: string): string {
  const target = modulePath(`${resolve(dirname(file), source)}.ts`);
  return moduleExists(target) ? target : `${target}/index`;
}

const known = new Set<string>();
function moduleExists(path: string): boolean {
  if (!known.size) for (const file of moduleFiles()) known.add(modulePath(file));
  return known.has(path);
}

export interface ModuleImport {
  readonly source: string;
  readonly typesOnly: boolean;
}

/** Every import of a module: named, bare, passed on, or asked for while running. */
export function importsOf(code: string, file: string): ModuleImport[] {
  const imports: ModuleImport[] = [];
  const visit = (node: unknown): void => {
    if (typeof node !== 'object' || node === null) return;
    const { type, source, importKind, exportKind, specifiers } = node as Node;
    if (typeof type === 'string' && /^(Import|Export)/.test(type) && source) {
      const names = (specifiers as Node[] | undefined) ?? [];
      const typesOnly =
        importKind === 'type' ||
        exportKind === 'type' ||
        (names.length > 0 && names.every((name) => name.importKind === 'type' || name.exportKind === 'type'));
      const { value } = source as { value?: unknown };
      if (typeof value === 'string') imports.push({ source: value, typesOnly });
    }
    for (const part of Object.values(node)) visit(part);
  };
  visit(programOf(code, file));
  return imports;
}

function programOf(code: string, file: string): Node[] {
  try {
    return parseAst(code, { lang: 'ts' }).body as unknown as Node[];
  } catch (fault) {
    throw new Error(`${relative('.', file)}: ${(fault as Error).message}`);
  }
}

function exportedValues(program: Node[]): string[] {
  const names: string[] = [];
  for (const statement of program) {
    if (statement.type !== 'ExportNamedDeclaration' || statement.exportKind === 'type') continue;
    const declaration = statement.declaration as Node | null;
    if (!declaration) {
      for (const specifier of statement.specifiers as Node[]) {
        if (specifier.exportKind !== 'type') names.push((specifier.exported as { name: string }).name);
      }
    } else if (declaration.type === 'VariableDeclaration') {
      for (const one of declaration.declarations as Node[]) names.push((one.id as { name: string }).name);
    } else if (declaration.type === 'FunctionDeclaration') {
      names.push((declaration.id as { name: string }).name);
    }
  }
  return names;
}
