import { t } from '@/i18n';

class ImportPendingError extends Error {}

/** The refusal of a local change while the data of an account are being taken in. */
export const importPending = (): Error => new ImportPendingError(t('data.importInProgress'));

export const isImportPending = (error: unknown): boolean => error instanceof ImportPendingError;
