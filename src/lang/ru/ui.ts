export const LANG_RU: Readonly<Record<string, string>> = {};
