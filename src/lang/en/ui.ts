export const LANG_EN: Readonly<Record<string, string>> = {};
