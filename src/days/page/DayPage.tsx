import { ScrollView, View } from 'react-native';
import type { MatterDay } from '@/core';
import { DayArtwork } from '@/dayArt';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { ActionButtons, Button, FieldLabel, Text, TextButton } from '@/ui';
import type { DaysView } from '../screen/useDaysScreen';
import { LinkedEvent } from './LinkedEvent';
import { Milestones } from './Milestones';

const MOST_HEIGHT = 370;

interface DayPageProps {
  view: DaysView;
  day: MatterDay;
  /** Of the page's column. */
  width: number;
}

/** All about one day, and what can be done with it. */
export const DayPage = ({ view, day, width }: DayPageProps) => {
  const { today, busy, open } = view;
  return (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={{ paddingVertical: spacing.xs }}>
      <View style={{ width, alignSelf: 'center', gap: spacing.lg, paddingBottom: spacing.xxl }}>
        <DayArtwork
          key={day.id}
          day={day}
          today={today}
          width={width}
          height={view.wide ? width : Math.min(MOST_HEIGHT, 1.04 * width)}
          expandableTitle
          onUnitChange={(unit) => view.setUnit(day, unit)}
        />
        <ActionButtons
          leading={{
            icon: 'bookmark',
            label: day.pinned ? t('days.detail.unpin') : t('days.detail.pin'),
            disabled: busy,
            onPress: () => view.pin(day),
          }}
          trailing={{
            icon: 'share-2',
            label: t('common.share'),
            onPress: () => open({ kind: 'share', day }),
          }}
        />
        <LinkedEvent
          day={day}
          onOpen={(event) =>
            event ? open({ kind: 'event', event }) : view.tell(t('days.detail.noOccurrence'))
          }
        />
        {day.count === 'since' && <Milestones day={day} today={today} />}
        {day.note !== '' && (
          <View style={{ gap: spacing.xs }}>
            <FieldLabel>{t('days.detail.note')}</FieldLabel>
            <Text variant="body" userContent>
              {day.note}
            </Text>
          </View>
        )}
        <View style={{ gap: spacing.sm }}>
          <Button onPress={() => open({ kind: 'editor', day })}>{t('days.detail.edit')}</Button>
          <Button
            secondary
            disabled={busy}
            onPress={() => (day.archived ? view.archive(day) : open({ kind: 'archive', day }))}
          >
            {day.archived ? t('days.detail.unarchive') : t('days.detail.archive')}
          </Button>
          <TextButton tone="danger" disabled={busy} onPress={() => view.askDelete(day)}>
            {t('days.detail.delete')}
          </TextButton>
        </View>
      </View>
    </ScrollView>
  );
};
