/** Where to load a picture from: the update's fresh copy, or the build's own file. */
export function путьКартинки(path: string): string {
  return globalThis.ОБНОВЛЕНИЕ?.картинка(path) ?? path;
}
