/**
 * The diagnostics panel: what the client knows about itself, for the player who reports a problem, on every device.
 * F2 or three quick taps in the top left corner open and close it.
 */
import { neighbours } from '../../client/rooms';
import { wireBenchmarkButton } from './benchmark';
import { runCommand } from './diagnostics-commands';
import { Журнал } from './diagnostics-log';
import { type Metrics, recordFrame, метрики } from './diagnostics-metrics';

interface Panel {
  readonly root: HTMLElement;
  readonly output: HTMLElement;
  readonly input: HTMLInputElement;
}

const CORNER = 90;
const TAP_GAP = 700;
const TAPS = 3;
const SHOWN_LINES = 6;

let panel: Panel | null = null;
let visible = false;

export function wireDiagnostics(): void {
  neighbours.wireBenchmarkButton = wireBenchmarkButton;
  requestAnimationFrame(sampleFrame);
  addEventListener(
    'keydown',
    (event) => {
      if (event.code !== 'F2') return;
      event.preventDefault();
      event.stopPropagation();
      приборы();
    },
    { capture: true },
  );
  addEventListener('pointerdown', countCornerTaps, { capture: true, passive: true });
}

/** Shows or hides the panel, or toggles it; answers whether it can now be seen. */
export function приборы(показать = !visible): boolean {
  visible = показать;
  if (visible) panel ??= createPanel();
  if (panel) panel.root.hidden = !visible;
  if (visible) {
    refresh();
    panel?.input.focus();
  }
  return visible;
}

function sampleFrame(time: number): void {
  requestAnimationFrame(sampleFrame);
  recordFrame(time);
  if (visible) refresh();
}

let cornerTaps = 0;
let lastCornerTap = Number.NEGATIVE_INFINITY;

function countCornerTaps({ clientX, clientY, timeStamp }: PointerEvent): void {
  if (clientX > CORNER || clientY > CORNER) {
    cornerTaps = 0;
    return;
  }
  cornerTaps = timeStamp - lastCornerTap < TAP_GAP ? cornerTaps + 1 : 1;
  lastCornerTap = timeStamp;
  if (cornerTaps < TAPS) return;
  cornerTaps = 0;
  // The rest of this press takes the cursor away again.
  if (приборы()) addEventListener('click', () => panel?.input.focus(), { once: true });
}

function createPanel(): Panel {
  const root = document.createElement('section');
  root.className = 'diagnostics';
  const heading = document.createElement('h2');
  heading.textContent = 'ПРИБОРЫ — F2 закрыть';
  const output = document.createElement('pre');
  const input = document.createElement('input');
  input.placeholder = 'команда (помощь — список)';
  input.setAttribute('aria-label', input.placeholder);
  input.autocomplete = 'off';
  input.spellcheck = false;
  input.addEventListener('keydown', (event) => {
    // The game's own keys must not hear what is typed here.
    event.stopPropagation();
    if (event.key !== 'Enter') return;
    const line = input.value.trim();
    input.value = '';
    if (!line) return;
    runCommand(line);
    refresh();
    // A long answer would push its own end and the command line out of the panel.
    root.scrollTo(0, root.scrollHeight);
  });
  root.append(heading, output, input);
  document.body.append(root);
  return { root, output, input };
}

/** Written only when it differs, so that a text can be marked and copied. */
function refresh(): void {
  const text = boardText(метрики());
  if (panel && panel.output.textContent !== text) panel.output.textContent = text;
}

function boardText({ мсНаКадр, кадровВсекунду, памятьМБ, ядро }: Metrics): string {
  const lines = [
    row('кадр', `${мсНаКадр} мс   (${кадровВсекунду} в секунду)`),
    row('память', памятьМБ === null ? '—' : `${памятьМБ} МБ`),
  ];
  if (ядро) {
    const files = [`${ядро.файловЗагружено} загружено`];
    if (ядро.файловГрузится) files.push(`${ядро.файловГрузится} грузится`);
    if (ядро.файловНеВышло) files.push(`${ядро.файловНеВышло} НЕ ВЫШЛО`);
    lines.push(
      row('ядро', subRow('контекст', ядро.контекст)),
      row('', subRow('вершины', `${ядро.сВершинами}/${ядро.пределМоделей} моделей`)),
      row('', subRow('склад', `${ядро.кадровВскладе}/${ядро.пределКадров} кадров`)),
      row('', subRow('файлы', files.join(', '))),
    );
  }
  const log = Журнал.записи(SHOWN_LINES);
  if (log.length) lines.push('', 'журнал:', ...log.map(({ строка }) => `  ${строка}`));
  return lines.join('\n');
}

function row(label: string, text: string): string {
  return label.padEnd(7) + text;
}

function subRow(label: string, text: string): string {
  return label.padEnd(9) + text;
}
