import { setImmediate } from 'node:timers/promises';
import type { Random } from '@/core/rules/testRules';
import type { Fault, TestDevice } from './TestDevice';

/** How many runs a simulation makes; SEEDS=2000 looks deeper. */
export const SEEDS = Number(process.env.SEEDS ?? 30);

/** Makes all runs of a simulation; the failure names the seeds of all that failed, and FIRST=7 SEEDS=1 repeats one alone. */
export async function runSeeds<R>(simulate: (seed: number) => Promise<R>): Promise<R[]> {
  const first = Number(process.env.FIRST ?? 0);
  const results: R[] = [];
  const failures = new Map<number, unknown>();
  for (let seed = first; seed < first + SEEDS; seed++) {
    await simulate(seed).then(
      (result) => results.push(result),
      (error) => failures.set(seed, error),
    );
  }
  const [cause] = failures.values();
  if (failures.size > 0) throw new Error(`With the seeds ${[...failures.keys()].join(', ')}`, { cause });
  return results;
}

/** An id for a new item; every other one is as long as after many cuts, of which the next ids tell only a part. */
export const newId = ({ pick }: Random, name: string): string =>
  pick(name, name + '~1pa42h0~2024-01-08'.repeat(6));

/** Lets what is under way go on for a while. */
export const pause = async (turns: number): Promise<void> => {
  for (let turn = 0; turn < turns; turn++) await setImmediate();
};

const faults: Fault[] = ['offline', 'lost reply'];

/** A connection that fails now and then, to a service that often refuses something. */
export const poorConnection =
  ({ below }: Random) =>
  (path: string): Fault => {
    if (path === '/sync/push' && below(4) === 0) return 'refused batch';
    return faults[below(30)] ?? null;
  };

/** What the user of a device sees, photos by their content. */
export async function shownOn({ repository, files }: TestDevice) {
  const { events, categories, days } = await repository.read();
  const photo = (uri: string | null) => (uri === null ? null : (files.get(uri) ?? 'missing'));
  return { events, categories, days: days.map((day) => ({ ...day, photoUri: photo(day.photoUri) })) };
}
