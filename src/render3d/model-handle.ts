import { _байтыИзBase64 } from './base64';
import {
  _всеМодели,
  _общаяПрограмма,
  _общийГЛ,
  _общийХолст,
  _уМvp,
  forgetMatrixPlace,
  общийКонтекст,
} from './engine-context';
import { noteInJournal } from './engine-host';
import {
  INSPECTION_LIMIT,
  КАРТА_НАКЛОН,
  КОРАБЛЬ_РАЗМЕР,
  КОРАБЛЬ_УГЛОВ,
  МЕЛКИЙ_РАЗМЕР,
  МЕЛКИХ_УГЛОВ,
} from './engine-limits';
import { контекст2D } from './helper-canvas';
import { type MeshBlob, readMeshBlob } from './mesh-blob';
import { _забытьКадрыМодели, _отметитьКадр, _отметитьМодель, type CachedModel } from './model-caches';
import { _взятьПоИмени, _загрузитьФайл, _освободитьДанные } from './model-files';
import { noseDirection, USUAL_TILT, корабльМатрица } from './model-matrix';
import { type ModelMeasure, measureModel, type Nozzle } from './nozzles';

export interface ModelSource {
  readonly файл: string;
  /** The name under which the file leaves its text. */
  readonly имя: string;
  /** Roll about the nose axis, for hulls built with the deck toward +Z. */
  readonly крен?: number;
}

/** Registration data, known before any file is loaded; other GPU contexts place the mesh by it. */
export interface ModelPassport {
  readonly имя: string | undefined;
  readonly файл: string | undefined;
  readonly масштаб: number;
  readonly крен: number;
  readonly осьZ: boolean;
  readonly доворот: number;
  readonly переворот: boolean;
}

export interface ModelState {
  имя: string;
  готов: boolean;
  сломан: boolean;
  ждёмФайл: boolean;
  вершин: number;
  размах: number;
  осьZ: boolean;
  вСкладе: number;
}

/** Every picture is null until the model's file has come; ask again at the next drawing. */
export interface ModelHandle extends CachedModel {
  /** The cached small frame nearest to the angle. A ship heading a on screen shows at π − a. */
  (угол: number): HTMLCanvasElement | null;
  /** A small frame at exactly this angle; the next call overwrites the canvas. */
  плавно(угол: number, наклон?: number): HTMLCanvasElement | null;
  /** The whole model filling a square; the canvas is the engine's own, so copy it at once. */
  осмотр(поворот: number, наклон?: number, приближение?: number, сторона?: number): HTMLCanvasElement | null;
  /** Where the nose points in that inspection render, in degrees clockwise from the right. */
  уголНоса(поворот: number, наклон?: number): number;
  паспорт(): ModelPassport;
  сопла(): readonly Nozzle[];
  корма(): number;
  состояние(): ModelState;
  readonly ждётФайл: boolean;
  сброс(): void;
}

interface VertexField {
  readonly attribute: 'aPos' | 'aNorm' | 'aColor' | 'aGlow';
  readonly buffer: WebGLBuffer | null;
  readonly components: number;
  readonly normalised: boolean;
  readonly type: number;
}

const UNMEASURED: ModelMeasure = { размах: 1, сопла: [], кормаX: 0.5 };
/** The extent of a model takes this share of the half-frame in an inspection render. */
const INSPECTION_FILL = 0.7;
/** Another reader may take a text first; a file that leaves none time after time is broken. */
const FRUITLESS_LOADS = 3;
const FRAME_STEP = (2 * Math.PI) / МЕЛКИХ_УГЛОВ;

