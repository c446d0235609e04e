/**
 * How large the battle's field is on the page. Asking the element itself in a frame that has moved effects would make
 * the browser lay the whole page out at once, and again at the frame's end.
 */
interface FieldSize {
  readonly width: number;
  readonly height: number;
}

const sizes = new WeakMap<Element, FieldSize>();
let watcher: ResizeObserver | undefined;

export function fieldSize(field: Element): FieldSize {
  const known = sizes.get(field);
  if (known) return known;
  watcher ??= new ResizeObserver((changes) => {
    for (const { target } of changes) measureField(target);
  });
  watcher.observe(field);
  return measureField(field);
}

/** Also at once after the page has given it another place. */
export function measureField(field: Element): FieldSize {
  const size = { width: field.clientWidth, height: field.clientHeight };
  sizes.set(field, size);
  return size;
}
