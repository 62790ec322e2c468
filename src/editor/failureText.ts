export { failureText } from '@/wording';
