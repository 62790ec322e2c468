import { useState } from 'react';
import { View } from 'react-native';
import { stageLabel, updateCustomer } from '@/customerBook';
import { CUSTOMER_STAGES, type CustomerStage } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, SelectionCard, Sheet, Text, useSubmit, useToast } from '@/ui';

interface StageSheetProps {
  customerId: string;
  stage: CustomerStage;
  onClose: () => void;
}

export const StageSheet = ({ customerId, stage, onClose }: StageSheetProps) => {
  const { show } = useToast();
  const [current] = useState(stage);
  const [chosen, setChosen] = useState(stage);
  const { busy, error, submit } = useSubmit(() => {
    onClose();
    show(t('common.toast.saved'));
  });
  return (
    <Sheet
      visible
      title={t('customers.stage.title')}
      onClose={onClose}
      dismissDisabled={busy}
      footer={
        <Button
          busy={busy}
          busyLabel={t('common.saving')}
          disabled={chosen === current}
          onPress={() => submit(() => updateCustomer(customerId, { stage: chosen }))}
        >
          {t('customers.stage.save')}
        </Button>
      }
    >
      <View role="radiogroup" style={{ gap: spacing.xs }}>
        {CUSTOMER_STAGES.map((each) => (
          <SelectionCard
            key={each}
            label={stageLabel(each)}
            selected={each === chosen}
            disabled={busy}
            onPress={() => setChosen(each)}
          >
            <Text variant="itemTitle">{stageLabel(each)}</Text>
          </SelectionCard>
        ))}
        <ErrorLine text={error} />
      </View>
    </Sheet>
  );
};
