import { DAY_PHOTO_FOLDER, deviceDatabase, localRepository, longTexts } from '@/data';
import { deleteFolder, documentsFolder, emptyCacheFolder } from '@/platform/files';
import * as keyValue from '@/platform/keyValue';
import { deleteDatabase, openDatabase } from '@/platform/sqlite';
import { deviceResetKey, type ResetDrain, type ResetSteps } from '@/preferences';
import { clearDeviceNotifications } from '@/reminders';
import { accountController } from '@/session';
import { syncEngine } from '@/sync';
import { clearSettings } from './clearSettings';

/** What versions of the app before the one local state kept, by database. */
const olderTables: [database: string, tables: string[]][] = [
  [
    'wrenfold.db',
    [
      'event_reminders',
      'event_exceptions',
      'events',
      'event_reminders_backup_v3',
      'event_exceptions_backup_v3',
      'events_backup_v3',
      'event_reminders_backup_v4',
      'event_exceptions_backup_v4',
      'events_backup_v4',
      'schedule_state',
      'app_metadata',
      'assistant_executions',
      'event_categories',
      'schema_migrations',
    ],
  ],
  ['wrenfold-days.db', ['days_state']],
];

async function emptyTables(databaseName: string, tables: readonly string[]): Promise<void> {
  const database = await openDatabase(databaseName);
  const rows = await database.all("SELECT name FROM sqlite_master WHERE type = 'table'");
  const existing = new Set(rows.map(({ name }) => name));
  for (const table of tables) {
    if (existing.has(table)) await database.exec(`DELETE FROM ${table}`);
  }
}

/** Puts an empty file in the place of one that can't be opened or emptied any more. */
async function replaceDatabase(name: string): Promise<void> {
  await deleteDatabase(name);
  await localRepository.clearAll();
}

/** Empties the tables of older versions and deletes the day photos and what the phone's services have left. */
export async function clearDeviceFiles(): Promise<void> {
  for (const [database, tables] of olderTables) {
    await emptyTables(database, tables).catch(() => replaceDatabase(database));
  }
  await deleteFolder(`${documentsFolder().replace(/\/+$/, '')}/${DAY_PHOTO_FOLDER}`);
  await emptyCacheFolder();
}

/** Deleted rows stay readable in the database files and their logs until these are written anew. */
async function eraseDeletedRows(): Promise<void> {
  for (const [name] of olderTables) {
    const database = await openDatabase(name);
    await deviceDatabase.queue.run(() => database.exec('VACUUM; PRAGMA wal_checkpoint(TRUNCATE)'));
  }
}

async function clearLongTexts(): Promise<void> {
  await longTexts.clear();
  // The rows are gone all the same: a full disk must not lock the next user out.
  await eraseDeletedRows().catch(() => undefined);
}

export const resetSteps = (pendingWrites: readonly ResetDrain[]): ResetSteps => ({
  beginReset: () => keyValue.setItem(deviceResetKey, '1'),
  signOut: () => accountController.signOut(),
  stopSync: () => syncEngine.stopForReset(),
  pendingWrites,
  resetRepository: () => localRepository.clearAll().catch(() => replaceDatabase('wrenfold.db')),
  clearDeviceFiles,
  clearNotifications: clearDeviceNotifications,
  clearSettings: () => clearSettings(keyValue, { clear: clearLongTexts }),
});
