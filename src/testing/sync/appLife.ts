import type { SqliteDatabase } from '@/platform/sqlite';

const never = (): Promise<never> => new Promise(() => undefined);

/** The life of an app that can be killed: work that outlives it must not go on, but waits for ever. */
export function startLife() {
  let alive = true;
  const lives =
    <Arguments extends unknown[], R>(work: (...values: Arguments) => Promise<R>) =>
    (...values: Arguments): Promise<R> =>
      alive ? work(...values).then((result) => (alive ? result : never())) : never();
  return {
    lives,
    /** The app's way to a database that outlives it. */
    opened: (database: SqliteDatabase): SqliteDatabase => ({
      exec: lives((sql) => database.exec(sql)),
      run: lives((sql, values) => database.run(sql, values)),
      all: lives((sql, values) => database.all(sql, values)),
    }),
    end: (): void => {
      alive = false;
    },
  };
}
