import { View } from 'react-native';
import { t } from '@/i18n';
import { openLink } from '@/platform/openLink';
import { iconSizes, minTouchTarget } from '@/theme';
import { IconButton, Text } from '@/ui';
import { fallbackDirections, locationParts } from '@/wording';
import { DetailLine } from './DetailParts';
import { LinkedText } from './LinkedText';

async function showRoute(place: string): Promise<void> {
  try {
    await openLink(fallbackDirections(place));
  } catch {
    // A phone without a map has nothing to show.
  }
}

/** Where an item takes place, with the way there. */
export const LocationDetailRow = ({ location }: { location: string }) => {
  const { place, links } = locationParts(location);
  return (
    <DetailLine icon={place ? 'map-pin' : 'link'}>
      <View style={{ flex: 1, minWidth: 0 }}>
        {place ? (
          <Text variant="body" userContent>
            {place}
          </Text>
        ) : null}
        {[...new Set(links)].map((link) => (
          <LinkedText key={link} text={link} variant="body" />
        ))}
      </View>
      {place ? (
        // Its middle stands level with the icon's.
        <View style={{ marginVertical: (iconSizes.lg - minTouchTarget) / 2 }}>
          <IconButton
            name="navigation"
            variant="soft"
            label={t('schedule.location.directionsTo', { place })}
            onPress={() => void showRoute(place)}
          />
        </View>
      ) : null}
    </DetailLine>
  );
};
