/** The keys of the page's address, for tests of the update and for start-up experiments. Usually there are none. */

const QUERY = decodedQuery();

export function isInQuery(key: string): boolean {
  return QUERY.includes(key);
}

/** What follows the key, up to the end of `pattern`. */
export function fromQuery(key: string, pattern: string): string | null {
  return new RegExp(`${key}(${pattern})`).exec(QUERY)?.[1] ?? null;
}

export function servedOverHttp(): boolean {
  return location.protocol === 'http:' || location.protocol === 'https:';
}

export function onLoopbackHost(): boolean {
  return /^(localhost|127(\.\d+){3}|\[::1\])$/.test(location.hostname);
}

function decodedQuery(): string {
  try {
    return decodeURIComponent(location.search);
  } catch {
    return '';
  }
}
