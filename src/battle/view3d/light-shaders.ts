/** ASCII only: some drivers refuse a shader with any other character, even in a comment. */

export const LIGHT_VERTEX = `
attribute vec3 aP;
attribute vec2 aQ;
attribute vec4 aC;
attribute vec3 aK;
uniform mat4 uVP;
varying vec2 vQ;
varying vec4 vC;
varying vec3 vK;
void main() {
  vQ = aQ;
  vC = aC;
  vK = aK;
  gl_Position = uVP * vec4(aP, 1.0);
}`;

/** The kinds are those of the batch; vK holds kind, age and seed. Colours leave premultiplied. */
export const LIGHT_FRAGMENT = `
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 vQ;
varying vec4 vC;
varying vec3 vK;

float hash(vec2 p) {
  vec3 q = fract(vec3(p.xyx) * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}
float noise(vec2 p) {
  vec2 i = floor(p);
  vec2 f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(
    mix(hash(i), hash(i + vec2(1.0, 0.0)), f.x),
    mix(hash(i + vec2(0.0, 1.0)), hash(i + vec2(1.0, 1.0)), f.x), f.y);
}
float cloud(vec2 p) {
  return 0.55 * noise(p) + 0.29 * noise(2.1 * p + 7.3) + 0.16 * noise(4.3 * p + 3.1);
}

vec4 light(float d) {
  float a = (0.75 * exp(-6.0 * d * d) + 0.5 * exp(-30.0 * d * d)) * (1.0 - smoothstep(0.6, 1.0, d)) * vC.a;
  vec3 c = mix(vC.rgb, vec3(1.0), 0.6 * exp(-26.0 * d * d));
  return vec4(c * a, 0.35 * a);
}
vec4 along(float ends) {
  float x = vQ.x * vQ.x;
  float a = ends * vC.a;
  vec3 c = vC.rgb * 0.8 * exp(-5.0 * x) + vec3(1.0) * exp(-42.0 * x);
  return vec4(c * a * (1.0 - smoothstep(0.7, 1.0, abs(vQ.x))), 0.0);
}
vec4 fire(float d) {
  float age = vK.y;
  float n = cloud(vQ * (3.6 - 1.4 * age) + vK.z + vec2(0.0, -0.5 * age));
  float body = 1.0 - smoothstep(0.42, 0.95, d + 1.1 * (n - 0.5));
  float heat = body * (1.55 - 1.45 * age) + 1.5 * (n - 0.5) - 0.85 * d;
  vec3 c = mix(vec3(0.30, 0.03, 0.01), vec3(1.0, 0.38, 0.06), smoothstep(0.05, 0.45, heat));
  c = mix(c, vec3(1.0, 0.80, 0.38), smoothstep(0.45, 0.80, heat));
  c = mix(c, vec3(1.0, 0.97, 0.88), smoothstep(0.80, 1.10, heat));
  float glow = smoothstep(0.0, 0.35, heat) * (1.0 - smoothstep(0.75, 1.0, age));
  float cover = body * 0.85 * (1.0 - smoothstep(0.45, 1.0, age));
  return vec4(1.15 * c * glow * body + vec3(0.05, 0.045, 0.05) * cover * (1.0 - glow), cover) * vC.a;
}
vec4 smoke(float d) {
  float n = cloud(vQ * 1.7 + vK.z + 0.4 * vK.y);
  float a = (1.0 - smoothstep(0.25, 0.95, d + 0.9 * (n - 0.5))) * vC.a;
  return vec4(vC.rgb * (0.55 + 0.7 * n) * a, a);
}
vec4 ring(float d) {
  float n = noise(vec2(6.0 * atan(vQ.y, vQ.x) / 3.14159 + vK.z, 2.0 * vK.y));
  float e = (d - 0.86) * (d < 0.86 ? 5.5 : 16.0);
  float a = exp(-e * e) * (0.65 + 0.5 * n) * vC.a * (1.0 - smoothstep(0.95, 1.0, d));
  return vec4(vC.rgb * a, 0.0);
}

void main() {
  float kind = vK.x;
  float d = length(vQ);
  if (kind < 0.5) gl_FragColor = light(d);
  else if (kind < 1.5) gl_FragColor = along(pow(0.5 + 0.5 * vQ.y, 1.6) * (1.0 - smoothstep(0.86, 1.0, vQ.y)));
  else if (kind < 2.5) gl_FragColor = along(0.8 + 0.2 * sin(24.0 * vQ.y - vK.y));
  else if (kind < 3.5) gl_FragColor = fire(d);
  else if (kind < 4.5) gl_FragColor = smoke(d);
  else if (kind < 5.5) gl_FragColor = ring(d);
  else {
    float back = 0.5 - 0.5 * vQ.y;
    float wide = mix(0.75, 0.15, back);
    float x = vQ.x / wide;
    float a = exp(-3.5 * x * x) * pow(1.0 - back, 1.5) * smoothstep(0.0, 0.06, back + 0.03) * vC.a;
    gl_FragColor = vec4(mix(vC.rgb, vec3(1.0), 0.85 * exp(-9.0 * x * x) * (1.0 - back)) * a, 0.0);
  }
}`;
