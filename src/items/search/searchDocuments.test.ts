import { expect, it } from 'vitest';
import { event } from '@/core/testItems';
import { documentName, scheduleSearchDocuments, searchResultPage } from './searchDocuments';

const categories = [{ id: 'work', name: '工作' }];

it('finds an item by its own words and by those of its changed occurrences', () => {
  const item = event({
    id: 'e',
    title: '例会',
    location: '三楼',
    categoryId: 'work',
    exceptions: {
      '2026-03-09': { patch: { title: '季度会', categoryId: null } },
      '2026-03-16': { cancelled: true, patch: { title: '取消了' } },
      '2026-03-23': { done: '2026-03-23T02:00:00.000Z' },
    },
  });
  const found = scheduleSearchDocuments([item], categories);
  expect(found.map(({ key, title, location, category }) => [key, title, location, category])).toEqual([
    ['', '例会', '三楼', '工作'],
    ['2026-03-09', '季度会', '三楼', ''],
  ]);
});

it('shows an occurrence once, and tells whether more would follow', () => {
  const documents = scheduleSearchDocuments(
    ['a', 'b', 'c'].map((id) => event({ id })),
    [],
  );
  const [first] = documents;
  const twice = first ? [first, ...documents] : [];
  const page = (limit: number) => searchResultPage(twice, limit, () => undefined);
  expect(page(2).rows.map(({ doc }) => documentName(doc))).toEqual(['a:', 'b:']);
  expect([page(2).hasMore, page(3).hasMore]).toEqual([true, false]);
});
