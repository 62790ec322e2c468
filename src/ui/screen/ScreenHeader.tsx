import { createContext, type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { minTouchTarget, pageGutter, radii, spacing } from '@/theme';
import { Icon, PressableOpacity } from '../buttons';
import { focusGap } from '../buttons/pressFeedback';
import { Text } from '../text';
import { useHeaderForm } from './useHeaderForm';

/** What stands beside every screen's title: how far the cloud is in step. The room of the sync fills it. */
export const HeaderIndicatorContext = createContext<ReactNode>(undefined);

/** Before the add button. */
const ADD_MARGIN = 6;

interface ScreenHeaderProps {
  title: string;
  compactTitle?: string;
  subtitle?: string;
  onTitlePress?: () => void;
  titleLabel?: string;
  titleHint?: string;
  onAdd?: () => void;
  addLabel?: string;
  actions?: ReactNode;
}

/** The header of the tabs' screens. */
export const ScreenHeader = ({
  title,
  compactTitle,
  subtitle,
  onTitlePress,
  titleLabel,
  titleHint,
  onAdd,
  addLabel,
  actions,
}: ScreenHeaderProps) => {
  const { colors } = usePreferences();
  const indicator = useContext(HeaderIndicatorContext);
  if (indicator === undefined) throw new Error('HeaderIndicatorContext missing.');
  const buttons = (actions ? minTouchTarget : 0) + (onAdd ? ADD_MARGIN + minTouchTarget : 0);
  const { form, measure, onAreaLayout } = useHeaderForm({ title, compactTitle, subtitle, buttons });
  const stacked = form === 'stacked';

  // The title's label tells both, so the subtitle is one more place for fingers only.
  const pressable = (content: ReactNode, part: 'title' | 'subtitle') =>
    onTitlePress ? (
      <PressableOpacity
        role="button"
        {...(part === 'subtitle' && { 'aria-hidden': true, tabIndex: -1 })}
        aria-label={titleLabel}
        accessibilityHint={titleHint}
        onPress={onTitlePress}
        style={{
          minHeight: minTouchTarget,
          flexShrink: 1,
          // Above one another, title and subtitle keep together for all the height of their touch areas.
          justifyContent: !stacked ? 'center' : part === 'title' ? 'flex-end' : 'flex-start',
        }}
      >
        {content}
      </PressableOpacity>
    ) : (
      content
    );

  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        paddingHorizontal: pageGutter,
        paddingTop: 14,
        paddingBottom: spacing.xs,
        overflow: 'hidden',
      }}
    >
      {measure}
      <View
        onLayout={onAreaLayout}
        style={{
          flex: 1,
          minWidth: 0,
          minHeight: minTouchTarget,
          flexDirection: stacked ? 'column' : 'row',
          alignItems: stacked ? 'flex-start' : 'center',
          justifyContent: stacked ? 'center' : 'flex-start',
          gap: subtitle ? spacing.xs : spacing.xxs,
        }}
      >
        {pressable(
          <Text
            variant="display"
            role="heading"
            aria-label={onTitlePress ? undefined : titleLabel}
            // A title without another form takes a second line before very large texts cut it.
            numberOfLines={stacked ? undefined : compactTitle ? 1 : 2}
            style={{ flexShrink: 1 }}
          >
            {form === 'compact' ? (compactTitle ?? title) : title}
          </Text>,
          'title',
        )}
        <View style={{ flexDirection: 'row', alignItems: 'center' }}>
          {subtitle
            ? pressable(
                <Text variant="bodySmall" tone="muted" style={{ fontWeight: '500' }}>
                  {subtitle}
                </Text>,
                'subtitle',
              )
            : null}
          {indicator}
        </View>
      </View>
      {actions}
      {onAdd && (
        <PressableOpacity
          role="button"
          aria-label={addLabel}
          onPress={onAdd}
          style={{
            ...focusGap,
            width: minTouchTarget,
            height: minTouchTarget,
            marginStart: ADD_MARGIN,
            borderRadius: radii.pill,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.accent,
          }}
        >
          <Icon name="plus" size={24} color={colors.onAccent} />
        </PressableOpacity>
      )}
    </View>
  );
};
