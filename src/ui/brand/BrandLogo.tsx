import { Image, type ImageProps } from 'react-native';
import brandIconSource from '../../../assets/brand/zolvi-icon.png';
import brandMarkSource from '../../../assets/brand/zolvi-mark.png';

export { brandIconSource, brandMarkSource };

interface BrandLogoProps extends Pick<ImageProps, 'onLoad' | 'onError'> {
  size?: number;
}

export const BrandLogo = ({ size = 80, onLoad, onError }: BrandLogoProps) => (
  <Image
    source={brandMarkSource}
    resizeMode="contain"
    aria-hidden
    onLoad={onLoad}
    onError={onError}
    style={{ width: size, height: size }}
  />
);
