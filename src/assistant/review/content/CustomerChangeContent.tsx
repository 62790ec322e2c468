import { View } from 'react-native';
import { stageLabel } from '@/customerBook';
import { fieldLabel } from '@/customers';
import type { B2Change, B2CustomerSnapshot, B2FollowUp } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { fieldEntries, followUpDate } from '../../blocks/changes/customerChanges';
import { LabelledValue } from './LabelledValue';

interface ChangedLine {
  label: string;
  value: string;
  /** Empty where nothing was filled in; missing where there is nothing to compare with. */
  before?: string;
}

const followUpLines = ({ customerName, date, text }: B2FollowUp): ChangedLine[] => [
  { label: t('zolvi.review.customer'), value: customerName },
  { label: t('zolvi.review.date'), value: followUpDate(date) },
  { label: t('zolvi.review.note'), value: text },
];

function customerLines(after: B2CustomerSnapshot, before: B2CustomerSnapshot | undefined): ChangedLine[] {
  const lines: ChangedLine[] = [];
  if (after.name !== before?.name) {
    lines.push({ label: fieldLabel('name'), value: after.name, before: before?.name });
  }
  if (after.stage) {
    const old = before?.stage && stageLabel(before.stage);
    lines.push({ label: t('zolvi.review.stage'), value: stageLabel(after.stage), before: old });
  }
  for (const { field, value } of fieldEntries(after.fields)) {
    lines.push({ label: fieldLabel(field), value, before: before && (before.fields[field] ?? '') });
  }
  return lines;
}

/** What a change writes into the customer book, with what it replaces. */
export const CustomerChangeContent = ({ change }: { change: B2Change }) => {
  const { followUp, afterCustomer, beforeCustomer, action } = change;
  const lines = followUp
    ? followUpLines(followUp)
    : afterCustomer
      ? customerLines(afterCustomer, action === 'update' ? beforeCustomer : undefined)
      : [];
  return (
    <View style={{ gap: spacing.sm }}>
      {lines.map(({ label, value, before }) => (
        <LabelledValue
          key={label}
          userContent
          label={label}
          value={value}
          before={
            before === ''
              ? t('zolvi.review.beforeEmpty')
              : before && t('zolvi.review.before', { value: before })
          }
        />
      ))}
    </View>
  );
};
