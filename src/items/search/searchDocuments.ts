import type { Occurrence, OccurrenceKey, OccurrencePatch, ScheduleItem } from '@/core';

/** What an occurrence has that holds no words. Every other field is searched. */
type WordlessField =
  | 'date'
  | 'startMinute'
  | 'duration'
  | 'itemType'
  | 'allDay'
  | 'reminders'
  | 'colorId'
  | 'alarm'
  | 'categoryId';

export type SearchedField = Exclude<keyof OccurrencePatch, WordlessField> | 'category';

/** What the search reads: one document for an item, and one for each of its changed occurrences. */
export interface SearchDocument extends Record<SearchedField, string> {
  id: string;
  /** Empty for the item itself. */
  key: OccurrenceKey;
}

export interface SearchRow {
  doc: SearchDocument;
  event: Occurrence | undefined;
}

export interface SearchResultPage {
  rows: SearchRow[];
  hasMore: boolean;
}

/** Names a document among all others. */
export const documentName = ({ id, key }: SearchDocument): string => `${id}:${key}`;

export function scheduleSearchDocuments(
  items: readonly ScheduleItem[],
  categories: readonly { id: string; name: string }[],
): SearchDocument[] {
  const names = new Map<string | null, string>(categories.map(({ id, name }) => [id, name]));
  const documents: SearchDocument[] = [];
  for (const item of items) {
    const { id, title, note = '', location, categoryId } = item;
    documents.push({ id, key: '', title, note, location, category: names.get(categoryId) ?? '' });
    if (!item.exceptions) continue;
    for (const [key, { cancelled, patch }] of Object.entries(item.exceptions)) {
      if (cancelled || !patch) continue;
      documents.push({
        id,
        key,
        title: patch.title ?? title,
        note: patch.note ?? note,
        location: patch.location ?? location,
        // Null takes the category away from this occurrence.
        category: names.get(patch.categoryId === undefined ? categoryId : patch.categoryId) ?? '',
      });
    }
  }
  return documents;
}

/** The first rows of ranked documents, each with its occurrence; an occurrence shows once, where it ranks best. */
export function searchResultPage(
  documents: readonly SearchDocument[],
  limit: number,
  occurrenceOf: (document: SearchDocument) => Occurrence | undefined,
): SearchResultPage {
  const rows: SearchRow[] = [];
  const seen = new Set<string>();
  for (const doc of documents) {
    const event = occurrenceOf(doc);
    const identity = event?.occurrenceId ?? documentName(doc);
    if (seen.has(identity)) continue;
    seen.add(identity);
    rows.push({ doc, event });
    if (rows.length > limit) break;
  }
  return { rows: rows.slice(0, limit), hasMore: rows.length > limit };
}