export function создатьКорабль(
  name: string,
  source: ModelSource | (() => string),
  масштаб: number,
  осьZ = false,
  доворот = 0,
  переворот = false,
): ModelHandle {
  const record = typeof source === 'function' ? undefined : source;
  const крен = record?.крен ?? 0;
  const frameTilt = name.includes('станция') ? USUAL_TILT : КАРТА_НАКЛОН;
  const склад: (HTMLCanvasElement | undefined)[] = new Array(КОРАБЛЬ_УГЛОВ).fill(undefined);
  let готов = false;
  let сломан = false;
  let ждёмФайл = false;
  let fruitless = 0;
  let вершин = 0;
  let measure = UNMEASURED;
  let буферы: readonly VertexField[] | undefined;
  let smooth: HTMLCanvasElement | undefined;

  /** Brings the model one step nearer to being drawn: asks for its file, or uploads what has come. */
  function завести(): boolean {
    if (готов) return true;
    if (сломан || ждёмФайл) return false;
    const gl = общийКонтекст();
    if (!gl) return false;
    const text = record ? _взятьПоИмени(record.имя) : (source as () => string)();
    if (text) upload(gl, text);
    else if (record) askForFile(record);
    else сломан = true;
    return готов;
  }

  function askForFile(from: ModelSource): void {
    if (fruitless >= FRUITLESS_LOADS) {
      console.warn(`корабль ${name}: в файле нет данных`);
      сломан = true;
      return;
    }
    noteInJournal('модель', 'данных ещё нет', { файл: from.файл, имя: from.имя });
    ждёмФайл = true;
    _загрузитьФайл(from.файл, (arrived) => {
      ждёмФайл = false;
      fruitless++;
      if (!arrived) сломан = true;
    });
  }

  function upload(gl: WebGLRenderingContext, text: string): void {
    try {
      const mesh = readMeshBlob(_байтыИзBase64(text));
      if (!mesh) throw new Error('данные короче обещанного');
      буферы = uploadMesh(gl, mesh);
      measure = measureModel(mesh.positions, mesh.glow, крен, доворот);
      вершин = mesh.count;
      готов = true;
      fruitless = 0;
      _отметитьМодель(кадр);
      if (record) _освободитьДанные(record.имя, record.файл);
      noteInJournal('модель', 'собрана', { имя: name, вершин });
    } catch (failure) {
      console.warn(`корабль ${name}: не завёлся`, failure);
      сломан = true;
    }
  }

  /** Draws into the lower left `side` of the engine's canvas; false when there is nothing to draw with. */
  function draw(side: number, matrix: Float32Array): boolean {
    const gl = общийКонтекст();
    if (!gl || !_общаяПрограмма || !буферы) return false;
    gl.viewport(0, 0, side, side);
    gl.clearColor(0, 0, 0, 0);
    gl.clearDepth(1);
    gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
    _отметитьМодель(кадр);
    bind(gl, _общаяПрограмма, буферы);
    gl.uniformMatrix4fv(_уМvp(gl), false, matrix);
    gl.drawArrays(gl.TRIANGLES, 0, вершин - (вершин % 3));
    return true;
  }

  function drawSmall(угол: number, наклон: number, target?: HTMLCanvasElement): HTMLCanvasElement | null {
    const side = Math.min(МЕЛКИЙ_РАЗМЕР, _общийХолст?.width ?? МЕЛКИЙ_РАЗМЕР);
    const matrix = корабльМатрица(угол, масштаб, наклон, осьZ, переворот, крен);
    return draw(side, matrix) ? copyCorner(_общийХолст!, side, target) : null;
  }

  const кадр = ((угол: number) => {
    if (!завести()) return null;
    const steps = Math.floor((угол + доворот) / FRAME_STEP + 0.5) % МЕЛКИХ_УГЛОВ;
    const slot = steps < 0 ? steps + МЕЛКИХ_УГЛОВ : steps;
    const frame = склад[slot] ?? drawSmall(slot * FRAME_STEP, frameTilt);
    if (!frame) return null;
    склад[slot] = frame;
    _отметитьКадр(кадр, slot);
    return frame;
  }) as ModelHandle;

  кадр.плавно = (угол, наклон) => {
    if (!завести()) return null;
    const frame = drawSmall(угол + доворот, наклон || frameTilt, smooth);
    if (frame) smooth = frame;
    return frame;
  };

  кадр.осмотр = (поворот, наклон, приближение, сторона) => {
    if (!завести() || !_общийХолст) return null;
    const wanted = Math.round(сторона || КОРАБЛЬ_РАЗМЕР);
    const side = Math.min(INSPECTION_LIMIT, Math.max(КОРАБЛЬ_РАЗМЕР, wanted));
    if (_общийХолст.width !== side) _общийХолст.width = _общийХолст.height = side;
    const scale = (INSPECTION_FILL / measure.размах) * (приближение || 1);
    const matrix = корабльМатрица(поворот + доворот, scale, наклон, осьZ, переворот, крен);
    return draw(side, matrix) ? _общийХолст : null;
  };

  // The render adds `доворот` to bring the real nose onto −X, so it plays no part here.
  кадр.уголНоса = (поворот, наклон) =>
    noseDirection(корабльМатрица(поворот, 1, наклон, осьZ, переворот, крен));

  кадр.паспорт = () => ({
    имя: record?.имя,
    файл: record?.файл,
    масштаб,
    крен,
    осьZ,
    доворот,
    переворот,
  });
  кадр.сопла = () => measure.сопла;
  кадр.корма = () => measure.кормаX;
  Object.defineProperty(кадр, 'ждётФайл', { get: () => ждёмФайл });
  кадр.состояние = () => ({
    имя: name,
    готов,
    сломан,
    ждёмФайл,
    вершин,
    размах: Math.round(measure.размах * 100) / 100,
    осьZ,
    вСкладе: склад.filter(Boolean).length,
  });

  кадр.сброс = () => {
    forgetMatrixPlace();
    кадр.освободитьБуферы();
    сломан = false;
    fruitless = 0;
    склад.fill(undefined);
    _забытьКадрыМодели(кадр);
  };
  кадр.освободитьБуферы = () => {
    if (!_общийГЛ?.isContextLost()) for (const field of буферы ?? []) _общийГЛ?.deleteBuffer(field.buffer);
    буферы = undefined;
    готов = false;
  };
  кадр.забытьКадр = (slot) => {
    склад[slot] = undefined;
  };

  _всеМодели.push(кадр);
  return кадр;
}

