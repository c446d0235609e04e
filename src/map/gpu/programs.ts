/** Compiling and linking, and the meshes that every scene shares. */
import {
  CUBE_FRAGMENT,
  CUBE_VERTEX,
  FLAT_FRAGMENT,
  FLAT_VERTEX,
  GLOW_FRAGMENT,
  GLOW_VERTEX,
  MESH_FRAGMENT,
  MESH_VERTEX,
  SPHERE_FRAGMENT,
  SPHERE_VERTEX,
} from './shader-sources';

type Gl = WebGLRenderingContext;

/** A linked program with the places of its inputs: −1 and null for those that the linker dropped. */
export interface ProgramRecord<Attribute extends string = string, Uniform extends string = string> {
  readonly п: WebGLProgram;
  readonly а: Readonly<Record<Attribute, number>>;
  readonly ф: Readonly<Record<Uniform, WebGLUniformLocation | null>>;
}

export interface ScenePrograms {
  /** Textured spheres: stars, worlds, rocks. */
  readonly шар: ProgramRecord<
    'aP',
    | 'uVP'
    | 'uC'
    | 'uR'
    | 'uS'
    | 'uRot'
    | 'uSpin'
    | 'uTex'
    | 'uTint'
    | 'uTexMix'
    | 'uStar'
    | 'uEye'
    | 'uLight'
    | 'uFill'
    | 'uDim'
  >;
  /** Turns flat surface maps into the cubes that spheres wear. */
  readonly cube: ProgramRecord<'aQ', 'uTex' | 'uSide' | 'uReach'>;
  /** Quads that face the camera: glows, shield bubbles, honeycomb shells. */
  readonly свет: ProgramRecord<'aQ', 'uVP' | 'uC' | 'uS' | 'uRt' | 'uUp' | 'uCol' | 'uK' | 'uRing' | 'uHex'>;
  /** The flat batch. */
  readonly плоск: ProgramRecord<'aP' | 'aC', 'uVP' | 'uTex' | 'uCloud' | 'uDrift'>;
  /** Ship meshes. */
  readonly сетка: ProgramRecord<'aP' | 'aN' | 'aC' | 'aG', 'uVP' | 'uM' | 'uR' | 'uDim' | 'uCut' | 'uHeat'>;
}

/** A unit sphere: three floats a vertex. `n` indices draw it plain; those after them draw it smooth, for close views. */
export interface SphereMesh {
  readonly вб: WebGLBuffer;
  readonly иб: WebGLBuffer;
  readonly n: number;
  readonly smooth: number;
}

/** How many edges of a smooth sphere there are to one of the plain. */
const SMOOTHER = 3;

export function makeScenePrograms(gl: Gl): ScenePrograms {
  return {
    шар: _к3Программа(
      gl,
      SPHERE_VERTEX,
      SPHERE_FRAGMENT,
      ['aP'],
      [
        'uVP',
        'uC',
        'uR',
        'uS',
        'uRot',
        'uSpin',
        'uTex',
        'uTint',
        'uTexMix',
        'uStar',
        'uEye',
        'uLight',
        'uFill',
        'uDim',
      ],
    ),
    cube: _к3Программа(gl, CUBE_VERTEX, CUBE_FRAGMENT, ['aQ'], ['uTex', 'uSide', 'uReach']),
    свет: _к3Программа(
      gl,
      GLOW_VERTEX,
      GLOW_FRAGMENT,
      ['aQ'],
      ['uVP', 'uC', 'uS', 'uRt', 'uUp', 'uCol', 'uK', 'uRing', 'uHex'],
    ),
    плоск: _к3Программа(gl, FLAT_VERTEX, FLAT_FRAGMENT, ['aP', 'aC'], ['uVP', 'uTex', 'uCloud', 'uDrift']),
    сетка: _к3Программа(
      gl,
      MESH_VERTEX,
      MESH_FRAGMENT,
      ['aP', 'aN', 'aC', 'aG'],
      ['uVP', 'uM', 'uR', 'uDim', 'uCut', 'uHeat'],
    ),
  };
}

