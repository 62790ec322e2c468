import type { SqliteDatabase } from '@/platform/sqlite';
import { inTransaction } from '../repository/transaction';

const tables = `
PRAGMA journal_mode=WAL;
PRAGMA foreign_keys=ON;
CREATE TABLE IF NOT EXISTS schedule_state(
  id INTEGER PRIMARY KEY CHECK(id=1),
  payload TEXT NOT NULL
);
CREATE TABLE IF NOT EXISTS app_metadata(key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS assistant_executions(id TEXT PRIMARY KEY NOT NULL, receipt TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS schema_migrations(version INTEGER PRIMARY KEY NOT NULL, applied_at TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS event_categories(
  id TEXT PRIMARY KEY NOT NULL,
  name TEXT NOT NULL,
  color_id TEXT NOT NULL,
  color_mode TEXT NOT NULL CHECK(color_mode IN ('fixed','customizable')),
  sort_order INTEGER NOT NULL
);
DROP INDEX IF EXISTS event_categories_name_nocase;
CREATE TABLE IF NOT EXISTS events(
  id TEXT PRIMARY KEY NOT NULL,
  title TEXT NOT NULL,
  location TEXT NOT NULL,
  date TEXT NOT NULL,
  start_minute INTEGER NOT NULL,
  duration INTEGER NOT NULL,
  item_type TEXT NOT NULL CHECK(item_type IN ('event','reminder')),
  category_id TEXT,
  all_day INTEGER NOT NULL,
  repeat_frequency TEXT NOT NULL CHECK(repeat_frequency IN ('none','daily','weekly')),
  repeat_until TEXT,
  time_zone TEXT,
  duration_source TEXT,
  color_id TEXT,
  note TEXT,
  sort_order INTEGER NOT NULL
);
CREATE TABLE IF NOT EXISTS event_reminders(
  event_id TEXT NOT NULL REFERENCES events(id) ON DELETE CASCADE,
  minutes_before INTEGER NOT NULL,
  sort_order INTEGER NOT NULL,
  PRIMARY KEY(event_id, minutes_before)
);
CREATE TABLE IF NOT EXISTS event_exceptions(
  event_id TEXT NOT NULL REFERENCES events(id) ON DELETE CASCADE,
  occurrence_date TEXT NOT NULL,
  cancelled INTEGER NOT NULL DEFAULT 0,
  patch_json TEXT,
  PRIMARY KEY(event_id, occurrence_date)
);`;

const recordMigration = (version: number): string =>
  `INSERT OR IGNORE INTO schema_migrations(version,applied_at) VALUES(${version},CURRENT_TIMESTAMP);`;

const addColumns = async (
  database: SqliteDatabase,
  present: ReadonlySet<unknown>,
  columns: Readonly<Record<string, string>>,
): Promise<void> => {
  for (const [name, type] of Object.entries(columns)) {
    if (!present.has(name)) await database.exec(`ALTER TABLE events ADD COLUMN ${name} ${type};`);
  }
};

const backUpTables = async (database: SqliteDatabase, suffix: string): Promise<void> => {
  for (const table of ['events', 'event_reminders', 'event_exceptions']) {
    await database.exec(`CREATE TABLE IF NOT EXISTS ${table}_${suffix} AS SELECT * FROM ${table};`);
  }
};

/** Brings the tables in which older versions kept the schedule to their last form. Repeating it changes nothing. */
export const prepareScheduleTables = async (database: SqliteDatabase): Promise<void> => {
  await database.exec(`${tables}\n${recordMigration(2)}`);
  const columns = new Set((await database.all('PRAGMA table_info(events)')).map(({ name }) => name));
  await addColumns(database, columns, {
    linked_event_id: 'TEXT',
    reminder_offset_minutes: 'INTEGER',
    time_source: 'TEXT',
    provenance_json: 'TEXT',
  });
  await database.exec(recordMigration(3));
  await inTransaction(database, async () => {
    await addColumns(database, columns, {
      repeat_json: 'TEXT',
      revision: 'INTEGER NOT NULL DEFAULT 0',
    });
    await backUpTables(database, 'backup_v3');
    await database.exec(`${recordMigration(4)} PRAGMA user_version=4;`);
  });
  await inTransaction(database, async () => {
    await backUpTables(database, 'backup_v4');
    await database.exec(`${recordMigration(5)} PRAGMA user_version=5;`);
  });
  await database.exec(`${recordMigration(6)} PRAGMA user_version=6;`);
};
