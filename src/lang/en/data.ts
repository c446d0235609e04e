export const LANG_EN_DATA: Readonly<Record<string, string>> = {};