/** Fails with the linker's own words. */
export function _к3Программа<Attribute extends string, Uniform extends string>(
  gl: Gl,
  vertex: string,
  fragment: string,
  attributes: readonly Attribute[],
  uniforms: readonly Uniform[],
): ProgramRecord<Attribute, Uniform> {
  const program = gl.createProgram();
  gl.attachShader(program, _к3Шейдер(gl, gl.VERTEX_SHADER, vertex));
  gl.attachShader(program, _к3Шейдер(gl, gl.FRAGMENT_SHADER, fragment));
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
    throw new Error(gl.getProgramInfoLog(program) ?? 'link');
  }
  const table = <Key extends string, Place>(keys: readonly Key[], find: (key: Key) => Place) =>
    Object.fromEntries(keys.map((key) => [key, find(key)])) as Record<Key, Place>;
  return {
    п: program,
    а: table(attributes, (name) => gl.getAttribLocation(program, name)),
    ф: table(uniforms, (name) => gl.getUniformLocation(program, name)),
  };
}

function _к3Шейдер(gl: Gl, stage: number, source: string): WebGLShader {
  const shader = gl.createShader(stage);
  if (!shader) throw new Error('shader');
  gl.shaderSource(shader, source);
  gl.compileShader(shader);
  if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) {
    throw new Error(gl.getShaderInfoLog(shader) ?? 'compile');
  }
  return shader;
}

/** Poles on the Y axis. */
export function _к3Сфера(gl: Gl, segments: number, rings: number): SphereMesh {
  const vertices: number[] = [];
  for (let ring = 0; ring <= rings * SMOOTHER; ring++) {
    const polar = (Math.PI * ring) / (rings * SMOOTHER);
    for (let segment = 0; segment <= segments * SMOOTHER; segment++) {
      const turn = (2 * Math.PI * segment) / (segments * SMOOTHER);
      const across = Math.sin(polar);
      vertices.push(across * Math.cos(turn), Math.cos(polar), -across * Math.sin(turn));
    }
  }
  const plain = sphereCells(segments * SMOOTHER, rings * SMOOTHER, SMOOTHER);
  const smooth = sphereCells(segments * SMOOTHER, rings * SMOOTHER, 1);
  return {
    вб: staticBuffer(gl, gl.ARRAY_BUFFER, new Float32Array(vertices)),
    иб: staticBuffer(gl, gl.ELEMENT_ARRAY_BUFFER, new Uint16Array([...plain, ...smooth])),
    n: plain.length,
    smooth: smooth.length,
  };
}

/** Two triangles for each cell of a grid whose lines lie `step` vertices apart. */
function sphereCells(segments: number, rings: number, step: number): number[] {
  const indices: number[] = [];
  for (let ring = 0; ring < rings; ring += step) {
    for (let segment = 0; segment < segments; segment += step) {
      const corner = ring * (segments + 1) + segment;
      const below = corner + step * (segments + 1);
      indices.push(corner, below, corner + step, corner + step, below, below + step);
    }
  }
  return indices;
}

/** The corners of the unit quad, a strip of four. */
export function makeQuad(gl: Gl): WebGLBuffer {
  return staticBuffer(gl, gl.ARRAY_BUFFER, new Float32Array([-1, -1, 1, -1, -1, 1, 1, 1]));
}

export function staticBuffer(
  gl: Gl,
  target: number,
  data: Float32Array<ArrayBuffer> | Uint16Array<ArrayBuffer> | Uint8Array<ArrayBuffer>,
): WebGLBuffer {
  const buffer = gl.createBuffer();
  gl.bindBuffer(target, buffer);
  gl.bufferData(target, data, gl.STATIC_DRAW);
  return buffer;
}
