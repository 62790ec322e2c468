import { createHash, randomUUID } from 'node:crypto';
import {
  createLocalRepository,
  createSqliteStateStore,
  LocalPhotoUnavailableError,
  type LocalState,
  newLocalState,
  type StateChange,
} from '@/data';
import { syncPushReplySchema, syncPushSchema } from '@/data/schemas';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { AccountChangedError, type ServiceReply, type ServiceRequest } from '@/session';
import { SyncEngine } from '@/sync/engine/SyncEngine';
import { createSyncTransport } from '@/sync/transport/syncTransport';
import type { openServiceInProcess } from '../../../service/inProcess';
import { startLife } from './appLife';

export type TestService = ReturnType<typeof openServiceInProcess>;
export type TestUser = ReturnType<TestService['signUp']>;

/** What may go wrong between a device and the service, asked at every request. */
export type Fault = 'offline' | 'lost reply' | 'refused batch' | null;

interface Answer {
  status: number;
  body?: unknown;
}

/** Sends a push without its first batch, and says that the service refused that one, unless it has accepted it before. */
async function refuseFirstBatch(
  { database }: TestService,
  { path, body }: ServiceRequest,
  send: (body: unknown) => Promise<Answer>,
): Promise<Answer> {
  const { data: push } = syncPushSchema.safeParse(path === '/sync/push' ? body : undefined);
  const [refused, ...others] = push?.batches ?? [];
  if (!refused || database.get('SELECT 1 FROM batches WHERE batch_id = ?', refused.batchId))
    return send(body);
  const { batchId, operations } = refused;
  const operationIds = operations.map(({ operationId }) => operationId);
  const receipt = { batchId, operationIds, revision: 0, outcome: 'invalid', code: 'REFUSED' };
  const none = { status: 200, body: { epoch: push?.epoch, revision: 0, receipts: [] } };
  const reply = others.length > 0 ? await send({ ...push, batches: others }) : none;
  if (reply.status !== 200) return reply;
  const answer = syncPushReplySchema.parse(reply.body);
  return { ...reply, body: { ...answer, receipts: [receipt, ...answer.receipts] } };
}

/** One run of the app on a device: whatever it was doing stops when it is killed. */
function startApp(device: TestDevice, first: LocalState) {
  const { lives, opened, end } = startLife();
  const database = opened(device.database);
  const repository = createLocalRepository(
    createSqliteStateStore(
      async () => database,
      async () => first,
    ),
    randomUUID,
  );
  repository.subscribe((change) => device.onChange(change));

  const engine = new SyncEngine({
    repository,
    transport: createSyncTransport(lives(device.request), () => undefined),
    id: randomUUID,
    access: () => ({ userId: device.user?.userId ?? null, generation: device.generation }),
    readPhoto: lives(async (uri) => {
      const base64 = device.files.get(uri);
      if (base64 === undefined) throw new LocalPhotoUnavailableError();
      const bytes = Buffer.from(base64, 'base64');
      return { base64, bytes: bytes.length, sha256: createHash('sha256').update(bytes).digest('hex') };
    }),
    savePhoto: lives(async (base64, { mediaId }) => {
      const uri = `file:///${mediaId}.jpg`;
      device.files.set(uri, base64);
      return uri;
    }),
    hasPhoto: lives(async (uri) => device.files.has(uri)),
    discardPhoto: lives(async (uri) => void device.files.delete(uri)),
  });
  return {
    engine,
    repository,
    kill: async (): Promise<void> => {
      end();
      // What the app had begun and not finished is as if it never was.
      await device.database.exec('ROLLBACK').catch(() => undefined);
    },
  };
}

/** A phone with its storage, whose app can be killed at any moment. */
export class TestDevice {
  readonly database = openDatabaseFile(':memory:');
  /** Photos by their address, in base64. */
  readonly files = new Map<string, string>();
  user: TestUser | null = null;
  generation = 0;
  fault: (path: string) => Fault = () => null;
  onChange: (change: StateChange) => void = () => undefined;
  onReply: (request: ServiceRequest, reply: ServiceReply) => void = () => undefined;
  private app: ReturnType<typeof startApp>;

  constructor(
    readonly service: TestService,
    first: Partial<LocalState> = {},
  ) {
    this.app = startApp(this, { ...newLocalState(randomUUID), ...first });
  }

  get engine(): SyncEngine {
    return this.app.engine;
  }

  get repository() {
    return this.app.repository;
  }

  /** Asks the service for something, as the account that is signed in. */
  readonly request = async (request: ServiceRequest): Promise<ServiceReply> => {
    const { user, generation } = this;
    request.signal?.throwIfAborted();
    const fault = this.fault(request.path);
    if (!user || fault === 'offline') throw new TypeError('Network request failed');
    const headers = { ...user.headers, ...request.headers };
    const path = `/api/v1${request.path}`;
    const ask = (body: unknown) => this.service.request({ ...request, body, path, headers });
    const { status, body } = await (fault === 'refused batch'
      ? refuseFirstBatch(this.service, request, ask)
      : ask(request.body));
    const reply = { ok: status < 300, status, body };
    this.onReply(request, reply);
    if (fault === 'lost reply') throw new TypeError('Network request failed');
    if (this.user !== user || this.generation !== generation) throw new AccountChangedError();
    request.signal?.throwIfAborted();
    return reply;
  };

  signIn(user: TestUser | null): void {
    this.user = user;
    this.generation += 1;
  }

  async restart(): Promise<void> {
    await this.app.kill();
    this.app = startApp(this, newLocalState(randomUUID));
  }

  /** Signs out as the Me page does: nothing stays on the device. */
  async reset(): Promise<void> {
    this.signIn(null);
    await this.engine.stopForReset();
    await this.repository.clearAll();
    this.files.clear();
    this.engine.setOnline(true);
  }
}
