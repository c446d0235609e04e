/**
 * How large the battle's field is on the page. Asking the element itself in a frame that has moved effects would make
 * the browser lay the whole page out at once, and again at the frame's end.
 */
interface FieldSize {
  readonly width: number;
  readonly height: number;
}

const sizes = new WeakMap<Element, FieldSize>();

export function fieldSize(field: Element): FieldSize {
  return sizes.get(field) ?? measureField(field);
}

export function measureField(field: Element): FieldSize {
  const size = { width: field.clientWidth, height: field.clientHeight };
  sizes.set(field, size);
  return size;
}
