import { useState } from 'react';
import { View } from 'react-native';
import { stageLabel } from '@/customerBook';
import { fieldLabel } from '@/customers';
import {
  type B2CustomerSnapshot,
  CUSTOMER_NAME_MAX,
  CUSTOMER_STAGES,
  cformFieldMax,
  LONG_FIELDS,
} from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Field, FieldLabel, SelectionCard, Text } from '@/ui';
import { fieldEntries } from '../../blocks/changes/customerChanges';
import { type Correction, CorrectionSheet } from './CorrectionSheet';

interface CustomerEditorProps extends Correction {
  customer: B2CustomerSnapshot;
  creating: boolean;
  onSave: (customer: B2CustomerSnapshot) => void;
}

/** Corrects what a proposal writes of a customer: only the fields that it has filled in. */
export const CustomerEditor = ({ customer, creating, onSave, ...correction }: CustomerEditorProps) => {
  const [name, setName] = useState(customer.name);
  const [stage, setStage] = useState(customer.stage);
  const [entries, setEntries] = useState(() => fieldEntries(customer.fields));

  const filled = entries
    .map(({ field, value }) => [field, value.trim()] as const)
    .filter(([, value]) => value !== '');
  const changesNothing = !creating && name.trim() === customer.name && !stage && filled.length === 0;
  const save = () =>
    onSave({
      id: customer.id,
      name: name.trim(),
      ...(stage && { stage }),
      fields: Object.fromEntries(filled),
    });

  const stages = [
    { value: undefined, label: t(creating ? 'zolvi.edit.stageDefault' : 'zolvi.edit.stageKeep') },
    ...CUSTOMER_STAGES.map((value) => ({ value, label: stageLabel(value) })),
  ];
  return (
    <CorrectionSheet
      {...correction}
      title={t(creating ? 'zolvi.edit.newCustomer' : 'zolvi.edit.customer')}
      disabled={name.trim() === '' || changesNothing}
      onDone={save}
    >
      <Field
        compact
        label={fieldLabel('name')}
        maxLength={CUSTOMER_NAME_MAX}
        value={name}
        onChangeText={setName}
      />
      {entries.map(({ field, value }) => (
        <Field
          key={field}
          compact
          label={fieldLabel(field)}
          maxLength={cformFieldMax(field)}
          multiline={LONG_FIELDS.has(field)}
          numberOfLines={LONG_FIELDS.has(field) ? 3 : undefined}
          value={value}
          onChangeText={(next) =>
            setEntries((all) => all.map((entry) => (entry.field === field ? { field, value: next } : entry)))
          }
        />
      ))}
      <View style={{ gap: spacing.xs }}>
        <FieldLabel>{t('zolvi.review.stage')}</FieldLabel>
        {stages.map(({ value, label }) => (
          <SelectionCard key={label} label={label} selected={value === stage} onPress={() => setStage(value)}>
            <Text variant="itemTitle">{label}</Text>
          </SelectionCard>
        ))}
      </View>
    </CorrectionSheet>
  );
};
