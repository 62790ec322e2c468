/*
 * Measures searching 3,000 short titles, first with queries over a list already searched, then
 * with titles that are new at each run. The titles come from a small number generator seeded by
 * `edition`, so every run of the bench searches the same texts.
 */
import { rummage, searchItems } from '@/search';
import type { Report } from './report';

const COUNT = 3000;
const LENGTH = 30;
const WORDS =
  '会议 开会 周一 客户 重庆 银行 项目 讨论 绿色 长城 生日 提醒 还款 医院 复诊 牙医 电影 跑步 team Meeting review Café lunch 3月'.split(
    ' ',
  );

interface Entry {
  title: string;
}

/** Titles of Chinese and Latin words; each `edition` has its own. */
function entries(edition: number): Entry[] {
  let state = edition + 1;
  const next = (count: number): number => {
    // Math.imul keeps the product within 32 bits, and the shift makes the sum unsigned, so the
    // remainder below can't be negative.
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0;
    // The lowest bits of such a generator repeat quickly, so eight are dropped.
    return (state >>> 8) % count;
  };
  return Array.from({ length: COUNT }, (_, index) => {
    let title = `${edition}.${index}`;
    while (title.length < LENGTH) title += (next(3) === 0 ? ' ' : '') + WORDS[next(WORDS.length)];
    // The last word may be cut, but every title has exactly 30 characters.
    return { title: title.slice(0, LENGTH) };
  });
}

/** One keystroke of search, held against looking for the query in the same texts in lower case. */
export function searchBench(report: Report): void {
  const list = entries(0);
  const yardstick = (): number => list.filter(({ title }) => title.toLowerCase().includes('hy')).length;

  for (const query of ['会', '会议开', 'a', 'hy', 'xmtl', 'meeting', 'team review']) {
    report({
      name: `searching ${COUNT} texts for «${query}»`,
      prepare: () => searchItems(query, list, ['title']),
      run: () => searchItems(query, list, ['title']),
      limit: 10,
      yardstick,
    });
  }

  let edition = 0;
  let fresh = list;
  const renew = (): void => {
    // Counts up first: `list` is edition 0, so these titles begin with edition 1.
    fresh = entries(++edition);
    rummage.cleanup();
  };
  report({
    name: 'the first query in Chinese',
    prepare: renew,
    run: () => searchItems('会议', fresh, ['title']),
    limit: 60,
    yardstick,
  });
  report({
    name: 'the first query in Latin letters, which reads every title aloud',
    prepare: renew,
    run: () => searchItems('hy', fresh, ['title']),
    limit: 200,
    yardstick,
  });
}
