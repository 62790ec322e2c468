import { t } from '@/i18n';
import type { WrittenEvents } from './executions';

/** The changes are on this device, but the service could not be told. */
export class UnconfirmedSaveError extends Error {
  readonly localSaved = true;

  constructor(
    cause: unknown,
    readonly written: WrittenEvents | undefined,
  ) {
    super(t('ask.execution.receiptNotRefreshed'), { cause });
    this.name = 'UnconfirmedSaveError';
  }
}
