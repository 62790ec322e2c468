import type { ReactNode } from 'react';
import { type GestureResponderEvent, Pressable, View } from 'react-native';
import { t } from '@/i18n';
import { pressOnSpace } from '@/platform/spaceKey';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { Icon, PressableOpacity } from '../buttons';

/** A press on a control inside a pressable must not reach what lies around it. */
export const only = (press: (() => void) | undefined) => (event: GestureResponderEvent) => {
  event.stopPropagation();
  press?.();
};

export interface SelectionIndicatorProps {
  selected: boolean;
  onPress: () => void;
  label: string;
  multiple?: boolean;
  disabled?: boolean;
  dimmed?: boolean;
}

export const SelectionIndicator = ({
  selected,
  onPress,
  label,
  multiple = false,
  disabled = false,
  dimmed = disabled,
}: SelectionIndicatorProps) => {
  const [on, off] = multiple ? (['check-square', 'square'] as const) : (['check-circle', 'circle'] as const);
  return (
    <Pressable
      {...(disabled ? null : pressOnSpace(onPress))}
      role={multiple ? 'checkbox' : 'radio'}
      aria-label={label}
      aria-checked={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={only(onPress)}
      style={{
        width: minTouchTarget,
        height: minTouchTarget,
        alignItems: 'center',
        justifyContent: 'center',
        opacity: dimmed ? 0.5 : 1,
      }}
    >
      <Icon name={selected ? on : off} />
    </Pressable>
  );
};

export interface SelectionCardProps {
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
              onPress={only(onInspect)}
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
