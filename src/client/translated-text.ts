import { tHtml } from '../lang';

/** A plain text through the phrases, which expect markup. */
export function translatedText(text: string): string {
  const holder = document.createElement('div');
  holder.textContent = text;
  const run = `>${holder.innerHTML}<`;
  const translated = tHtml(run);
  if (translated === run) return text;
  holder.innerHTML = translated.slice(1, -1);
  return holder.textContent;
}
