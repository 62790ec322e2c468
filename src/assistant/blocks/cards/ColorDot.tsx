import { View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { reminderIcon } from '@/items';
import { usePreferences } from '@/preferences';
import { radii } from '@/theme';
import { Icon } from '@/ui';
import { cardColors } from './cardColors';

/** The mark before a card: an event's colour, or how a reminder arrives. */
export const ColorDot = ({ card }: { card: B2Card }) => {
  const { dark } = usePreferences();
  if (card.kind === 'event' && card.value.itemType === 'reminder') {
    return <Icon name={reminderIcon(card.value.alarm)} size={14} />;
  }
  const { background, edge } = cardColors(card)[dark ? 'dark' : 'light'];
  return (
    <View
      aria-hidden
      style={{
        width: 10,
        height: 10,
        // As wide as the icons of other items, so that titles stand below one another.
        marginHorizontal: 2,
        borderRadius: radii.pill,
        borderWidth: 1.5,
        backgroundColor: background,
        borderColor: edge,
      }}
    />
  );
};
