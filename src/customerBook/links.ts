import { router } from 'expo-router';

// Opened from another tab, the page still has the list of customers beneath it.
const above = { withAnchor: true };

export const openCustomer = (id: string): void =>
  router.push({ pathname: '/customers/[id]', params: { id } }, above);

export const openNewCustomer = (name?: string): void =>
  router.push({ pathname: '/customers/new', params: name ? { name } : {} }, above);
