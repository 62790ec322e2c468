const BEFORE = 12;
const LENGTH = 40;

/** The part of a text round the words that were searched for, such as "…她对养生课感兴趣，下周再约…". */
export function excerptAround(text: string, words: string): string {
  if (text.length <= LENGTH) return text;
  const hit = Math.max(0, text.toLowerCase().indexOf(words.toLowerCase()));
  const start = Math.max(0, Math.min(hit - BEFORE, text.length - LENGTH));
  const end = start + LENGTH;
  // Half of a character that takes two places would show as a broken one.
  const part = text.slice(start, end).replace(/^[\uDC00-\uDFFF]|[\uD800-\uDBFF]$/g, '');
  return `${start > 0 ? '…' : ''}${part}${end < text.length ? '…' : ''}`;
}
