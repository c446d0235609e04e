/** Plays the named sound effects. */

export function звук(_имя: string, _доля = 1, _скорость = 1): void {}
