/** The powers' growth over the party, one line each. */
import { html, type Markup, t } from '../../lang';
import { G, type HistoryRow, моёМесто } from '../../rules/state';
import { realPlayers } from '../../rules/threats';

export type HistoryMetric = Exclude<keyof HistoryRow['rows'][number], 'id'>;

const WIDTH = 640;
const HEIGHT = 320;
const MARGIN = 26;
/**
 * Three rows also keep the divisor history.length - 1 in the drawing at two or more.
 */
const FEWEST_ROWS = 3;

export function historyChartHtml(label: string): Markup {
  if (G.history.length < FEWEST_ROWS) return html`<p class="faint small">${t('col.historySoon')}</p>`;
  return html`<canvas class="history-chart" width="${WIDTH}" height="${HEIGHT}" role="img" aria-label="${label}"></canvas>`;
}

/**
 * Needs the canvas of historyChartHtml to stand inside root already, and quietly does nothing
 * without it.
 */
export function drawHistoryChart(root: HTMLElement, metric: HistoryMetric): void {
  const canvas = root.querySelector<HTMLCanvasElement>('.history-chart');
  const pen = canvas?.getContext('2d');
  const { history } = G;
  if (!canvas || !pen || history.length < FEWEST_ROWS) return;
  // A lost context comes back blank. Assigning the property, instead of adding a listener, leaves
  // one handler however often the chart is drawn.
  canvas.oncontextrestored = () => drawHistoryChart(root, metric);
  const powers = realPlayers();
  // A power absent from a row counts as 0, so each line has one value per row and shares its x
  // positions with the others.
  const lines = powers.map(({ id }) =>
    history.map(({ rows }) => rows.find((row) => row.id === id)?.[metric] ?? 0),
  );
  // At least 1, so that a chart of zeros doesn't divide by zero.
  const most = Math.max(1, ...lines.flat());
  pen.clearRect(0, 0, WIDTH, HEIGHT);
  drawFrame(pen, most, history);
  pen.lineJoin = 'round';
  for (const [place, { id, alive, color }] of powers.entries()) {
    pen.lineWidth = id === моёМесто() ? 3 : 1.6;
    pen.globalAlpha = alive ? 1 : 0.35;
    pen.strokeStyle = color;
    pen.beginPath();
    for (const [i, value] of lines[place].entries()) {
      // The first row lands on x = 26 and the last on 26 + 608 = 634. On the height, 0 lies at y =
      // 294 and the greatest value at 26.
      const x = MARGIN + ((WIDTH - MARGIN - 6) * i) / (history.length - 1);
      pen.lineTo(x, HEIGHT - MARGIN - ((HEIGHT - 2 * MARGIN) * value) / most);
    }
    pen.stroke();
  }
  // The context keeps its state between drawings: a fallen power drawn last would otherwise fade
  // the next frame.
  pen.globalAlpha = 1;
}

function drawFrame(pen: CanvasRenderingContext2D, most: number, history: readonly HistoryRow[]): void {
  pen.strokeStyle = 'rgba(255, 255, 255, 0.18)';
  pen.lineWidth = 1;
  pen.beginPath();
  pen.moveTo(MARGIN, HEIGHT - MARGIN);
  pen.lineTo(WIDTH - 4, HEIGHT - MARGIN);
  pen.stroke();
  pen.fillStyle = 'rgba(255, 255, 255, 0.6)';
  pen.font = '16px monospace';
  pen.textAlign = 'left';
  pen.fillText(String(most), 2, MARGIN + 4);
  pen.fillText('0', 2, HEIGHT - MARGIN + 4);
  pen.fillText(String(history[0].year), MARGIN, HEIGHT - 6);
  pen.textAlign = 'right';
  pen.fillText(String(history.at(-1)!.year), WIDTH - 4, HEIGHT - 6);
}
