/** The commands of the diagnostics panel. They only look: none changes the party. */
import { _сбросВсеМодели } from '../../render3d';
import { currentYear, G } from '../../rules/state';
import { JOURNAL_FILE_NAME, выгрузитьЖурнал } from '../journal';
import { Журнал } from './diagnostics-log';
import { метрики } from './diagnostics-metrics';
import { engineSummary } from './run-facts';

interface Command {
  readonly about: string;
  run(args: readonly string[]): string | Promise<string>;
}

const USUAL_LINES = 15;
const NO_ENGINE = 'ядро не подключено';

/**
 * A key is the whole word to be typed, and the order here is the order in which listCommands
 * prints them.
 */
const COMMANDS: Readonly<Record<string, Command>> = {
  помощь: { about: 'список команд', run: listCommands },
  сводка: { about: 'состояние ядра и памяти', run: () => JSON.stringify(метрики(), null, 1) },
  лог: { about: 'сохранить журнал в файл — его можно прислать для разбора', run: saveJournal },
  журнал: { about: 'последние записи', run: lastLines },
  модели: { about: 'сколько моделей загружено и живо', run: countModels },
  уровень: { about: 'уровень журнала: 0 молчок, 1 беды, 2 и тревоги, 3 всё', run: setLevel },
  память: { about: 'отпустить лишнее прямо сейчас', run: freeMemory },
  год: { about: 'текущий год партии', run: () => (G ? String(currentYear()) : 'партия не идёт') },
};

/** Runs a typed line; the answer stands in the log, where the panel shows it. */
export function runCommand(line: string): void {
  const said = answer(line);
  // A string is logged before this returns, so the panel's refresh right after the call already
  // shows it; a promise's text joins the log once it settles.
  if (typeof said === 'string') Журнал.весть(said);
  else void said.then((text) => Журнал.весть(text));
}

function answer(line: string): string | Promise<string> {
  const [name, ...args] = line.trim().split(/\s+/);
  // Only own keys count, so an inherited name such as "toString" is refused. A blank line splits
  // into one empty name and ends here too.
  if (!Object.hasOwn(COMMANDS, name)) return `нет такой команды: ${name}. Наберите «помощь».`;
  try {
    // The catch below covers what run throws before it returns. A command that answers with a
    // promise must turn a rejection into text itself, as saveJournal does.
    return COMMANDS[name].run(args);
  } catch (failure) {
    return `сбой: ${failure instanceof Error ? failure.message : failure}`;
  }
}

function listCommands(): string {
  return Object.entries(COMMANDS)
    .map(([name, { about }]) => `  ${name} — ${about}`)
    .join('\n');
}

function saveJournal(): string | Promise<string> {
  if (typeof выгрузитьЖурнал !== 'function') return 'журнал не подключён';
  const saved = выгрузитьЖурнал();
  const refused = (why: string) => `не вышло сохранить: ${why}`;
  if (!saved.ок) return refused(saved.причина);
  const done = `журнал сохранён: ${JOURNAL_FILE_NAME}, записей ${saved.записей}`;
  // Both outcomes become text, so the promise handed to runCommand doesn't reject when the offer
  // fails.
  const answered = saved.isTaken?.then(
    (isTaken) => (isTaken ? done : refused('отменено')),
    (failure: Error) => refused(failure.message),
  );
  // Without isTaken there is no later outcome to wait for, and the answer is given at once.
  return answered ?? done;
}

function lastLines([count]: readonly string[]): string {
  // A missing count, a word and 0 all fall back to 15. A negative count passes through and gets an
  // empty list, hence "пусто".
  const lines = Журнал.записи(Number.parseInt(count, 10) || USUAL_LINES);
  return lines.map(({ строка }) => строка).join('\n') || 'пусто';
}

function countModels(): string {
  const engine = engineSummary();
  if (!engine) return NO_ENGINE;
  return `всего ${engine.моделейВсего}, с вершинами ${engine.сВершинами}, файлов ${engine.файловЗагружено}`;
}

function setLevel([level]: readonly string[]): string {
  // Compared with undefined because 0 is a real level: a bare "уровень" only reads the level,
  // "уровень 0" sets it.
  return `уровень: ${Журнал.уровень(level === undefined ? undefined : Number.parseInt(level, 10))}`;
}

function freeMemory(): string {
  if (!engineSummary()) return NO_ENGINE;
  _сбросВсеМодели();
  return 'модели сброшены — поднимутся заново по надобности';
}
