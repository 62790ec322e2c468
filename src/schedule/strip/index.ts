export { dateLabel } from '@/i18n';
export { DateStrip } from './DateStrip';
