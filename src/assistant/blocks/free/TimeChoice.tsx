import { View } from 'react-native';
import type { ClockFormat } from '@/core';
import { t } from '@/i18n';
import { pressOnSpace } from '@/platform/spaceKey';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget } from '@/theme';
import { Icon, PressableOpacity, SectionLabel, Text } from '@/ui';
import { durationText } from '@/wording';
import type { ShareWindow } from '../../presentation/freeTime';
import { shortDate, timeRange } from '../../presentation/wording';
import { ShowAllControl } from '../ShowAllControl';
import { useShortList } from '../useShortList';

const SHOWN_AT_FIRST = 8;

function windowTexts({ date, start, end, suggested }: ShareWindow, format: ClockFormat): [string, string] {
  const length = durationText(end - start);
  return [
    t('ask.slot.label', { date: shortDate(date), time: timeRange(start, end, format) }),
    suggested ? t('ask.share.suggestedLength', { duration: length }) : length,
  ];
}

interface TimeChoiceProps {
  windows: readonly ShareWindow[];
  /** The places of those that are not sent. */
  left: ReadonlySet<number>;
  onToggle: (place: number) => void;
}

/** The free times to choose from. */
export const TimeChoice = ({ windows, left, onToggle }: TimeChoiceProps) => {
  const { timeFormat } = usePreferences();
  const { shown, hidden, showAll } = useShortList(windows, SHOWN_AT_FIRST);
  return (
    <View>
      <SectionLabel>{t('ask.share.timesLabel')}</SectionLabel>
      {[...shown.entries()].map(([place, window]) => {
        const [first, second] = windowTexts(window, timeFormat);
        const isChosen = !left.has(place);
        const toggle = (): void => onToggle(place);
        return (
          <PressableOpacity
            key={place}
            {...pressOnSpace(toggle)}
            role="checkbox"
            aria-label={t('common.a11yJoin', { first, second })}
            aria-checked={isChosen}
            onPress={toggle}
            style={{ minHeight: minTouchTarget, flexDirection: 'row', alignItems: 'center', gap: 10 }}
          >
            <Icon name={isChosen ? 'check-square' : 'square'} size={iconSizes.lg} />
            <View style={{ flex: 1, paddingVertical: 6 }}>
              <Text variant="body">{first}</Text>
              <Text variant="bodySmall" tone="muted">
                {second}
              </Text>
            </View>
          </PressableOpacity>
        );
      })}
      {hidden > 0 && (
        <ShowAllControl label={t('ask.list.showAllCount', { count: windows.length })} onPress={showAll} />
      )}
    </View>
  );
};
