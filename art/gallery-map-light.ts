import { _к3Программа, staticBuffer } from '../src/map/gpu/programs';
import { MESH_FRAGMENT, MESH_VERTEX } from '../src/map/gpu/shader-sources';
import type { ModelHandle } from '../src/render3d';
import { _байтыИзBase64 } from '../src/render3d/base64';
import { readMeshBlob } from '../src/render3d/mesh-blob';

/**
 * The same ships as the map and the battles draw them: in the map's shader, from afar, on several
 * courses, before dark space and before a bright star. Its figures tell where a fleet burns out, where it
 * is too dark, and which of its hulls can't be told apart.
 */
/** Each ship's pictures: `size course x y isBeforeStar`. */
const PICTURES = [
  [200, 0.5, 0, 0, 0],
  [200, 3.7, 200, 0, 0],
  [60, 0, 400, 140, 0],
  [60, 2, 460, 140, 0],
  [60, 3.5, 400, 80, 0],
  [60, 5, 460, 80, 0],
  [24, 0, 400, 56, 0],
  [24, 2.4, 424, 56, 0],
  [60, 0, 400, 0, 1],
  [60, 2, 460, 0, 1],
] as const;
const COURSES = [0, 1, 2, 3, 4, 5] as const;
const WIDTH = 524;
const MAP_TILT = 0.8;
const ROW = 204;
const COLUMNS = 3;
const MASK = 64;
const TOO_ALIKE = 0.65;

interface Mesh {
  readonly name: string;
  readonly count: number;
  readonly buffers: Readonly<Record<'aP' | 'aN' | 'aC' | 'aG', WebGLBuffer>>;
  readonly centre: readonly number[];
  readonly scale: number;
  readonly lean: number;
}

interface Stage {
  readonly gl: WebGLRenderingContext;
  readonly program: ReturnType<typeof meshProgram>;
}

interface Place {
  readonly x: number;
  readonly y: number;
  readonly size: number;
}

export async function mapLightSheet(models: readonly ModelHandle[]): Promise<string> {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [WIDTH * COLUMNS, Math.ceil(models.length / COLUMNS) * ROW];
  const gl = canvas.getContext('webgl', { antialias: true, preserveDrawingBuffer: true })!;
  const stage = { gl, program: meshProgram(gl) };
  const meshes = await Promise.all(models.map((model) => load(gl, model)));

  gl.enable(gl.SCISSOR_TEST);
  meshes.forEach((mesh, i) => {
    const [left, low] = [(i % COLUMNS) * WIDTH, canvas.height - (Math.floor(i / COLUMNS) + 1) * ROW];
    for (const [size, course, x, y, isBeforeStar] of PICTURES) {
      const sky = isBeforeStar ? BRIGHT_STAR : DARK_SKY;
      draw(stage, mesh, { x: left + x, y: low + y, size }, sky, course, MAP_TILT);
    }
  });
  const picture = canvas.toDataURL('image/png');
  report(stage, meshes);
  return picture;
}

const DARK_SKY = [0.03, 0.045, 0.09] as const;
const BRIGHT_STAR = [1, 0.93, 0.74] as const;

function meshProgram(gl: WebGLRenderingContext) {
  return _к3Программа(gl, MESH_VERTEX, MESH_FRAGMENT, ['aP', 'aN', 'aC', 'aG'], ['uVP', 'uM', 'uR', 'uDim']);
}

async function load(gl: WebGLRenderingContext, model: ModelHandle): Promise<Mesh> {
  const { файл, масштаб, осьZ, переворот, крен = 0 } = model.паспорт();
  const text = await (await fetch(файл!)).text();
  const blob = readMeshBlob(_байтыИзBase64(text.slice(text.indexOf("'") + 1, text.lastIndexOf("'"))))!;
  const centre = [0, 1, 2].map((axis) => {
    let [low, high] = [Infinity, -Infinity];
    for (let i = axis; i < blob.positions.length; i += 3) {
      low = Math.min(low, blob.positions[i]!);
      high = Math.max(high, blob.positions[i]!);
    }
    return (low + high) / 2;
  });
  const buffer = (data: ArrayBufferView) =>
    staticBuffer(
      gl,
      gl.ARRAY_BUFFER,
      Uint8Array.from(new Uint8Array(data.buffer, data.byteOffset, data.byteLength)),
    );
  return {
    name: model.состояние().имя,
    count: blob.count,
    buffers: {
      aP: buffer(blob.positions),
      aN: buffer(blob.normals),
      aC: buffer(blob.colours),
      aG: buffer(blob.glow),
    },
    centre,
    scale: масштаб,
    lean: осьZ ? (переворот ? 1 : -1) * (Math.PI / 2) : крен,
  };
}

