import { t } from '@/i18n';
import { DiscardQuestion, type DiscardQuestionProps } from '../DiscardQuestion';

type ConfirmDiscardProps = Pick<DiscardQuestionProps, 'onDiscard' | 'onKeep'>;

/** Asks before the edits of a rule's page are lost. */
export const ConfirmDiscard = (props: ConfirmDiscardProps) => (
  <DiscardQuestion title={t('repeat.discard.title')} body={t('repeat.discard.body')} {...props} />
);
