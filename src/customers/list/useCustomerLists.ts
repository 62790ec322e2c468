import { useDeferredValue, useMemo, useState } from 'react';
import { startOfWeek, useCustomerList, useDeviceDay } from '@/customerBook';
import { useSchedule } from '@/data';
import { CUSTOMER_STAGES, type CustomerStage } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useToday } from '@/ui';
import { dueToday } from '../followUps/dueCustomers';
import type { CustomerView } from './CustomerFilters';
import { customerSections, type DueMap } from './customerSections';
import { type ListRow, listRows } from './listRows';

export interface ListContent {
  rows: readonly ListRow[];
  /** What was searched for; empty without a search. */
  query: string;
  view: CustomerView;
  status: 'loading' | 'loaded' | 'failed';
  error: string;
}

const nobodyDue: DueMap = new Map();

/** What the customers' tab shows of the book and the schedule. */
export function useCustomerLists() {
  const { events } = useSchedule();
  const { zone } = usePreferences();
  const today = useToday(zone);
  const now = useDeviceDay();
  const [query, setQuery] = useState('');
  const [view, setView] = useState<CustomerView>('all');
  const [stage, setStage] = useState<CustomerStage>(CUSTOMER_STAGES[0]);
  const isFiltered = query !== '' || view === 'stage';
  const full = useCustomerList();
  const filtered = useCustomerList(query ? { query } : { stage }, !isFiltered);
  const { data, status, error, retry } = isFiltered ? filtered : full;

  const all = full.data;
  const due = useMemo(() => dueToday(events, today, zone), [events, today, zone]);
  const dueCount = useMemo(() => all?.filter(({ id }) => due.has(id)).length ?? 0, [all, due]);
  const added = useMemo(() => {
    const monday = startOfWeek(now).toISOString();
    return all?.filter(({ createdAt }) => createdAt >= monday).length ?? 0;
  }, [all, now]);

  // What was found before may not be what the service finds now.
  const customers = query && status === 'loading' ? null : data;
  const content = useMemo((): ListContent => {
    const base = { query, view, error };
    if (!customers) return { ...base, rows: [], status: error ? 'failed' : 'loading' };
    const results = { title: t('customers.results', { count: customers.length }), customers };
    const sections = query
      ? [results].filter(() => customers.length > 0)
      : customerSections(customers, view === 'stage' ? nobodyDue : due, view === 'due');
    return { ...base, rows: listRows(sections), status: 'loaded' };
  }, [customers, query, view, due, error]);

  return {
    // Many rows take longer to draw than a press to answer.
    content: useDeferredValue(content),
    filters: { view, stage, dueCount, onView: setView, onStage: setStage },
    isSearching: query !== '',
    setQuery,
    retry,
    full,
    added,
    now,
  };
}
