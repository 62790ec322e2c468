import { View } from 'react-native';
import type { DateKey, MonthlyOn, Weekday } from '@/core';
import { formatNumber, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { DayChoice, DayGrid, FieldLabel, Text } from '@/ui';
import { PillChoice } from '../choices/PillChoice';
import { monthlyOn, ordinals, toggled, weekdayOrder, withMonthlyWeekday } from './patternDraft';
import { weekdayText } from './ruleTexts';

interface WeekdayChoiceProps {
  selected: readonly Weekday[];
  onPress: (weekday: Weekday) => void;
}

/** The seven weekdays in the user's order. */
export const WeekdayChoice = ({ selected, onPress }: WeekdayChoiceProps) => {
  const { weekStart } = usePreferences();
  return (
    <DayGrid>
      {weekdayOrder(weekStart).map((weekday) => (
        <DayChoice
          key={weekday}
          label={weekdayText(weekday, 'short')}
          accessibilityLabel={weekdayText(weekday, 'long')}
          selected={selected.includes(weekday)}
          onPress={() => onPress(weekday)}
        />
      ))}
    </DayGrid>
  );
};

const monthDays = Array.from({ length: 31 }, (_, index) => index + 1);

const positions = { 1: 'first', 2: 'second', 3: 'third', 4: 'fourth', [-1]: 'last' };

interface MonthDaysProps {
  value: MonthlyOn | undefined;
  start: DateKey;
  onChange: (on: MonthlyOn) => void;
}

/** The days of every month: by date, or by weekday. */
export const MonthDays = ({ value, start, onChange }: MonthDaysProps) => (
  <>
    <PillChoice<MonthlyOn['kind']>
      value={value?.kind}
      options={[
        { value: 'dates', label: t('repeat.monthly.onDates') },
        { value: 'weekday', label: t('repeat.monthly.onWeekday') },
      ]}
      onChange={(kind) => onChange(monthlyOn(kind, start))}
    />
    {value?.kind === 'weekday' ? (
      <>
        <PillChoice
          value={value.ordinal}
          options={ordinals.map((ordinal) => ({
            value: ordinal,
            label: t('repeat.monthly.ordinal', { position: positions[ordinal] }),
          }))}
          onChange={(ordinal) => onChange(withMonthlyWeekday(value, { ordinal }))}
        />
        <WeekdayChoice
          selected={[value.weekday]}
          onPress={(weekday) => onChange(withMonthlyWeekday(value, { weekday }))}
        />
      </>
    ) : (
      <View style={{ gap: spacing.xs }}>
        <FieldLabel>{t('repeat.monthly.daysOfMonth')}</FieldLabel>
        <DayGrid>
          {monthDays.map((day) => (
            <DayChoice
              key={day}
              label={formatNumber(day)}
              accessibilityLabel={t('repeat.monthly.dayA11y', { day })}
              selected={value?.dates.includes(day) ?? false}
              onPress={() => onChange({ kind: 'dates', dates: toggled(value?.dates ?? [], day) })}
            />
          ))}
        </DayGrid>
        <Text variant="bodySmall" tone="muted">
          {t('repeat.monthly.shortMonths')}
        </Text>
      </View>
    )}
  </>
);
