/** Which room of `src/` may import which. */
import { existsSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { importsOf, modulePath } from './modules';

/** Client rooms from the ground up: each imports only rooms of earlier lines. */
const CLIENT_ROOMS: readonly (readonly string[])[] = [
  ['client'],
  ['render3d'],
  ['map'],
  ['hud'],
  ['panels'],
  ['battle', 'viewer', 'net'],
  ['shell'],
];

/** Floors of the rules that carry all others, and what each stands on. */
const GROUND_FLOORS: Readonly<Record<string, readonly string[]>> = {
  content: ['content'],
  state: ['content', 'state', 'host'],
};

/** Rooms whose files can be read from the ground up: at run time none needs a file that needs it. */
const ROOMS_WITHOUT_RINGS = ['lang', 'client', 'render3d', 'map/gpu', 'hud', 'battle', 'viewer', 'net'];
/** But for screens that lead to each other. */
const MAY_RING = 'net/lobby/';

/** What is wrong with the imports of one module. */
export function wrongImports(file: string, code: string): string[] {
  const from = modulePath(file);
  return importsOf(code, file)
    .filter(({ source }) => source.startsWith('.'))
    .map(({ source, typesOnly }) => ({ to: targetPath(file, source), typesOnly }))
    .filter(({ to, typesOnly }) => !mayImport(from, to, typesOnly))
    .map(({ to }) => `${from} must not import ${to}`);
}

/** Takes the codes of modules by their files. */
export function importRings(codes: ReadonlyMap<string, string>): string[] {
  return ROOMS_WITHOUT_RINGS.flatMap((room) => {
    const left = new Map<string, readonly string[]>();
    for (const [file, code] of codes) {
      if (!modulePath(file).startsWith(`${room}/`)) continue;
      const needed = importsOf(code, file).filter(
        ({ source, typesOnly }) => source.startsWith('.') && !typesOnly,
      );
      left.set(
        // A room's door is imported by the room's name.
        modulePath(file).replace(/\/index$/, ''),
        needed.map(({ source }) => targetPath(file, source)),
      );
    }
    const isOutside = (path: string) =>
      !left.get(path)!.some((needed) => left.has(needed)) ||
      ![...left.values()].some((needed) => needed.includes(path));
    for (let outside = [...left.keys()]; outside.length; ) {
      outside = [...left.keys()].filter(isOutside);
      for (const path of outside) left.delete(path);
    }
    const ring = [...left.keys()].filter((path) => !path.startsWith(MAY_RING));
    return ring.length ? [`import each other in a ring: ${ring.join(', ')}`] : [];
  });
}

/** Types leave no trace at run time, so within the rules they may come from anywhere. */
export function mayImport(from: string, to: string, typesOnly = false): boolean {
  const [room, part] = from.split('/');
  const [target, targetPart] = to.split('/');
  if (room === target && room !== 'rules') return true;
  if (target === '..') return targetPart === 'build' && room !== 'rules' && room !== 'lang';
  if (room === 'lang') return false;
  if (target === 'lang') return true;
  if (room === 'rules') {
    return target === 'rules' && (typesOnly || (GROUND_FLOORS[part]?.includes(targetPart) ?? true));
  }
  if (target === 'rules') return true;
  const level = levelOf(room);
  const targetLevel = levelOf(target);
  return level >= 0 && targetLevel >= 0 && targetLevel < level;
}

function levelOf(room: string): number {
  return CLIENT_ROOMS.findIndex((rooms) => rooms.includes(room));
}

function targetPath(file: string, source: string): string {
  const target = resolve(dirname(file), source);
  return modulePath(existsSync(`${target}.ts`) ? `${target}.ts` : target);
}
