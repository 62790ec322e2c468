import { type Weekday, weekdayName } from '@/core';
import { formatNumber, t } from '@/i18n';
import { DayChoice, DayGrid, FieldLabel, Text } from '@/ui';

/** Monday first, as the user's weeks run. */
const WEEKDAYS: readonly Weekday[] = [1, 2, 3, 4, 5, 6, 0];
const MONTH_DAYS = Array.from({ length: 31 }, (_, index) => index + 1);

/** Every month has it. */
const SAFE_DAY = 28;

interface DaysProps {
  value: number;
  onChange: (value: number) => void;
}

export const WeekdayChoice = ({ value, onChange }: DaysProps) => (
  <>
    <FieldLabel>{t('reminderSheet.weekday')}</FieldLabel>
    <DayGrid>
      {WEEKDAYS.map((weekday) => (
        <DayChoice
          key={weekday}
          label={weekdayName(weekday, 'short')}
          accessibilityLabel={weekdayName(weekday, 'long')}
          selected={weekday === value}
          onPress={() => onChange(weekday)}
        />
      ))}
    </DayGrid>
  </>
);

export const MonthDayChoice = ({ value, onChange }: DaysProps) => (
  <>
    <FieldLabel>{t('reminderSheet.day')}</FieldLabel>
    <DayGrid>
      {MONTH_DAYS.map((day) => (
        <DayChoice
          key={day}
          label={formatNumber(day)}
          accessibilityLabel={t('repeat.monthly.dayA11y', { day })}
          selected={day === value}
          onPress={() => onChange(day)}
        />
      ))}
    </DayGrid>
    {value > SAFE_DAY && (
      <Text variant="bodySmall" tone="muted">
        {t('reminderSheet.shortMonths', { day: value })}
      </Text>
    )}
  </>
);
