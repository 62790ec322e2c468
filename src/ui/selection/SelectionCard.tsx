import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { Icon, PressableOpacity } from '../buttons';
import { innerPress } from './innerPress';
import { SelectionIndicator } from './SelectionIndicator';

interface SelectionCardProps {
  children?: ReactNode;
  selected: boolean;
  onPress: () => void;
  /** What the choice is, spoken. */
  label: string;
  multiple?: boolean;
  disabled?: boolean;
  readOnly?: boolean;
  heading?: ReactNode;
  onInspect?: () => void;
  inspectLabel?: string;
}

const INDICATOR_ROOM = 32;

/** A card that can be chosen, with its mark in the corner. */
export const SelectionCard = ({
  children,
  selected,
  onPress,
  label,
  multiple = false,
  disabled = false,
  readOnly = false,
  heading,
  onInspect,
  inspectLabel = t('ui.viewDetails'),
}: SelectionCardProps) => {
  const { colors } = usePreferences();
  const inactive = disabled || readOnly;
  return (
    <Pressable
      // Screen readers reach the choice through its mark.
      accessible={false}
      tabIndex={-1}
      disabled={inactive}
      onPress={() => onPress()}
      style={{
        padding: spacing.md,
        borderRadius: radii.container,
        borderWidth: 1,
        borderColor: selected ? colors.ink : colors.line,
        backgroundColor: selected ? colors.accentSoft : colors.canvas,
        opacity: disabled ? 0.5 : 1,
      }}
    >
      {heading ? (
        <View
          style={{
            flexDirection: 'row',
            // Beside the first line, as the mark is.
            alignItems: 'flex-start',
            paddingEnd: INDICATOR_ROOM,
            marginBottom: spacing.xs,
          }}
        >
          <View style={{ flex: 1, minWidth: 0 }}>{heading}</View>
          {onInspect && (
            <PressableOpacity
              role="button"
              aria-label={inspectLabel}
              aria-disabled={disabled}
              disabled={disabled}
              onPress={innerPress(onInspect)}
              style={{
                width: minTouchTarget,
                height: minTouchTarget,
                marginVertical: -spacing.sm,
                alignItems: 'center',
                justifyContent: 'center',
              }}
            >
              <Icon name="chevron-right" size={16} color={colors.muted} />
            </PressableOpacity>
          )}
        </View>
      ) : null}
      <View style={{ paddingEnd: heading ? 0 : INDICATOR_ROOM }}>{children}</View>
      <View style={{ position: 'absolute', top: 4, end: 4 }}>
        <SelectionIndicator
          selected={selected}
          onPress={onPress}
          label={label}
          multiple={multiple}
          disabled={inactive}
          dimmed={disabled}
        />
      </View>
    </Pressable>
  );
};
