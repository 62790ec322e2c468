import { buildName } from '@/platform/buildName';
import { randomUUID } from '@/platform/identity';
import { deviceDatabase } from '../deviceDatabase';
import { olderDays, olderSchedule } from '../older/olderStorage';
import { firstLocalState } from './firstState';
import { createLocalRepository } from './repository';
import { createSqliteStateStore } from './sqliteStateStore';

const store = createSqliteStateStore(
  deviceDatabase.open,
  () => firstLocalState(olderSchedule, olderDays, randomUUID),
  { queue: deviceDatabase.queue, build: buildName() },
);

/** The app's one repository of schedule, categories and days. */
export const localRepository = createLocalRepository(store, randomUUID);
