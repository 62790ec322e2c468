import { Children, type ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii } from '@/theme';
import { Text } from '../text';

const DAYS_IN_ROW = 7;

/** Lays day buttons out seven to a line, each a seventh of the width. */
export const DayGrid = ({ children }: { children: ReactNode }) => {
  const days = Children.toArray(children);
  const rows = Array.from({ length: Math.ceil(days.length / DAYS_IN_ROW) }, (_, row) =>
    days.slice(row * DAYS_IN_ROW, (row + 1) * DAYS_IN_ROW),
  );
  return (
    <View>
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a line is nothing but its place
        <View key={index} style={{ flexDirection: 'row' }}>
          {row}
          {row.length < DAYS_IN_ROW && <View style={{ flex: DAYS_IN_ROW - row.length }} />}
        </View>
      ))}
    </View>
  );
};

interface DayChoiceProps {
  label: string;
  selected: boolean;
  onPress: () => void;
  accessibilityLabel?: string;
}

export const DayChoice = ({ label, selected, onPress, accessibilityLabel = label }: DayChoiceProps) => {
  const { colors } = usePreferences();
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      {...selectedState(selected)}
      onPress={() => onPress()}
      style={{ flex: 1, minHeight: minTouchTarget }}
    >
      <View
        style={{
          flexGrow: 1,
          // On the outer view it would count against the width that the cells share.
          margin: 2,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: radii.control,
          backgroundColor: selected ? colors.accent : colors.accentSoft,
        }}
      >
        <Text variant="label" tone={selected ? 'onAccent' : 'ink'} style={{ textAlign: 'center' }}>
          {label}
        </Text>
      </View>
    </Pressable>
  );
};
