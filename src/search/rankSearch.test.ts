import { describe, expect, it } from 'vitest';
import { rankSearch, type SearchOptions, searchItems } from '.';

type Key = 'title' | 'note';

const rank = (query: string, texts: string[], options: SearchOptions<Key> = { pinyin: ['title'] }) =>
  rankSearch(query, texts, (title) => [{ key: 'title', text: title }], ['title'], options);

const titles = (...names: string[]) => names.map((title) => ({ title, note: '' }));

describe('rankSearch', () => {
  it.each([
    ['Ab-c', 'ab c', 'exact'],
    ['team mon', 'Team Monday', 'prefix'],
    ['ＡＢＣ', 'xabc', 'contains'],
    ['cafe', 'Café', 'fuzzy'],
    ['- -', '2024—2025', 'fuzzy'],
    ['--', '2024', undefined],
    ['zhangsan', '张三', 'pinyin'],
    ['ｚs', '张三', 'pinyin'],
    ['san', '张三', 'pinyin'],
    ['zsan', '张三', undefined],
    ['lvse', '绿色', 'pinyin'],
    ['abhui', 'ab 会', 'pinyin'],
    ['é', '鹅', undefined],
    ['a1', '阿1', undefined],
    ['\u3000', '会议', undefined],
  ])('finds «%s» in «%s»: %s', (query, text, tier) => {
    expect(rank(query, [text])[0]?.tier).toBe(tier);
  });

  it('reads the head of a name as a surname, and only that', () => {
    const finds = (query: string, text: string, names: Key[]) =>
      rank(query, [text], { pinyin: ['title'], names })[0]?.tier === 'pinyin';
    expect([finds('zeng', '曾经', ['title']), finds('zeng', '曾经', [])]).toEqual([true, false]);
    expect(finds('lihangzhang', '李行长', ['title'])).toBe(true);
  });

  it.each([
    ['ab', ['xxab', 'a-x-b', 'xab3', 'abc', 'xab', 'ab'], ['ab', 'abc', 'xab', 'xab3', 'xxab', 'a-x-b']],
    [
      'san',
      ['李四三', '三十', 'xsan', '三', '张三丰', '张三'],
      ['xsan', '三', '三十', '张三', '张三丰', '李四三'],
    ],
    ['ab', ['ab1', 'ab2', 'ab0'], ['ab1', 'ab2', 'ab0']],
  ])('orders the matches of «%s»', (query, texts, ordered) => {
    expect(rank(query, texts).map(({ item }) => item)).toEqual(ordered);
  });

  it('lets the tier decide before the key, and the key before the closeness of the match', () => {
    const fieldsOf = (item: [string, string]) => [
      { key: 'title', text: item[0] },
      { key: 'note', text: item[1] },
      { key: 'place', text: 'team' },
    ];
    const items: [string, string][] = [
      ['t e a m', ''],
      ['the amount', 'a team'],
      ['', 'team'],
      ['teams', ''],
      ['tee arm', ''],
    ];
    const ranked = rankSearch('team', items, fieldsOf, ['title', 'note']);
    expect(ranked.map(({ text, key, tier }) => [text, key, tier])).toEqual([
      ['t e a m', 'title', 'exact'],
      ['teams', 'title', 'prefix'],
      ['team', 'note', 'exact'],
      ['a team', 'note', 'contains'],
      ['tee arm', 'title', 'fuzzy'],
    ]);
    expect(rankSearch('team', items, fieldsOf, [])).toEqual([]);
  });
});

describe('searchItems', () => {
  it('gives all items for a blank query', () => {
    const items = titles('b', 'a');
    expect(searchItems(' \u3000', items, ['title'])).toEqual(items);
  });

  it('reads only the first key as pinyin unless told otherwise', () => {
    const items = [{ title: '会议', note: null }, { title: 'x', note: '会议' }, { title: undefined }];
    expect(searchItems('hy', items, ['title', 'note'])).toEqual([items[0]]);
    expect(searchItems('hy', items, ['title', 'note'], {})).toEqual([]);
    expect(searchItems('hy', items, ['title', 'note'], { pinyin: ['note'] })).toEqual([items[1]]);
  });
});
