/** Whether the processor draws in place of a graphics card: scenes are then drawn lighter, or flat. */
import { _к3 } from './map-gpu-state';

let answer: boolean | undefined;

/** Asked only once the map has its context: the answer is kept. */
export function _б3Слабый(): boolean {
  answer ??= /swiftshader|llvmpipe|software/i.test(rendererName());
  return answer;
}

function rendererName(): string {
  try {
    const gl = _к3.gl!;
    const info = gl.getExtension('WEBGL_debug_renderer_info');
    return String(gl.getParameter(info ? info.UNMASKED_RENDERER_WEBGL : gl.RENDERER));
  } catch {
    return '';
  }
}
