import { useEffect, useState } from 'react';
import { Image, View } from 'react-native';
import type { CustomerSummary } from '@/data/schemas';
import { usePreferences } from '@/preferences';
import { maxTextGrowth, radii } from '@/theme';
import { Text } from '@/ui';
import { customerPhoto, photoKey } from './customerPhotos';

interface CustomerAvatarProps extends Pick<CustomerSummary, 'name' | 'photoAt'> {
  id?: string;
  large?: boolean;
}

const LARGE = 64;
const SMALL = 44;

/** A customer's photo, or else the first character of the name. */
export const CustomerAvatar = ({ name, id, photoAt, large = false }: CustomerAvatarProps) => {
  const { colors } = usePreferences();
  const [shown, setShown] = useState<{ key: string; photo: string | null } | null>(null);
  const wanted = id && photoAt ? photoKey(id, photoAt) : null;
  useEffect(() => {
    if (!id || !photoAt) return;
    let isCurrent = true;
    void customerPhoto(id, photoAt).then((photo) => {
      if (isCurrent) setShown({ key: photoKey(id, photoAt), photo });
    });
    return () => {
      isCurrent = false;
    };
  }, [id, photoAt]);

  const size = large ? LARGE : SMALL;
  const photo = shown && shown.key === wanted ? shown.photo : null;
  return (
    <View
      aria-hidden
      style={{
        width: size,
        height: size,
        borderRadius: radii.pill,
        alignItems: 'center',
        justifyContent: 'center',
        overflow: 'hidden',
        backgroundColor: colors.accentSoft,
      }}
    >
      {photo ? (
        <Image
          source={{ uri: photo }}
          accessibilityIgnoresInvertColors
          style={{ width: size, height: size }}
        />
      ) : (
        <Text variant={large ? 'heading' : 'itemTitle'} maxFontSizeMultiplier={maxTextGrowth.circle}>
          {[...name][0] ?? ''}
        </Text>
      )}
    </View>
  );
};
