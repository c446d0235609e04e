export const LANG_UK_DATA: Readonly<Record<string, string>> = {};
