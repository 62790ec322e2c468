import type { DateKey, DayUnit, MatterDay } from '@/core';
import type { ShareFontId } from '../fonts/shareFonts';
import type { ShareAlignment, ShareTemplate } from '../share/shareLayout';
import { DetailArtwork } from './DetailArtwork';
import type { ArtworkVariant } from './detailMeasures';
import { ShareArtwork } from './ShareArtwork';

export interface DayArtworkProps {
  day: MatterDay;
  today: DateKey;
  width: number;
  height: number;
  /** A picture of fixed proportions with the app's signature, to be sent to others. */
  share?: boolean;
  /** How much a picture in the app shows: all, or a small preview. */
  variant?: ArtworkVariant;
  template?: ShareTemplate;
  font?: ShareFontId;
  alignment?: ShareAlignment;
  onImageReady?: () => void;
  onImageError?: () => void;
  onDecorationReady?: () => void;
  onDecorationError?: () => void;
  onBrandReady?: () => void;
  onBrandError?: () => void;
  /** Without it only the texts are drawn, on what the caller has beneath. */
  backgroundVisible?: boolean;
  expandableTitle?: boolean;
  /** Stands in place of a count that makes no sense yet. */
  previewMessage?: string;
  onUnitChange?: (unit: DayUnit) => void;
}

/** A count day as a picture, everywhere the same. */
export const DayArtwork = ({ share = false, ...props }: DayArtworkProps) =>
  share ? <ShareArtwork {...props} /> : <DetailArtwork {...props} />;
