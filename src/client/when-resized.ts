/** Tells when a part of the page gets another size: a canvas that is drawn once would be stretched. */

const watched = new WeakMap<Element, () => void>();
let sizes: ResizeObserver | undefined;

/** Answers how to end it. It ends by itself with an element that leaves the page while it can be seen. */
export function whenResized(element: Element, act: () => void): () => void {
  watched.set(element, act);
  sizes ??= new ResizeObserver((changes) => {
    for (const { target } of changes) {
      if (target.isConnected) watched.get(target)?.();
      else sizes!.unobserve(target);
    }
  });
  sizes.observe(element);
  // Firefox keeps all that is still watched in memory.
  return () => sizes!.unobserve(element);
}
