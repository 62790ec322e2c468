import {
  type Customer,
  type CustomerCreate,
  type CustomerDetail,
  type CustomerStage,
  type CustomerSummary,
  type CustomerUpdate,
  customerDetailSchema,
  customerSchema,
  type FollowUp,
  type FollowUpSource,
  followUpSchema,
  isRefusal,
  type RefusalTexts,
} from '@/data/schemas';
import type { ServiceRequest } from '@/session';
import { type ApiReply, type ApiRequestOptions, apiRequest, NoReplyError } from './apiRequest';
import { customersChanged } from './customersVersion';
import { readCustomerList } from './readCustomerList';

const messages: RefusalTexts = {
  CUSTOMER_NOT_FOUND: 'customers.error.notFound',
  INVALID_INPUT: 'customers.error.invalid',
};

export const customerPath = (id: string): string => `/customers/${encodeURIComponent(id)}`;

/** Sends a change; its reply's JSON, or null. */
export async function changeCustomers(
  method: ServiceRequest['method'],
  path: string,
  options: Omit<ApiRequestOptions, 'messages'> = {},
): Promise<unknown> {
  let reply: ApiReply;
  try {
    reply = await apiRequest(method, path, { ...options, messages });
  } catch (error) {
    // The change may have been made, or somebody else's was: the lists are to tell.
    const isGone = isRefusal(error, 'CUSTOMER_NOT_FOUND');
    if (isGone || error instanceof NoReplyError) customersChanged();
    throw error;
  }
  customersChanged();
  return reply.value;
}

export interface CustomerFilter {
  stage?: CustomerStage;
  query?: string;
}

/** The customers in the service's order; with a query those that have it anywhere. */
export async function listCustomers({ stage, query = '' }: CustomerFilter = {}): Promise<CustomerSummary[]> {
  const words = query.trim();
  const search = new URLSearchParams({ ...(stage && { stage }), ...(words && { q: words }) }).toString();
  const { value } = await apiRequest('GET', search ? `/customers?${search}` : '/customers', { messages });
  return readCustomerList(value);
}

export const getCustomer = async (id: string): Promise<CustomerDetail> =>
  customerDetailSchema.parse((await apiRequest('GET', customerPath(id), { messages })).value);

/** A repetition with the same key makes no second customer. */
export const createCustomer = async (values: CustomerCreate, onceKey: string): Promise<Customer> =>
  customerSchema.parse(await changeCustomers('POST', '/customers', { body: values, onceKey }));

export const updateCustomer = async (id: string, changes: CustomerUpdate): Promise<Customer> =>
  customerSchema.parse(await changeCustomers('PATCH', customerPath(id), { body: changes }));

export async function deleteCustomer(id: string): Promise<void> {
  await changeCustomers('DELETE', customerPath(id));
}

export interface NewFollowUp {
  text: string;
  source?: FollowUpSource;
  occurredAt?: string;
}

/** A repetition with the same key makes no second note. */
export const addFollowUp = async (id: string, body: NewFollowUp, onceKey: string): Promise<FollowUp> =>
  followUpSchema.parse(await changeCustomers('POST', `${customerPath(id)}/follow-ups`, { body, onceKey }));

/** Tells the service that the customer's form was copied. Nobody waits for it, and a failure is lost. */
export function recordCformCopied(id: string): void {
  apiRequest('POST', `${customerPath(id)}/cform-copied`).catch(() => undefined);
}
