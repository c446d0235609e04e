export const LANG_EN_PHRASES: Readonly<Record<string, string>> = {};
