import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { matterDayCount } from '@/core';
import { t } from '@/i18n';
import { minTouchTarget, radii } from '@/theme';
import { PressableOpacity, Text } from '@/ui';
import { DayBackground } from '../background/DayBackground';
import { dayColors } from '../background/dayColors';
import type { DayArtworkProps } from './DayArtwork';
import { DetailBody } from './DetailBody';
import { DetailHeader } from './DetailHeader';
import { artworkHeight, isLongTitle, shadowScale } from './detailMeasures';
import { photoTextStyle } from './photoTextStyle';
import { UnitSwitch } from './UnitSwitch';

interface TitleToggleProps {
  expanded: boolean;
  color: string;
  onPress: () => void;
}

const TitleToggle = ({ expanded, color, onPress }: TitleToggleProps) => (
  <PressableOpacity
    role="button"
    aria-expanded={expanded}
    onPress={onPress}
    style={{ minHeight: minTouchTarget, alignItems: 'center', justifyContent: 'center' }}
  >
    <Text style={{ fontSize: 12, color, textAlign: 'center' }}>
      {expanded ? t('common.showLess') : t('days.artwork.showFullTitle')}
    </Text>
  </PressableOpacity>
);

/** A day as its page shows it, or small as the editor does; grows with the system's texts. */
export const DetailArtwork = (props: DayArtworkProps) => {
  const { day, today, width, height, variant = 'detail', backgroundVisible = true, onUnitChange } = props;
  const { fontScale } = useWindowDimensions();
  const [expanded, setExpanded] = useState(false);
  const [measured, setMeasured] = useState(height);
  const count = matterDayCount(day, today);
  const { background, text } = dayColors(day);
  const hasUnits = variant === 'detail' && onUnitChange !== undefined;
  const expandable = (props.expandableTitle ?? false) && isLongTitle(day.title, width);
  const shadow = photoTextStyle(day, shadowScale(width, height, variant));
  const least = artworkHeight(day, { width, height, variant, hasUnits, fontScale });
  return (
    <View
      onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.height)}
      style={{
        width,
        minHeight: least,
        height: expandable ? undefined : least,
        borderRadius: radii.container,
        overflow: 'hidden',
        padding: variant === 'detail' ? 22 : 20,
        backgroundColor: backgroundVisible ? background : undefined,
      }}
    >
      {backgroundVisible && (
        <DayBackground
          day={day}
          width={width}
          height={expandable ? Math.max(least, measured) : least}
          scale={width / 345}
          onLoad={props.onImageReady}
          onError={props.onImageError}
          onDecorationLoad={props.onDecorationReady}
          onDecorationError={props.onDecorationError}
        />
      )}
      <DetailHeader day={day} date={count.date} color={text} shadow={shadow} variant={variant} />
      <DetailBody
        day={day}
        count={count}
        variant={variant}
        width={width}
        textStyle={{ color: text, ...shadow }}
        expanded={expandable && expanded}
        previewMessage={props.previewMessage}
      />
      {hasUnits && count.days > 0 && (
        <UnitSwitch unit={day.unit ?? 'days'} width={width} color={text} onChange={onUnitChange} />
      )}
      {expandable && <TitleToggle expanded={expanded} color={text} onPress={() => setExpanded(!expanded)} />}
    </View>
  );
};
