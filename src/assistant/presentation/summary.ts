import { addDays, type DateKey } from '@/core';
import { formatDay, t } from '@/i18n';
import { durationText } from '@/wording';
import type { BlockOf } from './replyTypes';
import { a11yJoin, shortDate, shortHours } from './wording';

type Summary = BlockOf<'summary'>;
type Group = Summary['groups'][number];

/** "2026年3月" for exactly one month, else its dates. */
export function summaryRange(from: DateKey, to: DateKey): string {
  const isMonth =
    from.slice(0, 7) === to.slice(0, 7) && from.endsWith('-01') && addDays(to, 1).endsWith('-01');
  if (isMonth) return formatDay(from, { month: 'long', year: 'numeric' });
  return from === to ? shortDate(from) : t('ask.date.range', { from: shortDate(from), to: shortDate(to) });
}

export interface SummaryHeading {
  heading: string;
  range: string;
  total: string;
  detail: string;
  note: string;
  /** What stands in place of the bars when there is nothing to show. */
  empty: { title: string; detail: string };
}

const titleOf = ({ title = '' }: Summary): string => title.trim();

function emptyText(title: string, hasCategory: boolean): SummaryHeading['empty'] {
  const detail = title ? 'titleDetail' : hasCategory ? 'categoryDetail' : 'detail';
  return {
    title: t(title || hasCategory ? 'ask.summary.empty.matches' : 'ask.summary.empty.none'),
    detail: t(`ask.summary.empty.${detail}`),
  };
}

export function summaryHeader(block: Summary): SummaryHeading {
  const { category, group, minutes, events } = block;
  const title = titleOf(block);
  const range = summaryRange(block.from, block.to);
  const note = group === 'category' ? 'category' : title ? 'sessions' : 'time';
  return {
    heading:
      category?.name ?? (title.charAt(0).toUpperCase() + title.slice(1) || t('ask.summary.allCategories')),
    range: title ? t('ask.summary.rangeMatching', { range, title }) : range,
    total: title ? t('ask.summary.sessions', { count: events }) : durationText(minutes),
    detail: title
      ? t('ask.summary.detailDuration', { duration: durationText(minutes) })
      : t('ask.summary.detailEvents', { count: events }),
    note: t(`ask.summary.note.${note}`),
    empty: emptyText(title, category !== undefined),
  };
}

const MOST_COLUMNS = 7;

/** Whether the groups are drawn as columns side by side. */
export const summaryColumns = ({ group, groups }: Summary, largeText: boolean): boolean =>
  group !== 'category' && groups.length <= MOST_COLUMNS && !largeText;

export interface SummaryBarPart {
  key: string;
  label: string;
  minutes: number;
  colorId?: string;
}

export interface SummaryBar {
  key: string;
  label: string;
  value: string;
  /** Of the largest bar, from 0 to 1. */
  share: number;
  colorId?: string;
  parts?: SummaryBarPart[];
}

function groupLabel({ key, label }: Group, group: Summary['group'], columns: boolean): string {
  if (group === 'category') return label || t('ask.summary.noCategory');
  if (group === 'week') return formatDay(key, { month: 'short', day: 'numeric' });
  const weekday = formatDay(key, { weekday: 'short' });
  return columns ? weekday : t('ask.date.compact', { weekday, day: Number(key.slice(-2)) });
}

export function summaryBars(block: Summary, columns: boolean): SummaryBar[] {
  const { group, groups, legend } = block;
  const countsEvents = group !== 'category' && titleOf(block) !== '';
  const amountOf = ({ events, minutes }: Group): number => (countsEvents ? events : minutes);
  const textOf = ({ events, minutes }: Group): string => {
    if (group === 'category') return durationText(minutes);
    return countsEvents ? String(events || '–') : shortHours(minutes);
  };
  const partOf = ({ key, minutes }: { key: string; minutes: number }): SummaryBarPart => {
    const entry = legend?.find((other) => other.key === key);
    return {
      key,
      minutes,
      label: entry?.label ?? t('ask.summary.other'),
      ...(entry?.colorId && { colorId: entry.colorId }),
    };
  };
  const largest = Math.max(0, ...groups.map(amountOf));
  return groups.map((entry) => ({
    key: entry.key,
    label: groupLabel(entry, group, columns),
    value: textOf(entry),
    share: largest && amountOf(entry) / largest,
    ...(entry.colorId && { colorId: entry.colorId }),
    ...(entry.segments && { parts: entry.segments.map(partOf) }),
  }));
}

function spokenBar({ label, value, parts }: SummaryBar): string {
  const bar =
    value === '–' ? t('ask.summary.a11y.barNone', { label }) : t('ask.summary.a11y.bar', { label, value });
  if (!parts?.length) return bar;
  const spoken = parts.map((part) =>
    t('ask.summary.a11y.part', { label: part.label, duration: durationText(part.minutes) }),
  );
  return t('ask.summary.a11y.barParts', { bar, parts: a11yJoin(spoken) });
}

/** What is read out for the whole summary. */
export function summaryLabel(block: Summary, bars: readonly SummaryBar[]): string {
  const { heading, range, total, detail } = summaryHeader(block);
  return bars
    .map(spokenBar)
    .reduce(
      (first, second) => t('ask.summary.a11y.sentences', { first, second }),
      t('ask.summary.a11y.header', { heading, range, total, detail }),
    );
}
