import { z } from 'zod';
import { type DeletionReceipt, deletionReceiptSchema } from '@/data/schemas';
import { t } from '@/i18n';
import { createQueue } from '@/state';
import { apiBaseUrl } from './serviceAddresses';

const KEY = `wrenfold:deletion:v2:${apiBaseUrl}`;
const OLDER_KEY = `wrenfold:deletion:v1:${apiBaseUrl}`;

const deletionRecordSchema = deletionReceiptSchema.extend({
  ownerId: z.string().nullable(),
  dismissed: z.boolean(),
  confirmed: z.boolean(),
});

/** A request to delete an account, as the device remembers it after the account is gone. */
export type DeletionRecord = z.infer<typeof deletionRecordSchema>;

interface KeyValue {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

/** The list of deletion requests on this device. */
export function createDeletionRecords({ getItem, setItem, removeItem }: KeyValue) {
  const queue = createQueue();

  const write = (records: readonly DeletionRecord[]): Promise<void> => setItem(KEY, JSON.stringify(records));

  const read = async (): Promise<DeletionRecord[]> => {
    try {
      const stored = await getItem(KEY);
      if (stored) return deletionRecordSchema.array().parse(JSON.parse(stored));
      const older = await getItem(OLDER_KEY);
      if (!older) return [];
      const receipt = deletionReceiptSchema.parse(JSON.parse(older));
      const records = [
        { ...receipt, ownerId: null, dismissed: false, confirmed: receipt.state === 'complete' },
      ];
      await write(records);
      await removeItem(OLDER_KEY);
      return records;
    } catch {
      throw new Error(t('account.deletion.recordsUnreadable'));
    }
  };

  /** Writes what the change makes of the list; null leaves it as it is. */
  const change = (make: (records: DeletionRecord[]) => DeletionRecord[] | null): Promise<void> =>
    queue.run(async () => {
      const changed = make(await read());
      if (changed) await write(changed);
    });

  const changeRecord = (receipt: string, values: Partial<DeletionRecord>): Promise<void> =>
    change((records) =>
      records.map((record) => (record.receipt === receipt ? { ...record, ...values } : record)),
    );

  return {
    rememberDeletion: (receipt: DeletionReceipt, ownerId: string | null): Promise<void> =>
      change((records) =>
        records.some((record) => record.receipt === receipt.receipt)
          ? records.map((record) => (record.receipt === receipt.receipt ? { ...record, ...receipt } : record))
          : [...records, { ...receipt, ownerId, dismissed: false, confirmed: false }],
      ),
    updateSavedDeletion: (receipt: DeletionReceipt): Promise<void> =>
      changeRecord(receipt.receipt, { ...receipt, confirmed: true }),
    clearSavedDeletion: (receipt: string): Promise<void> =>
      change((records) => records.filter((record) => record.receipt !== receipt)),
    savedDeletions: (): Promise<DeletionRecord[]> => queue.run(read),
    dismissDeletion: (receipt: string): Promise<void> => changeRecord(receipt, { dismissed: true }),
    /** Closes the notices of everybody else's deletions. */
    hideOtherAccountDeletions: (ownerId: string): Promise<void> =>
      change((records) =>
        records.some((record) => record.ownerId !== ownerId && !record.dismissed)
          ? records.map((record) => (record.ownerId === ownerId ? record : { ...record, dismissed: true }))
          : null,
      ),
  };
}

export type DeletionRecords = ReturnType<typeof createDeletionRecords>;

/** The last deletion whose notice is still open, of one owner when one is given. */
export const visibleDeletion = (
  records: readonly DeletionRecord[],
  ownerId?: string | null,
): DeletionRecord | null =>
  records.filter((record) => !record.dismissed && (!ownerId || record.ownerId === ownerId)).at(-1) ?? null;
