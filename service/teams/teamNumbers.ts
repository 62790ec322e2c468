import {
  type ActivityCounts,
  activityCountsSchema,
  CUSTOMER_STAGES,
  type StageCount,
  type TeamWeek,
} from '@/data/schemas';
import type { ServiceDatabase } from '../database/database';
import type { Week } from './weeks';

const ACTIVITIES = activityCountsSchema.keyof().options;

const noCounts = (): ActivityCounts => ({ created: 0, followUp: 0, cform: 0, contacted: 0 });

export const sumCounts = (all: readonly ActivityCounts[]): ActivityCounts => {
  const sum = noCounts();
  for (const counts of all) for (const activity of ACTIVITIES) sum[activity] += counts[activity];
  return sum;
};

/** What each user did in each of the weeks. */
export function readWeeks(
  database: ServiceDatabase,
  userIds: readonly string[],
  weeks: readonly Week[],
): Map<string, TeamWeek[]> {
  const result = new Map(
    userIds.map((id) => [id, weeks.map(({ start }): TeamWeek => ({ start, counts: noCounts() }))]),
  );
  // The weeks are read from their JSON once, and not again for each activity.
  const rows = database.all(
    `WITH weeks AS MATERIALIZED (
       SELECT key AS week, value ->> 'from' AS first, value ->> 'to' AS next FROM json_each(?)
     )
     SELECT user_id, kind, week, count(*) AS count
     FROM json_each(?) AS member
     JOIN weeks
     JOIN activities ON user_id = member.value AND at >= first AND at < next
     GROUP BY user_id, kind, week`,
    JSON.stringify(weeks),
    JSON.stringify(userIds),
  );
  for (const { user_id, kind, week, count } of rows) {
    const counts = result.get(String(user_id))?.[Number(week)]?.counts;
    const activity = ACTIVITIES.find((name) => name === kind);
    if (counts && activity) counts[activity] = Number(count);
  }
  return result;
}

/** When each user last did something with a customer. */
export const readLastActive = (database: ServiceDatabase, userIds: readonly string[]): Map<string, string> =>
  new Map(
    database
      .all(
        `SELECT value AS id, (SELECT max(at) FROM activities WHERE user_id = value) AS at
         FROM json_each(?) WHERE at IS NOT NULL`,
        JSON.stringify(userIds),
      )
      .map(({ id, at }) => [String(id), String(at)]),
  );

/** How many customers of the users stand at each stage. */
export function readStages(database: ServiceDatabase, userIds: readonly string[]): StageCount[] {
  const rows = database.all(
    `SELECT stage, count(*) AS count FROM customers
     WHERE user_id IN (SELECT value FROM json_each(?)) GROUP BY stage`,
    JSON.stringify(userIds),
  );
  const counts = new Map(rows.map(({ stage, count }) => [String(stage), Number(count)]));
  return CUSTOMER_STAGES.map((stage) => ({ stage, count: counts.get(stage) ?? 0 }));
}
