/** What a language and its texts are. It knows nobody, for every dictionary needs it. */
export type LangCode = 'ru' | 'en' | 'uk';

/** A flat table of texts. A dictionary that failed to load counts as empty. */
export type Dictionary = Readonly<Record<string, string>>;
