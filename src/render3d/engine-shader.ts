export const ВЕРШ_КОД = `
attribute vec3 aPos;
attribute vec3 aNorm;
attribute vec3 aColor;
attribute float aGlow;
uniform mat4 uMvp;
varying vec3 vNorm;
varying vec3 vColor;
varying float vGlow;
void main() {
  vNorm = aNorm;
  vColor = aColor;
  vGlow = aGlow;
  gl_Position = uMvp * vec4(aPos, 1.0);
}`;

/**
 * Normals are used as stored, 0..1: the models are coloured for this soft light, which is fixed to
 * the model and turns with it.
 */
export const ФРАГ_КОД = `
precision mediump float;
varying vec3 vNorm;
varying vec3 vColor;
varying float vGlow;
void main() {
  vec3 n = normalize(vNorm);
  float key = max(dot(n, normalize(vec3(-0.4, 0.75, 0.5))), 0.0);
  float fill = max(dot(n, normalize(vec3(0.5, -0.3, -0.6))), 0.0);
  float lit = 0.30 + 0.85 * key + 0.22 * fill;
  float specular = 0.55 * pow(key, 26.0);
  gl_FragColor = vec4(vColor * lit + vec3(specular) + vColor * vGlow * 2.2, 1.0);
}`;
