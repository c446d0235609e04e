/**
 * Ship models inside the 3D scenes. The model engine has a context of its own, so the map keeps
 * vertex buffers of the same model files here.
 */
import {
  _байтыИзBase64,
  _взятьПоИмени,
  _загрузитьФайл,
  _освободитьДанные,
  type ModelHandle,
  readMeshBlob,
} from '../../render3d';
import { host } from '../../rules/host';
import { _к3, JOURNAL_SOURCE } from './map-gpu-state';
import type { MapMesh, SceneCamera } from './map-records';
import { staticBuffer } from './programs';
import type { Vector } from './vectors';

export interface ShipModelMatrix {
  м: Float32Array;
  /** The rotation alone, for the normals. */
  р: Float32Array;
}

/** Ships float over the ring or route that marks their place. */
export const SHIP_LIFT = 3;
/** The width of the model engine's map frame of a model of size 1. */
export const MODEL_FRAME_WIDTH = 2.05;

/** Another reader of a file may let its text go first. */
const LOADS = 3;

/** One placement, filled anew by every call that isn't given another. */
const placement: ShipModelMatrix = { м: new Float32Array(16), р: new Float32Array(9) };

/** Of the next model. */
const pose = { x: 0, y: 0, z: 0, heading: 0, bank: 0, size: 0, pitch: 0 };
const cut = { heading: 0, heat: 0 };

let boundMesh: MapMesh | null = null;

/** The mesh when it is ready; the first call starts the loading. */
export function _к3Сетка(model: ModelHandle | null | undefined): MapMesh | null {
  if (!model) return null;
  const known = _к3.сетки.get(model);
  if (known) return known.готова ? known : null;
  const mesh: MapMesh = { готова: false, беда: false, центр: [0, 0, 0], n: 0 };
  _к3.сетки.set(model, mesh);
  const passport = model.паспорт?.();
  if (!passport?.имя) {
    mesh.беда = true;
    return null;
  }
  mesh.п = passport;
  build(model, mesh, passport.имя, passport.файл, LOADS);
  return null;
}

/** The box's middle comes to the point. `size` × 2.05 is the width of the engine's map frame that it fills. */
export function _к3МатрицаКорабля(
  mesh: MapMesh,
  x: number,
  y: number,
  z: number,
  heading: number,
  bank: number,
  size: number,
  pitch = 0,
  into?: ShipModelMatrix,
): ShipModelMatrix {
  pose.x = x;
  pose.y = y;
  pose.z = z;
  pose.heading = heading;
  pose.bank = bank;
  pose.size = size;
  pose.pitch = pitch;
  return placeByPose(mesh, into);
}

function placeByPose(mesh: MapMesh, into = placement): ShipModelMatrix {
  const { heading, bank, pitch } = pose;
  const { масштаб, крен = 0, осьZ, доворот = 0, переворот } = mesh.п!;
  const k = (масштаб * pose.size * MODEL_FRAME_WIDTH) / 2;
  const turn = Math.PI - heading + доворот;
  const tilt = осьZ ? (переворот ? Math.PI / 2 : -Math.PI / 2) : крен;
  const ct = Math.cos(tilt);
  const st = Math.sin(tilt);
  const cb = Math.cos(turn);
  const sb = Math.sin(turn);
  const R = into.р;
  R[0] = cb;
  R[1] = 0;
  R[2] = -sb;
  R[3] = sb * st;
  R[4] = ct;
  R[5] = cb * st;
  R[6] = sb * ct;
  R[7] = -st;
  R[8] = cb * ct;
  const along = Math.cos(heading);
  const across = Math.sin(heading);
  if (pitch) turnAbout(R, -across, along, pitch);
  if (bank) turnAbout(R, along, across, bank);
  const M = into.м;
  const [cx, cy, cz] = mesh.центр;
  for (let row = 0; row < 3; row++) {
    M[row] = R[row] * k;
    M[4 + row] = R[3 + row] * k;
    M[8 + row] = R[6 + row] * k;
  }
  M[3] = M[7] = M[11] = 0;
  M[12] = pose.x - M[0] * cx - M[4] * cy - M[8] * cz;
  M[13] = pose.y - M[1] * cx - M[5] * cy - M[9] * cz;
  M[14] = pose.z - M[2] * cx - M[6] * cy - M[10] * cz;
  M[15] = 1;
  return into;
}

export function _к3НарисоватьСетку(mesh: MapMesh, { м, р }: ShipModelMatrix): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.сетка;
  gl.uniformMatrix4fv(ф.uM, false, м);
  gl.uniformMatrix3fv(ф.uR, false, р);
  if (mesh !== boundMesh) bind(gl, mesh);
  gl.drawArrays(gl.TRIANGLES, 0, mesh.n);
}

/** Only one half of the next models is drawn, that of the bow or that of the stern; `heat` is how the wound glows. */
export function cutMesh(
  mesh: MapMesh,
  { р }: ShipModelMatrix,
  heading: number,
  isBow: boolean,
  heat: number,
): void {
  cut.heading = heading;
  cut.heat = heat;
  cutAcross(mesh, р, isBow);
}

