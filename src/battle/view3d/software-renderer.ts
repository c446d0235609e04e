/** Whether the processor draws in place of a graphics card: scenes are then drawn lighter. */
import { _к3 } from '../../map/gpu/map-gpu-state';
import { _б3 } from './view-state';

/** Asked only once the map has its context: the answer is kept. */
export function _б3Слабый(): boolean {
  _б3.слабый ??= /swiftshader|llvmpipe|software/i.test(rendererName());
  return _б3.слабый;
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
