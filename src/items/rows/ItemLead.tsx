import { View } from 'react-native';
import type { Occurrence } from '@/core';
import { useCategories } from '@/data';
import { usePreferences } from '@/preferences';
import { iconSizes, radii } from '@/theme';
import { Icon, type IconName } from '@/ui';

export const reminderIcon = (alarm: boolean | undefined): IconName => (alarm ? 'alarm' : 'bell');

/** The dot of an event in its colour. */
export const EventDot = ({ event }: { event: Pick<Occurrence, 'categoryId' | 'colorId'> }) => {
  const { categoryColors } = useCategories();
  const { edge } = categoryColors(event.categoryId, event.colorId);
  return <View style={{ width: 8, height: 8, borderRadius: radii.pill, backgroundColor: edge }} />;
};

interface ItemLeadProps {
  event: Pick<Occurrence, 'itemType' | 'alarm' | 'doneAt' | 'categoryId' | 'colorId'>;
}

/** The mark before an item that tells events, reminders and what is done apart. */
export const ItemLead = ({ event }: ItemLeadProps) => {
  const { colors } = usePreferences();
  return (
    <View style={{ width: iconSizes.sm, alignItems: 'center' }}>
      {event.itemType === 'reminder' ? (
        <Icon
          name={event.doneAt ? 'check-circle' : reminderIcon(event.alarm)}
          size={iconSizes.sm}
          color={colors.muted}
        />
      ) : (
        <EventDot event={event} />
      )}
    </View>
  );
};
