export const LANG_UK: Readonly<Record<string, string>> = {};
