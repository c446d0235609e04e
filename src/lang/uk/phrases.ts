export const LANG_UK_PHRASES: Readonly<Record<string, string>> = {};
