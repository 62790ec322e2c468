import { Image, type ImageStyle, type StyleProp } from 'react-native';

export interface PhotoImageProps {
  uri: string;
  /** The radius of the blur in points. */
  blur: number;
  /** The photo's own place and size. */
  style: StyleProp<ImageStyle>;
  onLoad?: () => void;
  onError?: () => void;
}

/** A photo of the device, read no larger than it is drawn. */
export const PhotoImage = ({ uri, blur, ...others }: PhotoImageProps) => (
  <Image {...others} source={{ uri }} blurRadius={blur} resizeMode="stretch" resizeMethod="resize" />
);

/** The size of a photo in pixels. */
export const photoSize = (uri: string): Promise<{ width: number; height: number }> => Image.getSize(uri);
