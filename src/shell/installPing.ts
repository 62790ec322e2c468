export interface InstallPingBody {
  installId: string;
  platform: string;
  appVersion: string;
  channel: string;
}

interface PingDependencies {
  read(): Promise<string | null>;
  write(text: string): Promise<void>;
  newId(): string;
  /** The current day in UTC. */
  today(): string;
  platform: string;
  appVersion: string;
  channel: string;
  send(body: InstallPingBody): Promise<boolean>;
}

interface InstallRecord {
  id?: unknown;
  lastDay?: unknown;
}

async function storedRecord(read: PingDependencies['read']): Promise<InstallRecord> {
  try {
    const record: unknown = JSON.parse((await read()) ?? 'null');
    return typeof record === 'object' && record !== null ? record : {};
  } catch {
    // A record that can't be read is made anew.
    return {};
  }
}

const isInstallId = (id: unknown): id is string => typeof id === 'string' && /^[0-9a-f-]{36}$/i.test(id);

/** Tells the service of this installation, at most once a day; true when the service took it. */
export async function pingInstallOnce(dependencies: PingDependencies): Promise<boolean> {
  const { read, write, newId, platform, appVersion: version, channel, send } = dependencies;
  const record = await storedRecord(read);
  const known = isInstallId(record.id);
  const installId = isInstallId(record.id) ? record.id : newId();
  const today = dependencies.today();
  if (known && record.lastDay === today) return false;
  if (!known) await write(JSON.stringify({ id: installId }));
  const sent = await send({ installId, platform, appVersion: version, channel }).catch(() => false);
  if (sent) await write(JSON.stringify({ id: installId, lastDay: today }));
  return sent;
}
