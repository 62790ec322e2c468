import { expect, it } from 'vitest';
import { displayOccurrencesForDate, type Occurrence } from '@/core';
import { event } from '@/core/testItems';
import {
  type SearchDocument,
  scheduleSearchDocuments,
  searchResultPage,
} from '@/items/search/searchDocuments';
import { matchSegments, searchSnippetHit } from '@/items/search/searchSnippets';

const document = (id: string, key = ''): SearchDocument => ({
  id,
  key,
  title: id,
  note: '',
  location: '',
  category: '',
});

it('makes a document of an item and of each changed occurrence', () => {
  const item = event({
    note: '带电脑',
    categoryId: 'work',
    repeat: { frequency: 'weekly' },
    exceptions: {
      '2026-01-05': { patch: { startMinute: 0 } },
      '2026-01-12': { cancelled: true },
      '2026-01-19': { patch: { title: '年会', categoryId: 'gone' } },
      '2026-01-26': { done: '2026-01-26T01:00:00.000Z' },
    },
  });
  const documents = scheduleSearchDocuments([item], [{ id: 'work', name: '工作' }]);
  expect(documents.map(({ key, title, category, note }) => [key, title, category, note])).toEqual([
    ['', '例会', '工作', '带电脑'],
    ['2026-01-05', '例会', '工作', '带电脑'],
    ['2026-01-19', '年会', '', '带电脑'],
  ]);
});

it('shows an occurrence once, at its better place, and tells whether there is more', () => {
  const [occurrence] = displayOccurrencesForDate([event()], '2026-01-05', 'UTC');
  const occurrenceOf = ({ id }: SearchDocument): Occurrence | undefined =>
    id === 'event' ? occurrence : undefined;
  const documents = [document('event', '2026-01-05'), document('other'), document('event'), document('last')];
  const page = (limit: number) => searchResultPage(documents, limit, occurrenceOf);
  expect(page(3)).toMatchObject({ rows: [{ doc: { key: '2026-01-05' } }, {}, {}], hasMore: false });
  expect(page(2)).toMatchObject({ rows: [{ event: occurrence }, { event: undefined }], hasMore: true });
});

const hitAt = (positions: number[], length: number) =>
  Array.from({ length }, (_, at) => (positions.includes(at) ? 'x' : '-')).join('');

it.each([
  [[200], 300, 'x', 102, [25]],
  [[3], 30, 'x', 30, [3]],
  [[10, 180], 300, 'xx', 182, [10, 180]],
])('cuts a snippet around the matches at %j', (positions, length, query, size, indexes) => {
  const snippet = searchSnippetHit(query, { location: '', note: hitAt(positions, length) });
  expect(snippet?.indexes).toEqual(indexes);
  expect(snippet?.text).toHaveLength(size);
});

it('prefers the location, and never parts a character', () => {
  expect(searchSnippetHit(' 茶 ', { location: '茶馆', note: '茶馆' })?.text).toBe('茶馆');
  const note = `${'a'.repeat(5)}😀${'a'.repeat(23)}茶`;
  const snippet = searchSnippetHit('茶', { location: '', note });
  expect(snippet?.text.startsWith('…😀')).toBe(true);
  expect(snippet?.text.charAt(snippet.indexes[0] ?? -1)).toBe('茶');
  expect(searchSnippetHit(' ', { location: '茶', note: '' })).toBeUndefined();
});

it('parts a text into matched and other runs', () => {
  const runs = (...call: Parameters<typeof matchSegments>) =>
    matchSegments(...call).map(({ text, match }) => (match ? `[${text}]` : text));
  expect(runs('', 'ab', [1])).toEqual(['a', '[b]']);
  expect(runs('周会', '项目周会')).toEqual(['项目', '[周会]']);
  expect(runs('周会', '项目周会', [])).toEqual(['项目周会']);
  expect(runs('a', '')).toEqual([]);
});
