import { Modal, Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { isRTL, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Text, ThemeSurface, useSystemReducedMotion } from '@/ui';

export interface PopoverAnchor {
  /** From the window's start edge. */
  x: number;
  y: number;
}

/** Where a button's popover begins: at the button's start, below it. */
export const anchorBelow = (
  frame: { x: number; y: number; width: number; height: number },
  windowWidth: number,
): PopoverAnchor => ({
  x: isRTL ? windowWidth - frame.x - frame.width : frame.x,
  y: frame.y + frame.height,
});

/** The card's place in the window: within the margins, whatever it hangs on. */
export const popoverFrame = (anchor: PopoverAnchor, windowWidth: number) => ({
  top: anchor.y + 6,
  start: Math.max(16, Math.min(anchor.x, windowWidth - 316)),
  width: Math.min(300, windowWidth - 32),
});

interface StatusPopoverProps {
  anchor: PopoverAnchor;
  label: string;
  detail: string;
  onClose: () => void;
}

/** Says how the sync is doing, over the screen that it was asked from. */
export const StatusPopover = ({ anchor, label, detail, onClose }: StatusPopoverProps) => {
  const { width } = useWindowDimensions();
  const { colors } = usePreferences();
  const reduced = useSystemReducedMotion();
  return (
    <Modal
      transparent
      accessibilityLabel={label}
      animationType={reduced ? 'none' : 'fade'}
      onRequestClose={onClose}
      statusBarTranslucent
      navigationBarTranslucent
    >
      <ThemeSurface transparent>
        <Pressable
          role="button"
          aria-label={t('sync.indicator.close')}
          onPress={onClose}
          style={StyleSheet.absoluteFill}
        />
        <View
          role="status"
          style={{
            position: 'absolute',
            ...popoverFrame(anchor, width),
            gap: spacing.xxs,
            padding: spacing.md,
            borderRadius: radii.card,
            borderWidth: 1,
            borderColor: colors.line,
            backgroundColor: colors.surface,
            boxShadow: '0px 4px 24px rgba(0, 0, 0, 0.16)',
          }}
        >
          <Text variant="itemTitle">{label}</Text>
          <Text variant="body" tone="muted">
            {detail}
          </Text>
        </View>
      </ThemeSurface>
    </Modal>
  );
};
