import { randomUUID } from '@/platform/identity';
import { openDatabase } from '@/platform/sqlite';
import { olderDays, olderSchedule } from '../older/olderStorage';
import { firstLocalState } from './firstState';
import { createLocalRepository } from './repository';
import { createSqliteStateStore } from './sqliteStateStore';

const store = createSqliteStateStore(
  () => openDatabase('wrenfold.db'),
  () => firstLocalState(olderSchedule, olderDays, randomUUID),
);

/** The app's one repository of schedule, categories and days. */
export const localRepository = createLocalRepository(store, randomUUID);
