export { dateLabel } from '@/i18n';
export { DateStrip, type DateStripProps } from './DateStrip';
