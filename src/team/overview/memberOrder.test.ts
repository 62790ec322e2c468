import { expect, it } from 'vitest';
import type { TeamMemberSummary } from '@/data/schemas';
import { isQuiet, sortMembers } from './memberOrder';
import { barHeights } from './WeeklyBars';

const now = Date.parse('2026-12-23T08:00:00Z');
const before = (days: number) => new Date(now - days * 86_400_000).toISOString();

const member = (name: string, lastActiveAt: string | null, created = 0): TeamMemberSummary => ({
  id: name,
  name,
  via: null,
  lastActiveAt,
  week: { created, followUp: 0, cform: 0, contacted: 0 },
});

it('members who may need help stand first', () => {
  const members = [
    member('王芳', before(0), 5),
    member('张伟', before(8)),
    member('陈静', null),
    member('赵磊', before(1), 2),
  ];
  expect(sortMembers(members, now).map(({ name }) => name)).toEqual(['陈静', '张伟', '赵磊', '王芳']);
  expect([null, before(7.01), before(7), ''].map((at) => isQuiet(at, now))).toEqual([
    true,
    true,
    false,
    true,
  ]);
});

it('the largest week fills the chart, and an empty one still shows', () => {
  expect(barHeights([0, 3, 12, 24])).toEqual([2, 9.5, 38, 76]);
  expect(barHeights([0, 0])).toEqual([2, 2]);
});
