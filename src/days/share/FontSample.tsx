import { Text as PlatformText } from 'react-native';
import { type ShareFontId, shareFontFamily } from '@/dayArt';
import { usePreferences } from '@/preferences';

const noFonts: ReadonlySet<string> = new Set();

interface FontSampleProps {
  id: ShareFontId;
  /** Whether the faces that come with the app are there. */
  loaded: boolean;
  size: number;
  text: string;
}

/** A text in the Latin face of a style. */
export const FontSample = ({ id, loaded, size, text }: FontSampleProps) => {
  const { colors } = usePreferences();
  const fontFamily = id === 'default' || loaded ? shareFontFamily(id, noFonts) : undefined;
  return <PlatformText style={{ fontFamily, fontSize: size, color: colors.ink }}>{text}</PlatformText>;
};
