export { apiBaseUrl } from './serviceAddresses';
