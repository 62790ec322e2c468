import { randomUUID } from 'node:crypto';
import { batchOf, newDevice, upsert } from '../../../service/sync/testDevice';
import type { TestService, TestUser } from './TestDevice';

/** Puts an account's cloud data in its own place, as after the loss of a server: all that came before is forgotten. */
export async function replaceCloud(service: TestService, user: TestUser): Promise<void> {
  const device = newDevice(service, user);
  const { changes } = await device.pull();
  for (const table of ['changes', 'operations', 'batches']) {
    service.database.run(`DELETE FROM ${table} WHERE user_id = ?`, user.userId);
  }
  service.database.run(
    'UPDATE users SET epoch = ?, revision = 0, live_entities = 0 WHERE id = ?',
    randomUUID(),
    user.userId,
  );
  const entities = changes.flatMap(({ entity }) => entity ?? []);
  if (entities.length > 0) await device.push(batchOf(...entities.map((entity) => upsert(entity))));
}