function uploadMesh(gl: WebGLRenderingContext, mesh: MeshBlob): VertexField[] {
  const поле = (
    attribute: VertexField['attribute'],
    data: Float32Array<ArrayBuffer> | Uint8Array<ArrayBuffer>,
    components: number,
  ): VertexField => {
    const buffer = gl.createBuffer();
    gl.bindBuffer(gl.ARRAY_BUFFER, buffer);
    gl.bufferData(gl.ARRAY_BUFFER, data, gl.STATIC_DRAW);
    const floats = data instanceof Float32Array;
    return { attribute, buffer, components, normalised: !floats, type: floats ? gl.FLOAT : gl.UNSIGNED_BYTE };
  };
  return [
    поле('aPos', mesh.positions, 3),
    поле('aNorm', mesh.normals, 3),
    поле('aColor', mesh.colours, 3),
    поле('aGlow', mesh.glow, 1),
  ];
}

function bind(gl: WebGLRenderingContext, program: WebGLProgram, fields: readonly VertexField[]): void {
  gl.useProgram(program);
  for (const field of fields) {
    const place = gl.getAttribLocation(program, field.attribute);
    if (place < 0) continue;
    gl.bindBuffer(gl.ARRAY_BUFFER, field.buffer);
    gl.enableVertexAttribArray(place);
    gl.vertexAttribPointer(place, field.components, field.type, field.normalised, 0, 0);
  }
}

/** The drawing buffer doesn't outlive the turn, so the frame moves to a canvas in main memory at once. */
function copyCorner(from: HTMLCanvasElement, side: number, target?: HTMLCanvasElement): HTMLCanvasElement {
  const canvas = target ?? document.createElement('canvas');
  if (canvas.width !== side || canvas.height !== side) canvas.width = canvas.height = side;
  const surface = контекст2D(canvas);
  surface.clearRect(0, 0, side, side);
  surface.drawImage(from, 0, from.height - side, side, side, 0, 0, side, side);
  return canvas;
}
