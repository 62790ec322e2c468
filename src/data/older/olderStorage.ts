import { getItem } from '@/platform/keyValue';
import { openDatabase } from '@/platform/sqlite';
import { createOlderDays } from './olderDays';
import { createOlderSchedule } from './olderSchedule';

/** What older versions of the app kept on this device. Only the very first start still reads it. */
export const olderSchedule = createOlderSchedule(() => openDatabase('wrenfold.db'), getItem);
export const olderDays = createOlderDays(() => openDatabase('wrenfold-days.db'));
