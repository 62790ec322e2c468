import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';

/** The icon fonts by the family names that their glyphs ask for. */
export const iconFonts = { ...Feather.font, ...Ionicons.font };

export { Feather, Ionicons };

export type FeatherName = keyof typeof Feather.glyphMap;
