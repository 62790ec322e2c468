import { useState } from 'react';
import { View } from 'react-native';
import { type DateKey, formatMinute, type Occurrence, parseDateKey, type ScheduleItem } from '@/core';
import type { CandidateTarget } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { FieldLabel, Pill, Text } from '@/ui';
import { PillRow } from '../choices/PillChoice';
import { TightField } from '../TightField';
import { targetInstances, targetScopes } from './operationTargets';

/** A date that is still being typed lists nothing. */
function instancesFrom(events: readonly ScheduleItem[], item: ScheduleItem, from: string): Occurrence[] {
  try {
    parseDateKey(from);
  } catch {
    return [];
  }
  return targetInstances(events, item, from);
}

interface RepeatRangeProps {
  item: ScheduleItem;
  events: readonly ScheduleItem[];
  target: CandidateTarget;
  /** The first date of the list of occurrences. */
  date: DateKey;
  disabled: boolean;
  onChoose: (scope: CandidateTarget['scope'], occurrenceKey?: string) => void;
}

/** How much of a repeating item is meant: all of it, one time of day, or one occurrence. */
export const RepeatRange = ({ item, events, target, date, disabled, onChoose }: RepeatRangeProps) => {
  const { timeFormat } = usePreferences();
  const [from, setFrom] = useState<string>(date);
  const instances = instancesFrom(events, item, from);
  const choose: typeof onChoose = (scope, key) => {
    if (!disabled) onChoose(scope, key);
  };
  return (
    <View style={{ gap: spacing.xs }}>
      <FieldLabel>{t('assistant.review.repeatRange')}</FieldLabel>
      <PillRow>
        {targetScopes(item).map((scope) => (
          <Pill
            key={scope}
            label={t(`assistant.review.scope.${scope}`)}
            selected={target.scope === scope}
            onPress={() =>
              choose(scope, scope === 'series' ? item.date : (instances[0]?.occurrenceKey ?? ''))
            }
          />
        ))}
      </PillRow>
      {target.scope !== 'series' && (
        <>
          <TightField
            label={t('assistant.review.occurrencesFrom')}
            value={from}
            editable={!disabled}
            onChangeText={setFrom}
          />
          <PillRow>
            {instances.map(({ occurrenceKey, actualDate, startMinute, allDay }) => (
              <Pill
                key={occurrenceKey}
                label={t('assistant.review.occurrence', {
                  date: actualDate,
                  time: allDay ? t('common.allDay') : formatMinute(startMinute, timeFormat),
                })}
                selected={occurrenceKey === target.occurrenceKey}
                onPress={() => choose(target.scope, occurrenceKey)}
              />
            ))}
          </PillRow>
          {instances.length === 0 && (
            <Text variant="bodySmall" tone="muted">
              {t('assistant.review.noUpcoming')}
            </Text>
          )}
        </>
      )}
    </View>
  );
};
