/** The browser's own databases, each with one shelf. What a change has put there lies on the disk when it ends. */

export function openDatabase(name: string, shelf: string): Promise<IDBDatabase> {
  return new Promise((done, fail) => {
    const opening = indexedDB.open(name, 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore(shelf);
    opening.onsuccess = () => done(opening.result);
    opening.onerror = () => fail(opening.error);
  });
}

/** `work` places all its requests at once, and the answer is that of the one it returns. */
export function onShelf<Result>(
  database: IDBDatabase,
  mode: IDBTransactionMode,
  work: (shelf: IDBObjectStore) => IDBRequest<Result>,
): Promise<Result> {
  return new Promise((done, fail) => {
    const [shelf] = database.objectStoreNames;
    const change = database.transaction(shelf, mode, { durability: 'strict' });
    const request = work(change.objectStore(shelf));
    change.oncomplete = () => done(request.result);
    change.onerror = () => fail(change.error);
    change.onabort = () => fail(change.error);
    // Else it would wait for a page that may be ending. Reading may not be cut short: long answers come later.
    if (mode === 'readwrite') change.commit?.();
  });
}
