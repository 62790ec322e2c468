import type { GuardStatus, SettingPage } from '@/platform/reminderContract';

/** Makers whose phones hide the same settings in the same places. */
export type BrandFamily = 'xiaomi' | 'huawei' | 'honor' | 'oppo' | 'vivo' | 'other';

export type CheckKey =
  'notifications' | 'exactAlarm' | 'fullScreen' | 'battery' | 'backgroundPower' | 'autostart' | 'lockScreen';

/** One setting without which reminders may not ring. */
export interface ReminderCheckItem {
  key: CheckKey;
  done: boolean;
  /** Whether the app can see it; otherwise only the user can say so. */
  readable: boolean;
  setting: SettingPage;
}

const families = new Map<string, BrandFamily>([
  ['xiaomi', 'xiaomi'],
  ['redmi', 'xiaomi'],
  ['poco', 'xiaomi'],
  ['huawei', 'huawei'],
  ['honor', 'honor'],
  ['oppo', 'oppo'],
  ['realme', 'oppo'],
  ['oneplus', 'oppo'],
  ['vivo', 'vivo'],
  ['iqoo', 'vivo'],
]);

export const brandOf = (brand: string | null): BrandFamily =>
  families.get(brand?.toLowerCase() ?? '') ?? 'other';

/** The settings that matter on a phone, in the order in which they are shown. */
export function checkItems(
  status: GuardStatus,
  family: BrandFamily,
  confirmed: ReadonlySet<string>,
): ReminderCheckItem[] {
  const read = (key: Exclude<keyof GuardStatus, 'sdk'>): ReminderCheckItem => ({
    key,
    done: status[key],
    readable: true,
    setting: key,
  });
  const told = (key: CheckKey, setting: SettingPage): ReminderCheckItem => ({
    key,
    done: confirmed.has(key),
    readable: false,
    setting,
  });
  const items = [read('notifications')];
  if (status.sdk >= 31) items.push(read('exactAlarm'));
  if (status.sdk >= 34) items.push(read('fullScreen'));
  items.push(read('battery'));
  if (family === 'vivo') items.push(told('backgroundPower', 'details'));
  if (family !== 'other') items.push(told('autostart', 'autostart'));
  if (family === 'vivo') items.push(told('lockScreen', 'permissions'));
  if (family === 'xiaomi') items.push(told('lockScreen', 'details'));
  return items;
}

export const allDone = (items: readonly ReminderCheckItem[]): boolean => items.every(({ done }) => done);
