import type { ScheduleItem } from '@/core';
import type { SqliteDatabase, SqliteRow, SqliteValue } from '@/platform/sqlite';
import { storedJson } from './storedJson';

type Column = SqliteValue | undefined;

const byEvent = (rows: readonly SqliteRow[]): Map<Column, SqliteRow[]> => {
  const groups = new Map<Column, SqliteRow[]>();
  for (const row of rows) groups.set(row.event_id, [...(groups.get(row.event_id) ?? []), row]);
  return groups;
};

const storedException = ({ cancelled, patch_json }: SqliteRow): object => ({
  ...(cancelled !== 0 && { cancelled: true }),
  ...(patch_json && { patch: storedJson(patch_json) }),
});

const storedRepeat = ({ repeat_json, repeat_frequency, repeat_until }: SqliteRow): unknown =>
  repeat_json
    ? storedJson(repeat_json)
    : { frequency: repeat_frequency, ...(repeat_until && { until: repeat_until }) };

/** The items of the tables, in their order and still unchecked. */
export const readEventRows = async (database: SqliteDatabase): Promise<unknown[]> => {
  const events = await database.all('SELECT * FROM events ORDER BY sort_order');
  const reminders = byEvent(
    await database.all('SELECT event_id, minutes_before FROM event_reminders ORDER BY sort_order'),
  );
  const exceptions = byEvent(await database.all('SELECT * FROM event_exceptions'));
  return events.map((row) => {
    const isReminder = row.item_type === 'reminder';
    const changed = exceptions.get(row.id);
    return {
      id: row.id,
      title: row.title,
      location: row.location,
      date: row.date,
      startMinute: row.start_minute,
      duration: row.duration,
      itemType: row.item_type,
      categoryId: isReminder ? null : row.category_id,
      allDay: row.all_day !== 0,
      repeat: storedRepeat(row),
      revision: row.revision,
      ...(row.provenance_json && { provenance: storedJson(row.provenance_json) }),
      reminders: (reminders.get(row.id) ?? []).map(({ minutes_before }) => minutes_before),
      ...(row.time_zone && { timeZone: row.time_zone }),
      ...(row.duration_source && { durationSource: row.duration_source }),
      ...(row.time_source && { timeSource: row.time_source }),
      colorId: isReminder ? null : row.color_id,
      ...(row.note && { note: row.note }),
      ...(isReminder && row.linked_event_id && { linkedEventId: row.linked_event_id }),
      ...(isReminder &&
        row.reminder_offset_minutes !== null && { reminderOffsetMinutes: row.reminder_offset_minutes }),
      ...(changed && {
        exceptions: Object.fromEntries(
          changed.map((change) => [change.occurrence_date, storedException(change)]),
        ),
      }),
    };
  });
};

const eventValues = (item: ScheduleItem, position: number): Record<string, SqliteValue> => {
  const { repeat, provenance } = item;
  const isReminder = item.itemType === 'reminder';
  const isOlderFrequency = repeat.frequency !== 'monthly' && repeat.frequency !== 'yearly';
  return {
    id: item.id,
    title: item.title,
    location: item.location,
    date: item.date,
    start_minute: item.startMinute,
    duration: item.duration,
    item_type: item.itemType,
    category_id: item.categoryId,
    all_day: item.allDay ? 1 : 0,
    repeat_frequency: isOlderFrequency ? repeat.frequency : 'none',
    repeat_until: repeat.until ?? null,
    time_zone: item.timeZone ?? null,
    duration_source: item.durationSource ?? null,
    color_id: isReminder ? null : (item.colorId ?? null),
    note: item.note ?? null,
    sort_order: position,
    linked_event_id: (isReminder && item.linkedEventId) || null,
    reminder_offset_minutes: isReminder ? (item.reminderOffsetMinutes ?? null) : null,
    time_source: item.timeSource ?? null,
    provenance_json: provenance ? JSON.stringify(provenance) : null,
    repeat_json: JSON.stringify(repeat),
    revision: item.revision ?? 0,
  };
};

/** Inserts a row, or updates all its other columns when its id exists. */
export const upsertRow = async (
  database: SqliteDatabase,
  table: string,
  key: string,
  row: Record<string, SqliteValue>,
): Promise<void> => {
  const columns = Object.keys(row);
  const updates = columns.filter((name) => name !== key).map((name) => `${name}=excluded.${name}`);
  await database.run(
    `INSERT INTO ${table}(${columns.join(',')}) VALUES(${columns.map(() => '?').join(',')})
     ON CONFLICT(${key}) DO UPDATE SET ${updates.join(',')}`,
    Object.values(row),
  );
};

/** Deletes the rows whose ids are not among those to keep. */
export const keepRows = async (
  database: SqliteDatabase,
  table: 'events' | 'event_categories',
  ids: readonly string[],
): Promise<void> => {
  const kept = new Set<SqliteValue | undefined>(ids);
  for (const { id } of await database.all(`SELECT id FROM ${table}`)) {
    if (id !== undefined && !kept.has(id)) await database.run(`DELETE FROM ${table} WHERE id=?`, [id]);
  }
};

/** Makes the tables hold exactly these items. */
export const writeEventRows = async (
  database: SqliteDatabase,
  items: readonly ScheduleItem[],
): Promise<void> => {
  await keepRows(
    database,
    'events',
    items.map(({ id }) => id),
  );
  for (const [position, item] of items.entries()) {
    await upsertRow(database, 'events', 'id', eventValues(item, position));
    await database.run('DELETE FROM event_reminders WHERE event_id=?', [item.id]);
    // An item may name an offset twice, the table only once.
    for (const [order, minutes] of [...new Set(item.reminders)].entries()) {
      await database.run('INSERT INTO event_reminders(event_id,minutes_before,sort_order) VALUES(?,?,?)', [
        item.id,
        minutes,
        order,
      ]);
    }
    await database.run('DELETE FROM event_exceptions WHERE event_id=?', [item.id]);
    for (const [key, { cancelled, patch }] of Object.entries(item.exceptions ?? {})) {
      await database.run(
        'INSERT INTO event_exceptions(event_id,occurrence_date,cancelled,patch_json) VALUES(?,?,?,?)',
        [item.id, key, cancelled ? 1 : 0, patch ? JSON.stringify(patch) : null],
      );
    }
  }
};
