export const LANG_EN_HELP: Readonly<Record<string, string>> = {};
