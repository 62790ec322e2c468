import type { CustomerSummary } from '@/data/schemas';
import { searchItems } from '@/search';

export type LinkableCustomer = Pick<CustomerSummary, 'id' | 'name' | 'photoAt'>;

const MOST_MATCHES = 6;

/** The customers that a search offers, the best first; the first ones of the list for a blank search. */
export const customerMatches = (
  query: string,
  customers: readonly LinkableCustomer[] | null,
): LinkableCustomer[] =>
  searchItems(query, customers ?? [], ['name'], {
    pinyin: ['name'],
    names: ['name'],
    fuzzy: ['name'],
  }).slice(0, MOST_MATCHES);
