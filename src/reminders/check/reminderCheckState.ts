import { z } from 'zod';
import { getItem, setItem } from '@/platform/keyValue';

const KEY = 'zolvi:reminder-check:v1';

const stateSchema = z.object({
  /** The page was shown, by itself or to a user who asked for it. */
  seen: z.boolean(),
  /** The settings that the user said are on, where the app can't see it. */
  confirmed: z.array(z.string()).readonly(),
});

export type ReminderCheckState = z.infer<typeof stateSchema>;

/** What can't be read counts as never seen. */
export async function readReminderCheck(): Promise<ReminderCheckState> {
  try {
    return stateSchema.parse(JSON.parse((await getItem(KEY)) ?? ''));
  } catch {
    return { seen: false, confirmed: [] };
  }
}

export function keepReminderCheck(state: ReminderCheckState): void {
  setItem(KEY, JSON.stringify(state)).catch(() => undefined); // the page comes up once more at worst
}
