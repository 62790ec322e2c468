export interface LinkPart {
  text: string;
  /** Set for a link: the text as it was written. */
  url?: string;
}

export interface LocationParts {
  place: string;
  links: string[];
}

/** Chinese text runs on after a link without a space, so its punctuation ends one. */
const CANDIDATE = /https?:\/\/[^\s<>"，。；、！？（）【】《》「」]+/gi;
const SENTENCE_ENDS = '.,;:!?\'"”’';
const HOST = /^[^:]+:\/\/([^\s/?#:@]*)/;
const BRACKETS = [
  ['(', ')'],
  ['[', ']'],
] as const;
const SEPARATOR = /[\s·•|,，;；/:：–—-]/;

function withoutSentenceEnd(text: string): string {
  let end = text.length;
  while (end > 0 && SENTENCE_ENDS.includes(text.charAt(end - 1))) end--;
  return text.slice(0, end);
}

/** The link without what belongs to the sentence around it: its punctuation and closing brackets. */
function trimmedLink(candidate: string): string {
  let link = withoutSentenceEnd(candidate);
  for (const [opening, closing] of BRACKETS) {
    let unopened = link.split(closing).length - link.split(opening).length;
    while (unopened > 0 && link.endsWith(closing)) {
      link = withoutSentenceEnd(link.slice(0, -1));
      unopened--;
    }
  }
  return link;
}

/** A bare host name is no web address. */
const hasDomain = (link: string): boolean => (HOST.exec(link)?.[1] ?? '').slice(1, -1).includes('.');

/** A text as plain parts and web links, in order. */
export function linkParts(text: string): LinkPart[] {
  const parts: LinkPart[] = [];
  let end = 0;
  for (const { 0: candidate, index } of text.matchAll(CANDIDATE)) {
    const url = trimmedLink(candidate);
    if (!hasDomain(url)) continue;
    if (index > end) parts.push({ text: text.slice(end, index) });
    parts.push({ text: url, url });
    end = index + url.length;
  }
  if (end < text.length) parts.push({ text: text.slice(end) });
  return parts;
}

function withoutSeparators(text: string): string {
  let [start, end] = [0, text.length];
  while (start < end && SEPARATOR.test(text.charAt(start))) start++;
  while (end > start && SEPARATOR.test(text.charAt(end - 1))) end--;
  return text.slice(start, end);
}

/** The place that a location names, and the links written beside it. */
export function locationParts(location: string): LocationParts {
  const trimmed = location.trim();
  const parts = linkParts(trimmed);
  const links = parts.flatMap(({ url }) => url ?? []);
  if (links.length === 0) return { place: trimmed, links };
  const pieces = parts.filter(({ url }) => url === undefined).map(({ text }) => withoutSeparators(text));
  return { place: pieces.filter(Boolean).join(' · '), links };
}

/** Opens the way to a place in whatever map the phone has. */
export const fallbackDirections = (place: string): string => `geo:0,0?q=${encodeURIComponent(place)}`;
