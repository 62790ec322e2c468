import { expect, it } from 'vitest';
import { interruptedCustomer, pickedFor } from './photoInProgress';

it('knows once whose photo was being taken when the app ended', async () => {
  expect(await pickedFor('c1', async () => 'photo')).toBe('photo');
  expect(await interruptedCustomer()).toBeNull();
  void pickedFor('c1', () => new Promise(() => undefined)); // the app ends before the camera answers
  await new Promise((resolve) => setTimeout(resolve));
  expect([await interruptedCustomer(), await interruptedCustomer()]).toEqual(['c1', null]);
});
