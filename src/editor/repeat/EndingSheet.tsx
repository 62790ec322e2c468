import { View } from 'react-native';
import type { DateKey, RepeatRule } from '@/core';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Sheet, Text } from '@/ui';
import { PillChoice } from '../choices/PillChoice';
import { DateSelection } from '../fields/DateSelection';
import { TightField } from '../TightField';
import { type EndingKind, endingOf, withEnding } from './ruleDraft';

interface EndingSheetProps {
  rule: RepeatRule;
  start: DateKey;
  problem: string | null;
  /** The count as typed; it outlives a change to another ending. */
  countText: string;
  onCountText: (text: string) => void;
  onChange: (rule: RepeatRule) => void;
  onClose: () => void;
}

/** How a rule ends: never, with a date or after a number of times. */
export const EndingSheet = (props: EndingSheetProps) => {
  const { rule, start, problem, countText, onCountText, onChange, onClose } = props;
  const choose = (kind: EndingKind) => {
    const ending = {
      never: {},
      date: { until: rule.until ?? start },
      count: { count: Number(countText) },
    }[kind];
    onChange(withEnding(rule, ending));
  };
  return (
    <Sheet visible title={t('repeat.end.title')} onClose={onClose}>
      <View style={{ gap: spacing.md }}>
        <PillChoice<EndingKind>
          value={endingOf(rule)}
          options={[
            { value: 'never', label: t('repeat.end.optionNever') },
            { value: 'date', label: t('repeat.end.optionDate') },
            { value: 'count', label: t('repeat.end.optionCount') },
          ]}
          onChange={choose}
        />
        {rule.until !== undefined && (
          <DateSelection
            label={t('repeat.end.date')}
            value={rule.until}
            onChange={(until) => onChange(withEnding(rule, { until }))}
          />
        )}
        {rule.count !== undefined && (
          <TightField
            label={t('repeat.end.count')}
            value={countText}
            keyboardType="number-pad"
            onChangeText={(text) => {
              onCountText(text);
              onChange(withEnding(rule, { count: Number(text) }));
            }}
          />
        )}
        <Text variant="bodySmall" tone="muted">
          {t('repeat.end.hint')}
        </Text>
        <ErrorLine text={problem} />
        <Button onPress={onClose}>{t('common.done')}</Button>
      </View>
    </Sheet>
  );
};
