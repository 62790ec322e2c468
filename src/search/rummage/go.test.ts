/*
 * Pins down what a search returns through the public `rummage` object: order, total, scores, the
 * object found and the marked text. The first cases search plain lists; the snapshot cases then
 * take those list searches as the yardstick for a prepared snapshot. Prepared texts outlive a
 * single call, so an earlier search within a case can be part of what it checks.
 */
import { describe, expect, it } from 'vitest';
import { rummage } from '.';

const targets = (results: { target: string }[]) => results.map(({ target }) => target);

describe('go', () => {
  it('keeps the best matches above the threshold and counts the others', () => {
    const texts = ['abc', 'xab', 'ab', 'a b', 'abd', ''];
    const results = rummage.go('ab', texts, { limit: 2 });
    // Five of the six texts match, the empty one being passed over, so the total is 5 although the
    // limit lets only two through.
    expect([targets(results), results.total]).toEqual([['ab', 'abc'], 5]);
    // The letters of «ac» lie apart in «abc», which grades below the default threshold of 0.5;
    // only a threshold of 0 lets that match in.
    expect(rummage.go('ac', texts)).toHaveLength(0);
    expect(targets(rummage.go('ac', texts, { threshold: 0 }))).toEqual(['abc']);
    expect(rummage.go('ab', Array(12).fill('ab'))).toMatchObject({ length: 10, total: 12 });
    expect(rummage.go('ab', Array(12).fill('ab'), { limit: 0 })).toHaveLength(12);
  });

  it('lets the caller score', () => {
    // The 0 for «ab» drops the best literal match, and the caller's score may exceed 1.
    const scoreFn = ({ target }: { target: string }) => ({ ab: 0, abc: 2, abcd: 0.6 })[target];
    const results = rummage.go('ab', ['ab', 'abcd', 'abc'], { scoreFn });
    expect(targets(results)).toEqual(['abc', 'abcd']);
    expect(results[0]?.score).toBe(2);
    expect(results[1]?.score).toBeCloseTo(0.6, 10);
  });

  it.each([
    ['name', '名'],
    ['place.city', '深圳'],
    [['place', 'city'], '深圳'],
    ['a.b', '点'],
    [(item: { name: string }) => item.name, '名'],
  ])('reads objects by the key %s', (key, text) => {
    const item = { name: '名', place: { city: '深圳' }, 'a.b': '点' };
    // The first object has nothing to read under any of these keys, and its null `place` also ends
    // the path early. For «a.b» the property of that very name is read before the path is tried.
    expect(rummage.go(text, [{ ...item, name: '', place: null, 'a.b': '' }, item], { key })[0]?.obj).toBe(
      item,
    );
  });

  it('refuses objects without a key', () => {
    const objects: readonly object[] = [{ name: 'a' }];
    // `Reflect.apply` gets past the overloads, which would not compile objects without a key, so
    // that the check at run time is reached.
    expect(() => Reflect.apply(rummage.go, null, ['a', objects])).toThrow(
      'rummage: key or keys is required when searching object targets',
    );
  });

  it('lists the first targets for an empty query', () => {
    // This search gives «a» a score and positions first; the listing below must show neither.
    rummage.go('a', ['a']);
    const results = rummage.go('', ['a', null, 'b', 'c'], { limit: 2 });
    expect(results.map(({ target, score, indexes }) => [target, score, indexes])).toEqual([
      ['a', 0, []],
      ['b', 0, []],
    ]);
    // The total is the length of the list, so it includes the null that was skipped and the text
    // beyond the limit.
    expect(results.total).toBe(4);
  });

  it('finds an object by any key, better by two', () => {
    const items = [
      { title: 'x', note: '' },
      { title: 'xteam', note: 'xteam' },
      { title: 'xteam', note: 'no' },
    ];
    const results = rummage.go('team', items, { keys: ['title', 'note'] });
    expect(results.map(({ obj }) => obj)).toEqual([items[1], items[2]]);
    const [both, one] = results;
    // Raw scores lie below zero and the higher one wins, so half the score is the better one.
    expect(both?._score).toBeCloseTo((one?._score ?? 0) / 2, 10);
  });

  it('finds the words of a query in different keys and marks each where it lies best', () => {
    const items = [
      { title: 'team', note: 'the room' },
      { title: 'team', note: 'none' },
      { title: 'team room', note: 'x' },
    ];
    // The second object drops out because «room» is in neither of its fields. A field without a
    // match still yields an entry, which highlights as an empty string.
    const results = rummage.go('team room', items, { keys: ['title', 'note'] });
    expect(results.map((result) => result.map((field) => field.highlight()))).toEqual([
      ['<b>team room</b>', ''],
      ['<b>team</b>', 'the <b>room</b>'],
    ]);
  });
});

