import { createCustomer, updateCustomer } from '@/customerBook';
import type { Customer } from '@/data/schemas';
import { AppError } from '@/ui';
import { type CustomerFormValues, changedValues } from './formValues';

/**
 * Saves a form as one customer, however often it is sent before a reply comes. What was typed between two attempts is
 * added to the customer that the first may have made.
 */
export function createOnce(newKey: () => string): (values: CustomerFormValues) => Promise<Customer> {
  let sent: { key: string; values: CustomerFormValues } | null = null;
  return async (values) => {
    const attempt = sent ?? { key: newKey(), values };
    sent = attempt;
    let customer: Customer;
    try {
      customer = await createCustomer(attempt.values, attempt.key);
    } catch (error) {
      const isRefused = error instanceof AppError && error.code !== '';
      if (isRefused) sent = null;
      throw error;
    }
    const changes = changedValues(values, attempt.values);
    return Object.keys(changes).length > 0 ? updateCustomer(customer.id, changes) : customer;
  };
}
