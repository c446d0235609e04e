/**
 * Readies what the open party will show at once: the surfaces of the stars and worlds that occur in its galaxy, and
 * the ships of the player's race. Otherwise each would come inside a frame of the map.
 */

import { neighbours } from '../../client/rooms';
import {
  type ModelHandle,
  модельГрузовика,
  модельКорпуса,
  модельОбороны,
  модельСтанции,
} from '../../render3d';
import { G, humanPlayer, starSurfaceCode } from '../../rules/state';
import { pause } from '../boot-screen';
import { отметкаЗагрузки } from '../loading-mark';
import { внутриОбёртки } from '../phone-wrapper';

interface WarmUpJob {
  /** Names the job in the loading mark. */
  readonly name: string;
  run(): unknown;
}

const HULLS = 9;
const MODEL_ANGLE = 0.9;
const MODEL_LIMIT = 4000;
const MODEL_POLL = 45;
/** The warm-up is a courtesy: a phone opens the party after this long and builds the rest when it is drawn. */
const PHONE_LIMIT = 12_000;

export async function прогретьПартию(шаг: (done: number, total: number) => void): Promise<void> {
  const models = modelsOfRace(humanPlayer()?.race);
  for (const [, model] of models) askForFile(model);
  const jobs = [...surfaceJobs(), ...models.map(modelJob)];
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

function surfaceJobs(): WarmUpJob[] {
  const looks = G.galaxy.stars.map((star) => star.visual);
  const codes = new Set(looks.map(starSurfaceCode));
  const kinds = new Set(looks.flatMap((look) => [look.kind, ...look.planets.map((planet) => planet.kind)]));
  return [
    ...[...codes].map((code) => ({ name: `звезда ${code}`, run: () => neighbours.warmStar?.(code) })),
    ...[...kinds].map((kind) => ({ name: `мир ${kind}`, run: () => neighbours.warmWorld?.(kind) })),
  ];
}

function modelsOfRace(race: string | null | undefined): [name: string, model: ModelHandle | null][] {
  const hulls = Array.from({ length: HULLS }, (_, hull): [string, ModelHandle | null] => [
    `корпус ${hull}`,
    модельКорпуса(race, hull),
  ]);
  return [
    ...hulls,
    ['грузовик', модельГрузовика(race)],
    ['станция', модельСтанции(race)],
    ['оборона', модельОбороны()],
  ];
}

/** The files come while stars and worlds are built, so that no model has to wait for its own. */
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
    if (готов || сломан) return;
    await pause(MODEL_POLL);
  }
}
