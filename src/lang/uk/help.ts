export const LANG_UK_HELP: Readonly<Record<string, string>> = {};
