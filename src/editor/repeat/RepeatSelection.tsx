import { View } from 'react-native';
import type { DateKey, RepeatRule } from '@/core';
import { t } from '@/i18n';
import { type FormKeeper, useChildKeeper, useKeptState } from '@/items';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { FieldLabel, InfoButton, NavRow, SheetPresence, Text } from '@/ui';
import { repeatText } from '@/wording';
import { type RepeatEditorItem, RepeatRuleEditor } from './RepeatRuleEditor';

interface RepeatSelectionProps extends RepeatEditorItem {
  /** Keeps what is typed here while the window changes its layout. */
  keeper?: FormKeeper;
  onChange: (rule: RepeatRule) => void;
  onDateChange: (date: DateKey) => void;
}

/** The line of a form that shows when its item repeats and opens the rule's editor. */
export const RepeatSelection = ({ onChange, onDateChange, keeper, ...item }: RepeatSelectionProps) => {
  const { timeFormat } = usePreferences();
  /** A new value for each opening of the rule's page. */
  const [page, setPage] = useKeptState<object | null>(keeper, 'repeatPage', null);
  const pageKeeper = useChildKeeper(keeper, 'repeat', page);
  const summary = repeatText(item.value, item.date, item, timeFormat);
  const label = t('repeat.fieldLabel');
  const info = (
    <InfoButton title={label}>
      <Text variant="body">{t('repeat.info.body')}</Text>
      <Text variant="body">{t('repeat.info.never')}</Text>
      <Text variant="body">{t('repeat.info.until')}</Text>
      <Text variant="body">{t('repeat.info.count')}</Text>
    </InfoButton>
  );
  return (
    <View style={{ gap: spacing.xs }}>
      <FieldLabel info={info}>{label}</FieldLabel>
      <NavRow
        icon="repeat"
        label={summary}
        accessibilityLabel={t('common.a11yJoin', { first: label, second: summary })}
        onPress={() => setPage({})}
      />
      <SheetPresence value={page}>
        {() => (
          <RepeatRuleEditor
            {...item}
            keeper={pageKeeper}
            onClose={() => setPage(null)}
            onSave={(rule, date) => {
              onChange(rule);
              onDateChange(date);
              setPage(null);
            }}
          />
        )}
      </SheetPresence>
    </View>
  );
};
