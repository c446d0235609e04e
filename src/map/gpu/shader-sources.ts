/**
 * The programs of every 3D scene. ASCII only, also in comments: one other character and the
 * whole map is gone. Colours leave premultiplied.
 */

const BEST_PRECISION = `
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
`;

/**
 * A point is squashed, then turned by uRot, then scaled and moved. The normal is divided by uS
 * instead of multiplied, as a flattened ball needs, so no part of uS may be zero. Spin turns only
 * the direction into the surface picture, before squash and tilt, so the picture goes round the
 * ball's own pole: at uSpin 0.25 the point on +X reads what lay a quarter turn along the map.
 */
export const SPHERE_VERTEX = `
attribute vec3 aP;
uniform mat4 uVP;
uniform vec3 uC;
uniform float uR;
uniform vec3 uS;
uniform mat3 uRot;
uniform float uSpin;
varying vec3 vN;
varying vec3 vW;
varying vec3 vT;
void main() {
  vec3 w = uC + uR * (uRot * (uS * aP));
  vN = uRot * normalize(aP / uS);
  vW = w;
  float turn = 6.2831853 * uSpin;
  float c = cos(turn);
  float s = sin(turn);
  vT = vec3(c * aP.x + s * aP.z, aP.y, c * aP.z - s * aP.x);
  gl_Position = uVP * vec4(w, 1.0);
}`;

/** World points are thousands of units away, beyond what some phones hold in medium precision. */
export const SPHERE_FRAGMENT = `${BEST_PRECISION}uniform samplerCube uTex;
uniform vec3 uTint;
uniform float uTexMix;
uniform float uStar;
uniform vec3 uEye;
uniform vec3 uLight;
uniform float uFill;
uniform float uDim;
varying vec3 vN;
varying vec3 vW;
varying vec3 vT;
void main() {
  vec3 n = normalize(vN);
  vec3 v = normalize(uEye - vW);
  float mu = max(0.0, dot(n, v));
  // Near the edge the surface is seen at a slant, and the copy that suits its short way would smear the long one.
  float sharper = 0.8 * log2(max(0.2, mu));
  vec3 base = mix(uTint, textureCube(uTex, vT, sharper).rgb, uTexMix);
  vec3 c;
  if (uStar > 0.5) {
    float rim = 1.0 - mu;
    c = base * (0.50 + 0.80 * pow(mu, 0.55)) + uTint * 0.35 * rim * rim;
  } else {
    float d = max(0.0, dot(n, normalize(uLight - vW)));
    float rim = 1.0 - mu;
    float fill = uFill * mu * (1.0 - d);
    c = base * (0.06 + 1.05 * d + fill) + uTint * 0.22 * rim * rim * rim;
  }
  gl_FragColor = vec4(c * uDim, 1.0);
}`;

/** One side of a cube, painted from a flat map of the ball. */
export const CUBE_VERTEX = `
attribute vec2 aQ;
uniform mat3 uSide;
uniform float uReach;
varying vec3 vD;
void main() {
  vD = uSide * vec3(uReach * aQ, 1.0);
  gl_Position = vec4(aQ, 0.0, 1.0);
}`;

/**
 * Turns a direction into a place on the flat map; only ratios count, so vD needs no normalizing.
 * Down runs from 0 at +Y through 0.5 at the equator to 1 at -Y. Turn runs from -0.5 to 0.5, so
 * half of the ball counts on the picture repeating sideways.
 */
export const CUBE_FRAGMENT = `${BEST_PRECISION}uniform sampler2D uTex;
varying vec3 vD;
void main() {
  float turn = atan(-vD.z, vD.x) / 6.2831853;
  float down = atan(length(vD.xz), vD.y) / 3.1415927;
  gl_FragColor = vec4(texture2D(uTex, vec2(turn, down)).rgb, 1.0);
}`;

/**
 * The quad is spread along uRt and uUp, given in world space, so it faces the viewer when those
 * are the camera's own right and up. With unit vectors uS is the distance from the centre to where
 * vQ has length 1.
 */
export const GLOW_VERTEX = `
attribute vec2 aQ;
uniform mat4 uVP;
uniform vec3 uC;
uniform float uS;
uniform vec3 uRt;
uniform vec3 uUp;
varying vec2 vQ;
void main() {
  vQ = aQ;
  gl_Position = uVP * vec4(uC + (aQ.x * uRt + aQ.y * uUp) * uS, 1.0);
}`;

/**
 * Halo, ring and honeycomb shell all fade to nothing at distance 1, or the corners of the quad
 * would show. uRing blends halo into ring, while uHex above 0.5 replaces both. The shell's cells
 * shrink toward the rim as on a dome: the divisor falls from 1.15 in the middle to 0.30 at the
 * edge. Alpha is half the strength, so with premultiplied blending the glow adds more light than
 * it hides.
 */
