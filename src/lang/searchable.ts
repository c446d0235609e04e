/** A text or a query as a search compares them: whoever types "ученые" finds учёные, and any apostrophe is one. */
export function searchable(text: string): string {
  return text.toLowerCase().replace(/ё/g, 'е').replace(/[’ʼ`]/g, "'");
}
