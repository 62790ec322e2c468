import { Amiri_700Bold } from '@expo-google-fonts/amiri/700Bold';
import { ArefRuqaa_700Bold } from '@expo-google-fonts/aref-ruqaa/700Bold';
import { Caveat_700Bold } from '@expo-google-fonts/caveat/700Bold';
import { DMSerifDisplay_400Regular } from '@expo-google-fonts/dm-serif-display/400Regular';
import { IBMPlexMono_700Bold } from '@expo-google-fonts/ibm-plex-mono/700Bold';
import { Itim_400Regular } from '@expo-google-fonts/itim/400Regular';
import { Kalam_700Bold } from '@expo-google-fonts/kalam/700Bold';
import { PatrickHand_400Regular } from '@expo-google-fonts/patrick-hand/400Regular';
import { PlayfairDisplay_700Bold } from '@expo-google-fonts/playfair-display/700Bold';
import { SpaceMono_700Bold } from '@expo-google-fonts/space-mono/700Bold';
import NotoSerifThai_600SemiBold from '../../assets/fonts/days-share/NotoSerifThai-SemiBold.ttf';

/** The faces of share pictures that come with the app, by the family names that texts ask for. */
export const shareFontAssets = {
  DaysSerif: DMSerifDisplay_400Regular,
  DaysMono: SpaceMono_700Bold,
  DaysHand: Kalam_700Bold,
  DaysSerifPlayfair: PlayfairDisplay_700Bold,
  DaysMonoPlex: IBMPlexMono_700Bold,
  DaysHandCaveat: Caveat_700Bold,
  DaysHandPatrick: PatrickHand_400Regular,
  DaysSerifThai: NotoSerifThai_600SemiBold,
  DaysHandThai: Itim_400Regular,
  DaysSerifArabic: Amiri_700Bold,
  DaysHandArabic: ArefRuqaa_700Bold,
};