export const GLOW_FRAGMENT = `
precision mediump float;
uniform vec3 uCol;
uniform float uK;
uniform float uRing;
uniform float uHex;
varying vec2 vQ;
void main() {
  float d = length(vQ);
  float halo = (0.85 * exp(-5.0 * d * d) + 0.6 * exp(-18.0 * d * d)) * (1.0 - smoothstep(0.75, 1.0, d));
  float e = 10.0 * (d - 0.86);
  float ring = (exp(-e * e) + 0.12 * (1.0 - smoothstep(0.80, 0.90, d))) * (1.0 - smoothstep(0.96, 1.0, d));
  float a = halo * (1.0 - uRing) + ring * uRing;
  if (uHex > 0.5) {
    float z = sqrt(max(0.0, 1.0 - d * d));
    vec2 g = 5.0 * vQ / max(0.30, 0.85 * z + 0.30);
    vec2 r = vec2(1.0, 1.73);
    vec2 h = r * 0.5;
    vec2 A = mod(g, r) - h;
    vec2 B = mod(g - h, r) - h;
    vec2 cell = abs(dot(A, A) < dot(B, B) ? A : B);
    float edge = smoothstep(0.34, 0.50, max(cell.x, dot(cell, normalize(r))));
    float shell = 1.0 - smoothstep(0.94, 1.0, d);
    float rim = 0.30 + 0.70 * smoothstep(0.10, 0.95, d);
    a = (0.012 + 0.34 * edge) * shell * rim + 0.10 * ring;
  }
  a *= uK;
  gl_FragColor = vec4(uCol * a, a * 0.5);
}`;

/**
 * The cloud pattern is tied to the world, not to the shape or the screen: it repeats every 420
 * units, and height plays no part, so neighbouring shapes continue one pattern. The colour goes
 * through as given, and the fragment program multiplies it by alpha, so corners must not be
 * premultiplied.
 */
export const FLAT_VERTEX = `
attribute vec3 aP;
attribute vec4 aC;
uniform mat4 uVP;
varying vec4 vC;
varying vec2 vP;
void main() {
  vC = aC;
  vP = aP.xz / 420.0;
  gl_Position = uVP * vec4(aP, 1.0);
}`;

/** For clouds, the colour gathers into drifting wisps with gaps between them. */
export const FLAT_FRAGMENT = `${BEST_PRECISION}uniform sampler2D uTex;
uniform bool uCloud;
uniform float uDrift;
varying vec4 vC;
varying vec2 vP;
void main() {
  vec4 c = vC;
  if (uCloud) {
    float bank = texture2D(uTex, vP + uDrift).r;
    float wisp = texture2D(uTex, 2.3 * vP + vec2(0.9 * bank - uDrift, 0.7 * bank)).r;
    float thick = smoothstep(0.25, 0.78, 0.55 * bank + 0.45 * wisp);
    c.a *= 0.1 + 1.6 * thick;
  }
  gl_FragColor = vec4(c.rgb * c.a, c.a);
}`;

/** What lies beyond the plane uCut is pressed flat onto it: the hull then ends in a torn, hot wall. */
export const MESH_VERTEX = `
attribute vec3 aP;
attribute vec3 aN;
attribute vec3 aC;
attribute float aG;
uniform mat4 uVP;
uniform mat4 uM;
uniform mat3 uR;
uniform vec4 uCut;
uniform float uHeat;
varying vec3 vN;
varying vec3 vC;
varying float vG;
void main() {
  float over = max(0.0, dot(aP, uCut.xyz) - uCut.w);
  float torn = step(0.0001, over);
  vN = uR * (2.0 * aN - 1.0);
  vC = mix(aC, vec3(1.0, 0.42, 0.12), torn * min(1.0, uHeat));
  vG = mix(aG, uHeat, torn);
  gl_Position = uVP * (uM * vec4(aP - (over - 0.12 * min(over, 0.9)) * uCut.xyz, 1.0));
}`;

/**
 * The light has a fixed direction in the world, and the highlight ignores the viewer, so neither
 * shifts with the camera. A face turned straight up gets 0.42 + 0.85 × 0.85, about 1.14 of its
 * colour; one turned straight down keeps 0.26. Glow is added whatever the light, so lamps and torn
 * walls shine on the dark side too, but uDim darkens them with the rest.
 */
export const MESH_FRAGMENT = `
precision mediump float;
uniform float uDim;
varying vec3 vN;
varying vec3 vC;
varying float vG;
void main() {
  vec3 n = normalize(vN);
  float d = max(0.0, dot(n, normalize(vec3(-0.35, 0.85, 0.40))));
  float ambient = 0.26 + 0.16 * (0.5 * n.y + 0.5);
  vec3 c = vC * (ambient + 0.85 * d) + vec3(0.35 * pow(d, 24.0)) + 2.2 * vC * vG;
  gl_FragColor = vec4(c * uDim, 1.0);
}`;