function cutAcross(mesh: MapMesh, р: Float32Array, isBow: boolean): void {
  const { heading, heat } = cut;
  const gl = _к3.gl!;
  const { ф } = _к3.пр.сетка;
  const side = isBow ? -1 : 1;
  const along = side * Math.cos(heading);
  const across = side * Math.sin(heading);
  const x = р[0] * along + р[2] * across;
  const y = р[3] * along + р[5] * across;
  const z = р[6] * along + р[8] * across;
  const [cx, cy, cz] = mesh.центр;
  gl.uniform4f(ф.uCut, x, y, z, x * cx + y * cy + z * cz);
  gl.uniform1f(ф.uHeat, heat);
}

export function drawWholeMeshes(): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.сетка;
  gl.uniform4f(ф.uCut, 0, 0, 0, 0);
  gl.uniform1f(ф.uHeat, 0);
}

export function _к3ВключитьСетки(camera: SceneCamera): void {
  const gl = _к3.gl!;
  const { п, ф } = _к3.пр.сетка;
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  gl.useProgram(п);
  gl.uniformMatrix4fv(ф.uVP, false, camera.vp);
  gl.uniform1f(ф.uDim, 1);
  boundMesh = null;
}

export function _к3ВыключитьСетки(): void {
  const gl = _к3.gl!;
  const { а } = _к3.пр.сетка;
  if (а.aN >= 0) gl.disableVertexAttribArray(а.aN);
  if (а.aC >= 0) gl.disableVertexAttribArray(а.aC);
  if (а.aG >= 0) gl.disableVertexAttribArray(а.aG);
  boundMesh = null;
}

function build(
  model: ModelHandle,
  mesh: MapMesh,
  name: string,
  file: string | undefined,
  loads: number,
): void {
  const text = _взятьПоИмени(name);
  if (text) {
    upload(mesh, text, name, file);
    return;
  }
  if (!file || !loads) {
    mesh.беда = true;
    return;
  }
  _загрузитьФайл(file, (arrived) => {
    // A lost context has emptied the cache: whoever needs the model now has asked again.
    if (_к3.сетки.get(model) !== mesh) return;
    if (arrived) build(model, mesh, name, file, loads - 1);
    else mesh.беда = true;
  });
}

function upload(mesh: MapMesh, text: string, name: string, file: string | undefined): void {
  const gl = _к3.gl!;
  try {
    const blob = readMeshBlob(_байтыИзBase64(text));
    if (!blob) throw new Error('данные короче обещанного');
    mesh.центр = middleOf(blob.positions);
    mesh.б = {
      aP: staticBuffer(gl, gl.ARRAY_BUFFER, blob.positions),
      aN: staticBuffer(gl, gl.ARRAY_BUFFER, blob.normals),
      aC: staticBuffer(gl, gl.ARRAY_BUFFER, blob.colours),
      aG: staticBuffer(gl, gl.ARRAY_BUFFER, blob.glow),
    };
    mesh.n = blob.count;
    mesh.готова = true;
    _освободитьДанные(name, file);
  } catch (error) {
    mesh.беда = true;
    host.зап?.(JOURNAL_SOURCE, `модель ${name}: ${(error as Error).message}`);
  }
}

function middleOf(positions: Float32Array): Vector {
  const middle: Vector = [0, 0, 0];
  for (let axis = 0; axis < 3; axis++) {
    let least = Number.POSITIVE_INFINITY;
    let most = Number.NEGATIVE_INFINITY;
    for (let i = axis; i < positions.length; i += 3) {
      if (positions[i] < least) least = positions[i];
      if (positions[i] > most) most = positions[i];
    }
    middle[axis] = most >= least ? (least + most) / 2 : 0;
  }
  return middle;
}

/** Fleets of one model follow each other, and keep its buffers bound. */
function bind(gl: WebGLRenderingContext, mesh: MapMesh): void {
  const { а } = _к3.пр.сетка;
  const { aP, aN, aC, aG } = mesh.б!;
  point(gl, а.aP, aP, 3, gl.FLOAT);
  point(gl, а.aN, aN, 3, gl.UNSIGNED_BYTE);
  point(gl, а.aC, aC, 3, gl.UNSIGNED_BYTE);
  point(gl, а.aG, aG, 1, gl.UNSIGNED_BYTE);
  boundMesh = mesh;
}

function point(
  gl: WebGLRenderingContext,
  place: number,
  buffer: WebGLBuffer,
  size: number,
  type: number,
): void {
  if (place < 0) return;
  gl.bindBuffer(gl.ARRAY_BUFFER, buffer);
  gl.enableVertexAttribArray(place);
  gl.vertexAttribPointer(place, size, type, type !== gl.FLOAT, 0, 0);
}

/** R = A · R, with A the rotation about the level axis (x, 0, z). */
function turnAbout(R: Float32Array, x: number, z: number, angle: number): void {
  const c = Math.cos(angle);
  const s = Math.sin(angle);
  const C = 1 - c;
  for (let column = 0; column < 9; column += 3) {
    const a = R[column];
    const b = R[column + 1];
    const d = R[column + 2];
    R[column] = (c + x * x * C) * a - z * s * b + x * z * C * d;
    R[column + 1] = z * s * a + c * b - x * s * d;
    R[column + 2] = x * z * C * a + x * s * b + (c + z * z * C) * d;
  }
}
