import { type CustomerSummary, customerListSchema } from '@/data/schemas';

/** So many records are checked between two frames. */
const SLICE = 250;

const nextTurn = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));

/** Reads the service's list of customers, however long it is, without holding up the screen. */
export async function readCustomerList(value: unknown): Promise<CustomerSummary[]> {
  const records: unknown = Reflect.get(Object(value), 'customers');
  if (!Array.isArray(records)) return customerListSchema.parse(value).customers;
  const customers: CustomerSummary[] = [];
  for (let start = 0; start < records.length; start += SLICE) {
    if (start > 0) await nextTurn();
    customers.push(...customerListSchema.parse({ customers: records.slice(start, start + SLICE) }).customers);
  }
  return customers;
}
