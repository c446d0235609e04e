/**
 * Readies what the open party shows at once: the surfaces of the home system, to which the camera flies, and the
 * player's ships and bases on the map. The rest follows while the player looks at the map, before any frame needs it.
 */

import { isLinkBroken } from '../../client/fetched-files';
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import {
  COLONIZER_HULL,
  type ModelHandle,
  модельКорпуса,
  модельСтанции,
  общийКонтекст,
} from '../../render3d';
import { G, humanPlayer, type Star, starSurfaceCode, моёМесто } from '../../rules/state';
import { отметкаЗагрузки } from '../loading-mark';
import { внутриОбёртки } from '../phone-wrapper';

interface WarmUpJob {
  /** Names the job in the loading mark. */
  readonly name: string;
  run(): unknown;
}

const MODEL_ANGLE = 0.9;
const MODEL_LIMIT = 4000;
const MODEL_POLL = 45;
/** The warm-up is a courtesy: a phone opens the party after this long and builds the rest when it is drawn. */
const PHONE_LIMIT = 12_000;

let galaxyJobs: readonly WarmUpJob[] = [];

export async function прогретьПартию(шаг: (done: number, total: number) => void): Promise<void> {
  // A damaged galaxy has to show itself before its map opens.
  galaxyJobs = surfaceJobs(G.galaxy.stars);
  const models = ownModels();
  for (const [, model] of models) askForFile(model);
  const home = G.galaxy.stars.find((star) => star.ownerId === моёМесто());
  // Surfaces are not waited for: they come while the camera flies, and shall not hold the ships up.
  const jobs = [...models.map(modelJob), ...surfaceJobs(home ? [home] : [])];
  const total = jobs.length;
  const started = performance.now();
  for (const [done, job] of jobs.entries()) {
    if (внутриОбёртки() && performance.now() - started > PHONE_LIMIT) {
      отметкаЗагрузки(`прогрев прерван по времени на ${done} из ${total}`);
      return;
    }
    отметкаЗагрузки(`прогрев: ${job.name} (${done} из ${total})`);
    try {
      await job.run();
    } catch {
      // What can't be built now is tried again when it is drawn.
    }
    шаг(done + 1, total);
    await pause(0);
  }
}

/** All stars and worlds of the galaxy that was warmed up last. */
export function warmGalaxy(): void {
  for (const { run } of galaxyJobs) run();
  galaxyJobs = [];
}

function surfaceJobs(stars: readonly Star[]): WarmUpJob[] {
  const looks = stars.map((star) => star.visual);
  const codes = new Set(looks.map(starSurfaceCode));
  const kinds = new Set(looks.flatMap((look) => [look.kind, ...look.planets.map((planet) => planet.kind)]));
  return [
    ...[...codes].map((code) => ({ name: `звезда ${code}`, run: () => neighbours.warmStar?.(code) })),
    ...[...kinds].map((kind) => ({ name: `мир ${kind}`, run: () => neighbours.warmWorld?.(kind) })),
  ];
}

function ownModels(): [name: string, model: ModelHandle | null][] {
  const race = humanPlayer()?.race;
  const ships = G.ships.filter((ship) => ship.ownerId === моёМесто());
  const hulls = new Set(
    ships.map((ship) => (ship.colonizer ? COLONIZER_HULL : ship.blueprintSnapshot.hullId)),
  );
  return [
    ...[...hulls].map((hull): [string, ModelHandle | null] => [`корпус ${hull}`, модельКорпуса(race, hull)]),
    ['станция', модельСтанции(race)],
  ];
}

/** All files come side by side, so that no model has to wait for its own. */
function askForFile(model: ModelHandle | null): void {
  try {
    model?.(MODEL_ANGLE);
  } catch {
    // Its job tries again.
  }
}

function modelJob([name, model]: [name: string, model: ModelHandle | null]): WarmUpJob {
  return { name, run: () => warmModel(model) };
}

/** The first call asks for the model's file, later ones build its vertices. */
async function warmModel(model: ModelHandle | null): Promise<void> {
  if (!model) return;
  const started = performance.now();
  while (performance.now() - started < MODEL_LIMIT) {
    model(MODEL_ANGLE);
    const { готов, сломан } = model.состояние();
    if (готов || сломан || !общийКонтекст() || isLinkBroken()) return;
    await pause(MODEL_POLL);
  }
}
