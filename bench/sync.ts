import { randomUUID } from 'node:crypto';
import { entityKey, localEntities } from '@/data';
import { SYNC_PROTOCOL_VERSION, type SyncChange } from '@/data/schemas';
import { SyncEngine } from '@/sync/engine/SyncEngine';
import { benchRepository, benchState } from './data';
import type { Report } from './report';

const at = '2026-01-01T00:00:00.000Z';

/** The state of a device in step with its account. */
function syncedState(userId: string, epoch: string) {
  const state = benchState();
  const changes = localEntities(state).map(
    (entity, index): SyncChange => ({
      kind: entity.kind,
      entityId: entity.value.id,
      revision: index + 1,
      serverUpdatedAt: at,
      entity,
      operationId: randomUUID(),
    }),
  );
  const baseline = Object.fromEntries(
    changes.map((change) => [entityKey(change.kind, change.entityId), change]),
  );
  const binding = { userId, epoch, cursor: changes.length, lastSuccess: at };
  return { ...state, sourceOwnerId: userId, baseline, binding };
}

const noRequest = (): Promise<never> => Promise.reject(new Error('An idle run asks for nothing else.'));

/** What the sync costs every few seconds while nothing changes. */
export function syncBench(report: Report): void {
  const [userId, epoch] = [randomUUID(), randomUUID()];
  const state = syncedState(userId, epoch);
  const text = JSON.stringify(state);
  const revision = state.binding.cursor;
  const engine = new SyncEngine({
    repository: benchRepository(() => state),
    transport: {
      status: async () => ({
        protocolVersion: SYNC_PROTOCOL_VERSION,
        epoch,
        revision,
        initialized: true,
        liveCount: revision,
      }),
      pull: noRequest,
      page: noRequest,
      push: noRequest,
      prepare: noRequest,
      upload: noRequest,
      download: noRequest,
    },
    id: randomUUID,
    readPhoto: noRequest,
    savePhoto: noRequest,
    access: () => ({ userId, generation: 1 }),
  });
  report({
    name: 'a run of the sync when nothing has changed',
    prepare: () => engine.sync(),
    run: async () => {
      await engine.sync();
      if (engine.snapshot().status !== 'synced') throw new Error(engine.snapshot().error);
    },
    limit: 0.1,
    yardstick: () => JSON.parse(text),
  });
}
