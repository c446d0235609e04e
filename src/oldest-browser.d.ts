/** What the oldest supported browser has of the language beyond ES2022. */
interface Array<T> extends FindLast<T> {}
interface ReadonlyArray<T> extends FindLast<T> {}

interface FindLast<T> {
  findLast<Found extends T>(isIt: (value: T, index: number) => value is Found): Found | undefined;
  findLast(isIt: (value: T, index: number) => unknown): T | undefined;
  findLastIndex(isIt: (value: T, index: number) => unknown): number;
}
