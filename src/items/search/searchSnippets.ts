import { rummage } from '@/search';
import type { SearchDocument } from './searchDocuments';

/** A cut of a text with the matched positions inside the cut. */
export interface SearchSnippet {
  text: string;
  indexes: number[];
}

export interface MatchSegment {
  text: string;
  match: boolean;
}

const BEFORE = 24;
const WINDOW = 100;
const ELLIPSIS = '…';

/** Whether a cut before this position would part the two halves of one character. */
function splitsCharacter(text: string, at: number): boolean {
  const [before, after] = [text.charCodeAt(at - 1), text.charCodeAt(at)];
  return before >= 0xd800 && before < 0xdc00 && after >= 0xdc00 && after < 0xe000;
}

function snippetOf(text: string, matched: readonly number[]): SearchSnippet {
  const first = matched[0] ?? 0;
  let start = Math.max(0, first - BEFORE);
  let end = Math.min(text.length, Math.max(start + WINDOW, (matched.at(-1) ?? start) + 1));
  if (splitsCharacter(text, start)) start -= 1;
  if (splitsCharacter(text, end)) end += 1;
  const lead = start > 0 ? ELLIPSIS : '';
  return {
    text: lead + text.slice(start, end) + (end < text.length ? ELLIPSIS : ''),
    indexes: matched.filter((at) => at >= start && at < end).map((at) => at - start + lead.length),
  };
}

/** The part of the location or the note that matches a query better. */
export function searchSnippetHit(
  query: string,
  { location, note }: Pick<SearchDocument, 'location' | 'note'>,
): SearchSnippet | undefined {
  const typed = query.trim();
  const inLocation = rummage.single(typed, location);
  const inNote = rummage.single(typed, note);
  const best = inLocation && inNote && inNote.score > inLocation.score ? inNote : (inLocation ?? inNote);
  return best ? snippetOf(best.target, best.indexes) : undefined;
}

/** A text in runs of matched and of other characters; `indexes` are the matched positions where they are known. */
export function matchSegments(query: string, text: string, indexes?: readonly number[]): MatchSegment[] {
  const matched = new Set(indexes ?? rummage.single(query.trim(), text)?.indexes);
  const segments: MatchSegment[] = [];
  for (let at = 0; at < text.length; at++) {
    const last = segments.at(-1);
    // The halves of one character stay together.
    const match =
      matched.has(at) ||
      (splitsCharacter(text, at) && matched.has(at - 1)) ||
      (splitsCharacter(text, at + 1) && matched.has(at + 1));
    if (last?.match === match) last.text += text.charAt(at);
    else segments.push({ text: text.charAt(at), match });
  }
  return segments;
}
