export interface ReplySpan {
  text: string;
  bold: boolean;
}

export type ReplyLine =
  { kind: 'paragraph'; spans: ReplySpan[] } | { kind: 'item'; marker: string; spans: ReplySpan[] };

/** Cuts a text at its "**" markers; one whose markers don't pair up stays as it is. */
export function replySpans(text: string): ReplySpan[] {
  const pieces = text.split('**');
  if (pieces.length % 2 === 0) return [{ text, bold: false }];
  return pieces
    .map((piece, index) => ({ text: piece, bold: index % 2 === 1 }))
    .filter((span) => span.text !== '');
}

const LIST_ITEM = /^\s*([•*-]|\d+[.)])\s+(.*)$/;

function replyLine(line: string): ReplyLine[] {
  const [, marker, text = ''] = LIST_ITEM.exec(line) ?? [];
  if (marker !== undefined) {
    return [{ kind: 'item', marker: /^\d/.test(marker) ? marker : '•', spans: replySpans(text) }];
  }
  const trimmed = line.trim();
  return trimmed === '' ? [] : [{ kind: 'paragraph', spans: replySpans(trimmed) }];
}

/** The paragraphs of a reply, each with its lines. */
export const replyLines = (text: string): ReplyLine[][] =>
  text
    .trim()
    .split(/\n\s*\n/)
    .map((group) => group.split('\n').flatMap(replyLine))
    .filter((group) => group.length > 0);