describe('highlight', () => {
  it('marks the runs, or hands them to a function', () => {
    const result = rummage.single('ab', 'a b');
    expect(result?.highlight()).toBe('<b>a</b> <b>b</b>');
    // Plain text and runs take turns, so a run at the very start or end leaves an empty string
    // beside it.
    expect(result?.highlight((run, index) => [run, index])).toEqual(['', ['a', 0], ' ', ['b', 1], '']);
  });

  it('leaves a field unmarked that matches much worse than the best of its object', () => {
    const items = [{ title: 'ab', note: 'xxxaxxxxxxb' }];
    const [result] = rummage.go('ab', items, { keys: ['title', 'note'] });
    // The note does match, but its score is less than half that of the title, so no run in it is
    // marked.
    expect(result?.map((field) => field.highlight('[', ']'))).toEqual(['[ab]', 'xxxaxxxxxxb']);
  });
});

describe('snapshot', () => {
  const items = ['team meeting', 'tea', 'Tee time', 'meet a team', '会议 team', 'late', '', 't', 'x'].map(
    (title, index) => ({ title, note: index % 2 ? 'tea room' : null }),
  );
  // Growing queries let a snapshot go on from the rows matched before, while deleting, a blank or
  // other letters make it choose its rows anew.
  const typed = [
    't',
    'te',
    'tea',
    'team',
    'tea',
    'te',
    ' ',
    'm',
    'me',
    'mee',
    'tea r',
    'tea ro',
    '会',
    '会议',
    '',
  ];

  it('finds what a list search finds, at every step of typing and deleting', () => {
    // Results for several keys have no `indexes` of their own, so that place stays undefined for
    // them on both sides.
    const plain = (results: { _score: number; obj: unknown; indexes?: number[] }[] & { total: number }) => [
      results.total,
      ...results.map(({ _score, obj, indexes }) => [_score, obj, indexes]),
    ];
    const byKey = rummage.snapshot(items, { key: 'title' });
    const byKeys = rummage.snapshot(items, { keys: ['title', 'note'] });
    for (const query of typed) {
      // The same query runs twice on one snapshot, so the rows kept from the first run must not
      // have been thinned by its threshold, nor those kept for the next query by the limit of 2.
      for (const options of [{}, { threshold: 0, limit: 2 }]) {
        expect(plain(rummage.go(query, byKey, options)), query).toEqual(
          plain(rummage.go(query, items, { ...options, key: 'title' })),
        );
        expect(plain(rummage.go(query, byKeys, options)), query).toEqual(
          plain(rummage.go(query, items, { ...options, keys: ['title', 'note'] })),
        );
      }
    }
  });

  it('prepares itself when the thread is idle, and throws what stopped it at every search', async () => {
    const read = (item: number) => {
      if (item === 2) throw new Error('unreadable');
      return 'a';
    };
    const good = rummage.snapshot([1], { key: read });
    const bad = rummage.snapshot([1, 2], { key: read });
    // `_done` turns true for the failed snapshot as well; its error comes out only when it is
    // searched.
    await expect.poll(() => good._done && bad._done).toBe(true);
    expect(rummage.go('a', good)).toHaveLength(1);
    for (let time = 0; time < 2; time++) expect(() => rummage.go('a', bad)).toThrow('unreadable');
  });

  it('takes its keys itself', () => {
    // Options held in a variable escape the check for excess properties, and the shared `limit`
    // satisfies the one for unrelated types, so the call compiles and fails at run time.
    const options = { limit: 1, key: 'title' };
    expect(() => rummage.go('a', rummage.snapshot(['a']), options)).toThrow(
      'rummage: key/keys must be provided to snapshot(), not go()',
    );
  });
});
