/** What players write in more than one way, and the one way in which texts are compared. */
const SPELLINGS: readonly (readonly [RegExp, string])[] = [
  [/ё/g, 'е'],
  [/[’ʼ`]/g, "'"],
  [/armour/g, 'armor'],
  [/defence/g, 'defense'],
  [/artefact/g, 'artifact'],
  [/(theat|cent)re/g, '$1er'],
  [/(colon|special|terraform|optim)is(?=e|i|a)/g, '$1iz'],
];

/** A text or a query as a search compares them: whoever types "armor" or "ученые" finds armour and учёные. */
export function searchable(text: string): string {
  return SPELLINGS.reduce((found, [written, one]) => found.replace(written, one), text.toLowerCase());
}
