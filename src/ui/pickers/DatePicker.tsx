import { useState } from 'react';
import { Pressable, View } from 'react-native';
import type { DateKey } from '@/core';
import { dateLabel, formatNumber, t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { maxTextGrowth, minTouchTarget, type Palette, radii, spacing } from '@/theme';
import { Button, IconButton } from '../buttons';
import { Sheet } from '../sheet';
import { Text } from '../text';
import { DayGrid } from './DayGrid';
import { monthCells, monthStart, stepMonth } from './monthGrid';
import { useHeldTurn } from './useHeldTurn';

const FACE = 34;

interface DayFaceProps {
  date: DateKey;
  selected: boolean;
  isToday: boolean;
  inMonth: boolean;
}

function faceColors(colors: Palette, { selected, isToday, inMonth }: DayFaceProps) {
  if (selected) return { fill: colors.accent, number: colors.onAccent };
  return {
    fill: isToday ? colors.accentSoft : undefined,
    number: inMonth ? colors.ink : colors.muted,
  };
}

const DayFace = (props: DayFaceProps) => {
  const { colors } = usePreferences();
  const { fill, number } = faceColors(colors, props);
  return (
    <View
      style={{
        width: FACE,
        height: FACE,
        borderRadius: radii.pill,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: fill,
      }}
    >
      <Text
        variant="input"
        maxFontSizeMultiplier={maxTextGrowth.circle}
        style={{ color: number, fontWeight: props.selected || props.isToday ? '700' : '400' }}
      >
        {formatNumber(Number(props.date.slice(8)))}
      </Text>
    </View>
  );
};

interface DatePickerProps {
  selected: DateKey;
  today: DateKey;
  maxDate?: DateKey;
  onSelect: (date: DateKey) => void;
  onClose: () => void;
}

/** A sheet with a month to choose a date from. */
export const DatePicker = ({ selected, today, maxDate, onSelect, onClose }: DatePickerProps) => {
  const { weekStart } = usePreferences();
  const [month, setMonth] = useState(() => monthStart(selected));
  const turn = (months: number): void => setMonth((first) => stepMonth(first, months));
  const held = useHeldTurn(turn);
  const cells = monthCells(month, weekStart);
  const isLate = (date: DateKey): boolean => maxDate !== undefined && date > maxDate;
  const choose = (date: DateKey) => {
    if (isLate(date)) return;
    onSelect(date);
    onClose();
  };
  const spoken = (date: DateKey): string => {
    const label = dateLabel(date, { weekday: 'long', month: 'long', day: 'numeric', year: 'numeric' });
    return date === today ? t('editor.datePicker.todayA11y', { date: label }) : label;
  };
  return (
    <Sheet visible title={t('editor.datePicker.title')} onClose={onClose}>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <IconButton
          name="chevron-left"
          label={t('editor.datePicker.previousMonth')}
          onPress={() => turn(-1)}
          {...held(-1)}
        />
        <Text variant="heading" style={{ flex: 1, textAlign: 'center' }} aria-live="polite">
          {dateLabel(month, { month: 'long', year: 'numeric' })}
        </Text>
        <IconButton
          name="chevron-right"
          label={t('editor.datePicker.nextMonth')}
          onPress={() => turn(1)}
          {...held(1)}
        />
      </View>
      <View style={{ flexDirection: 'row', paddingVertical: spacing.xxs }}>
        {cells.slice(0, 7).map((date) => (
          <Text key={date} variant="caption" tone="muted" style={{ flex: 1, textAlign: 'center' }}>
            {dateLabel(date, { weekday: 'short' })}
          </Text>
        ))}
      </View>
      <DayGrid>
        {cells.map((date) => (
          <Pressable
            key={date}
            role="button"
            aria-label={spoken(date)}
            {...selectedState(date === selected)}
            aria-disabled={isLate(date)}
            disabled={isLate(date)}
            onPress={() => choose(date)}
            style={{
              flex: 1,
              minHeight: minTouchTarget,
              alignItems: 'center',
              justifyContent: 'center',
              opacity: isLate(date) ? 0.3 : 1,
            }}
          >
            <DayFace
              date={date}
              selected={date === selected}
              isToday={date === today}
              inMonth={monthStart(date) === month}
            />
          </Pressable>
        ))}
      </DayGrid>
      <View style={{ marginTop: spacing.sm }}>
        <Button secondary onPress={() => choose(today)}>
          {t('editor.datePicker.today')}
        </Button>
      </View>
    </Sheet>
  );
};
