/** Finds the render scale and the spin quality that this machine carries. */

/** Wires `btn-bench` after each drawing of the settings page. */
export function wireBenchmarkButton(): void {}