function draw(
  { gl, program: { п, а, ф } }: Stage,
  mesh: Mesh,
  { x, y, size }: Place,
  sky: readonly [number, number, number],
  course: number,
  tilt: number,
): void {
  gl.viewport(x, y, size, size);
  gl.scissor(x, y, size, size);
  gl.clearColor(...sky, 1);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  gl.enable(gl.DEPTH_TEST);
  gl.useProgram(п);
  const [s, c] = [Math.sin(tilt), Math.cos(tilt)];
  gl.uniformMatrix4fv(ф.uVP, false, [1, 0, 0, 0, 0, s, -0.1 * c, 0, 0, -c, -0.1 * s, 0, 0, 0, 0, 1]);
  gl.uniform1f(ф.uDim, 1);
  const turn = Math.PI - course;
  const [sh, ch, sl, cl] = [Math.sin(turn), Math.cos(turn), Math.sin(mesh.lean), Math.cos(mesh.lean)];
  const turned = [ch, 0, -sh, sh * sl, cl, ch * sl, sh * cl, -sl, ch * cl];
  const k = mesh.scale;
  const at = [0, 1, 2].map(
    (row) => -k * mesh.centre.reduce((sum, value, column) => sum + value * turned[column * 3 + row]!, 0),
  );
  const placed = [0, 1, 2].flatMap((column) => [
    ...turned.slice(column * 3, column * 3 + 3).map((value) => value * k),
    0,
  ]);
  gl.uniformMatrix4fv(ф.uM, false, [...placed, ...at, 1]);
  gl.uniformMatrix3fv(ф.uR, false, turned);
  const inputs = [
    ['aP', 3, gl.FLOAT],
    ['aN', 3, gl.UNSIGNED_BYTE],
    ['aC', 3, gl.UNSIGNED_BYTE],
    ['aG', 1, gl.UNSIGNED_BYTE],
  ] as const;
  for (const [name, width, type] of inputs) {
    gl.bindBuffer(gl.ARRAY_BUFFER, mesh.buffers[name]);
    gl.enableVertexAttribArray(а[name]);
    gl.vertexAttribPointer(а[name], width, type, type !== gl.FLOAT, 0, 0);
  }
  gl.drawArrays(gl.TRIANGLES, 0, mesh.count);
}

function report(stage: Stage, meshes: readonly Mesh[]): void {
  const masks = meshes.map((mesh) => {
    const pixels = COURSES.map((course) => pixelsOf(stage, mesh, course, MAP_TILT)).flatMap((list) => [
      ...list,
    ]);
    const ship: number[][] = [];
    for (let i = 0; i < pixels.length; i += 4) {
      const colour = pixels.slice(i, i + 3);
      if (colour.some((value) => value > 0)) ship.push(colour);
    }
    const white = ship.filter((colour) => Math.min(...colour) >= 250).length / ship.length;
    const mean = ship.reduce((sum, [r, g, b]) => sum + (r! + g! + b!) / 3, 0) / ship.length;
    console.log(
      `${mesh.name}: ${mesh.count} vertices, mean ${mean.toFixed(0)}, white ${(white * 100).toFixed(1)} %`,
    );
    const above = pixelsOf(stage, mesh, 0, 0);
    return Array.from(
      { length: MASK * MASK },
      (_, i) => above[4 * i]! + above[4 * i + 1]! + above[4 * i + 2]! > 0,
    );
  });
  masks.forEach((mine, i) => {
    masks.slice(0, i).forEach((other, j) => {
      const both = mine.filter((inside, at) => inside && other[at]).length;
      const either = mine.filter((inside, at) => inside || other[at]).length;
      if (both / either > TOO_ALIKE)
        console.log(`alike: ${meshes[i]!.name} and ${meshes[j]!.name}: ${(both / either).toFixed(2)}`);
    });
  });
}

function pixelsOf(stage: Stage, mesh: Mesh, course: number, tilt: number): Uint8Array {
  const pixels = new Uint8Array(MASK * MASK * 4);
  draw(stage, mesh, { x: 0, y: 0, size: MASK }, [0, 0, 0], course, tilt);
  stage.gl.readPixels(0, 0, MASK, MASK, stage.gl.RGBA, stage.gl.UNSIGNED_BYTE, pixels);
  return pixels;
}
