import { Pressable, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { dateLabel, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { maxTextGrowth, minTouchTarget } from '@/theme';
import { GuideTarget, Icon, IconButton, PressableOpacity, Text } from '@/ui';
import { monthTitle, type StripCalendarView, yearLabel } from './calendarView';
import { DateField } from './DateField';
import type { StripCalendarLayout } from './stripCalendarLayout';
import type { GoToDate } from './useGoToDate';
import type { StripCalendar } from './useStripCalendar';

const LAST_OF_PAGE = 11;

const pageLabels = {
  day: ['schedule.calendar.previousMonth', 'schedule.calendar.nextMonth'],
  month: ['schedule.calendar.previousYear', 'schedule.calendar.nextYear'],
  year: ['schedule.calendar.earlierYears', 'schedule.calendar.laterYears'],
} as const;

const zoomTexts = {
  day: { hint: 'schedule.calendar.showsMonths', action: 'schedule.calendar.showMonths' },
  month: { hint: 'schedule.calendar.showsYears', action: 'schedule.calendar.showYears' },
} as const;

/** The title of a view: a month has its year beside it. */
export function titleOf({ level, anchor }: StripCalendarView): {
  main: string;
  year?: string;
  label: string;
} {
  if (level === 'day') {
    const { name, year } = monthTitle(anchor);
    return { main: name, year, label: dateLabel(anchor, { month: 'long', year: 'numeric' }) };
  }
  const main =
    level === 'month'
      ? yearLabel(anchor)
      : t('schedule.calendar.yearRange', { start: anchor, end: String(Number(anchor) + LAST_OF_PAGE) });
  return { main, label: main };
}

interface TitleRowProps {
  calendar: StripCalendar;
  layout: StripCalendarLayout;
}

export const CalendarTitleRow = ({ calendar, layout }: TitleRowProps) => {
  const { colors } = usePreferences();
  const { view, titleView, gridOpacity, zoomOutOnce, startEditing, pageBy } = calendar;
  const { main, year, label } = titleOf(titleView);
  const fade = useAnimatedStyle(() => ({ opacity: gridOpacity.get() }));
  const zoom = view.level === 'year' ? undefined : zoomTexts[view.level];
  const [previous, next] = pageLabels[view.level];
  return (
    <View
      style={{
        flex: 1,
        flexDirection: 'row',
        alignItems: 'center',
        paddingStart: layout.gridLeft,
        paddingEnd: layout.gridRight,
      }}
    >
      <PressableOpacity
        role="button"
        aria-label={label}
        aria-disabled={!zoom}
        disabled={!zoom}
        accessibilityHint={zoom && t(zoom.hint)}
        accessibilityActions={zoom && [{ name: 'zoomOut', label: t(zoom.action) }]}
        onAccessibilityAction={zoomOutOnce}
        onPress={zoomOutOnce}
        style={{ minHeight: minTouchTarget, justifyContent: 'center', flexShrink: 1, paddingStart: 8 }}
      >
        <Animated.View style={fade}>
          <Text variant="heading" numberOfLines={1} maxFontSizeMultiplier={maxTextGrowth.line}>
            {main}
            {year && (
              <Text tone="muted" maxFontSizeMultiplier={maxTextGrowth.line} style={{ fontWeight: '500' }}>
                {`  ${year}`}
              </Text>
            )}
          </Text>
        </Animated.View>
      </PressableOpacity>
      <GuideTarget id="calendar.goToDate">
        <PressableOpacity
          role="button"
          aria-label={t('schedule.goToDate.open')}
          onPress={startEditing}
          style={{
            width: minTouchTarget,
            height: minTouchTarget,
            alignItems: 'center',
            justifyContent: 'center',
          }}
        >
          <Icon name="search" size={18} color={colors.muted} />
        </PressableOpacity>
      </GuideTarget>
      <View style={{ flex: 1 }} />
      <View style={{ flexDirection: 'row', width: 2 * layout.cellWidth, justifyContent: 'space-around' }}>
        <IconButton name="chevron-left" label={t(previous)} onPress={() => pageBy(-1)} />
        <IconButton name="chevron-right" label={t(next)} onPress={() => pageBy(1)} />
      </View>
    </View>
  );
};

interface GoToDateRowProps extends TitleRowProps {
  typing: GoToDate;
}

const GO_SIZE = 32;

export const GoToDateRow = ({ calendar, layout, typing }: GoToDateRowProps) => {
  const { colors } = usePreferences();
  const { digits, setDigits, target, reason } = typing;
  const date =
    target && dateLabel(target, { weekday: 'long', month: 'long', day: 'numeric', year: 'numeric' });
  const go = () => {
    if (target) calendar.closeTo(target);
  };
  return (
    <View
      style={{
        flex: 1,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 8,
        paddingStart: layout.gridLeft,
        paddingEnd: layout.gridRight,
      }}
    >
      <DateField
        digits={digits}
        invalid={reason !== undefined}
        complete={digits.length === 8}
        reduced={calendar.reduced}
        onChange={setDigits}
        onClear={() => setDigits('')}
        onSubmit={go}
      />
      <Pressable
        role="button"
        aria-label={date ? t('schedule.goToDate.goTo', { date }) : t('schedule.goToDate.open')}
        aria-disabled={!target}
        disabled={!target}
        hitSlop={(minTouchTarget - GO_SIZE) / 2}
        onPress={go}
        style={{
          width: GO_SIZE,
          height: GO_SIZE,
          borderRadius: GO_SIZE / 2,
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: target ? colors.accent : colors.accentSoft,
        }}
      >
        <Icon name="arrow-right" size={16} color={target ? colors.onAccent : colors.muted} />
      </Pressable>
      <PressableOpacity
        role="button"
        onPress={() => calendar.setEditing(false)}
        style={{ minHeight: minTouchTarget, justifyContent: 'center', paddingHorizontal: 4 }}
      >
        <Text variant="buttonCompact">{t('common.cancel')}</Text>
      </PressableOpacity>
    </View>
  );
};
