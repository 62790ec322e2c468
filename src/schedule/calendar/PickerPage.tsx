import { memo } from 'react';
import { Pressable, View } from 'react-native';
import type { DateKey } from '@/core';
import { dateLabel, t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { outOfReach, Text } from '@/ui';
import { monthOf, pickerItems, type StripCalendarView, yearLabel, yearOf } from './calendarView';
import type { StripCalendarLayout } from './stripCalendarLayout';

interface PickerPageProps {
  /** A year's months, or twelve years. */
  view: StripCalendarView;
  offset: number;
  layout: StripCalendarLayout;
  selected: DateKey;
  today: DateKey;
  onPick: (item: string) => void;
}

/** Twelve months or years to choose from. */
export const PickerPage = memo(({ view, offset, layout, selected, today, onPick }: PickerPageProps) => {
  const { colors } = usePreferences();
  const ofMonths = view.level === 'month';
  const itemOf = ofMonths ? monthOf : yearOf;
  const pageWidth = 7 * layout.cellWidth;
  const rows = 12 / layout.pickerColumns;
  return (
    <View
      {...(offset === 0 ? null : outOfReach)}
      style={{
        position: 'absolute',
        top: 0,
        start: offset * pageWidth,
        width: pageWidth,
        height: layout.pickerHeight,
        flexDirection: 'row',
        flexWrap: 'wrap',
      }}
    >
      {pickerItems(view).map((item) => {
        const isSelected = item === itemOf(selected);
        const isCurrent = !isSelected && item === itemOf(today);
        const current = isCurrent ? 'yes' : 'no';
        const label = ofMonths
          ? t('schedule.calendar.monthA11y', {
              month: dateLabel(item, { month: 'long', year: 'numeric' }),
              current,
            })
          : t('schedule.calendar.yearA11y', { year: yearLabel(item), current });
        return (
          <Pressable
            key={item}
            role="button"
            aria-label={label}
            {...selectedState(isSelected)}
            onPress={() => onPick(item)}
            style={{
              // A hair less than its share, so that rounding never breaks the row.
              width: pageWidth / layout.pickerColumns - 0.01,
              height: layout.pickerHeight / rows,
              alignItems: 'center',
              justifyContent: 'center',
            }}
          >
            <View
              style={{
                minWidth: 84,
                height: 40,
                paddingHorizontal: 10,
                borderRadius: 20,
                alignItems: 'center',
                justifyContent: 'center',
                borderWidth: isCurrent ? 1.5 : 0,
                borderColor: colors.ink,
                backgroundColor: isSelected ? colors.accent : undefined,
              }}
            >
              <Text
                maxFontSizeMultiplier={maxTextGrowth.circle}
                style={{
                  fontSize: 16,
                  lineHeight: 20,
                  fontWeight: isSelected || isCurrent ? '700' : '600',
                  color: isSelected ? colors.onAccent : colors.ink,
                }}
              >
                {ofMonths ? dateLabel(item, { month: 'short' }) : yearLabel(item)}
              </Text>
            </View>
          </Pressable>
        );
      })}
    </View>
  );
});
