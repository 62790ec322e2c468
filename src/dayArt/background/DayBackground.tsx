import { useEffect, useEffectEvent, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { DayPhotoFrame, MatterDay } from '@/core';
import { resolveDayPhotoUri } from '@/data';
import { PhotoImage, photoSize } from '@/platform/photoImage';
import { keepLTR } from '@/ui';
import { decorationSource } from './dayDecorations';
import { dayOverlay, photoGeometry } from './photoGeometry';

interface DayDecorationProps {
  day: MatterDay;
  width: number;
  height: number;
  onLoad?: () => void;
  onError?: () => void;
}

/** The picture over a day's background, stretched to the box. */
export const DayDecoration = ({ day, width, height, onLoad, onError }: DayDecorationProps) => {
  const source = decorationSource(day);
  return source ? (
    <Image
      source={source}
      resizeMode="stretch"
      aria-hidden
      onLoad={onLoad}
      onError={onError}
      style={{ position: 'absolute', top: 0, left: 0, width, height }}
    />
  ) : null;
};

const unmeasured: DayPhotoFrame = { width: 1, height: 1, scale: 1, x: 0, y: 0 };

/** How a photo lies that no one has placed: in the middle, by its own size. */
function usePhotoFrame({ photoUri, photoFrame }: MatterDay, onError?: () => void): DayPhotoFrame {
  const uri = photoFrame ? null : photoUri;
  const [measured, setMeasured] = useState<{ uri: string; frame: DayPhotoFrame } | null>(null);
  const failed = useEffectEvent(() => onError?.());
  useEffect(() => {
    if (!uri) return;
    let current = true;
    photoSize(resolveDayPhotoUri(uri)).then(
      (size) => {
        if (current) setMeasured({ uri, frame: { ...unmeasured, ...size } });
      },
      () => {
        if (current) failed();
      },
    );
    return () => {
      current = false;
    };
  }, [uri]);
  return photoFrame ?? (measured?.uri === uri ? measured.frame : unmeasured);
}

interface DayBackgroundProps {
  day: MatterDay;
  width: number;
  height: number;
  /** How much larger the drawing is than its plain size; the blur grows with it. */
  scale?: number;
  onLoad?: () => void;
  onError?: () => void;
  onDecorationLoad?: () => void;
  onDecorationError?: () => void;
}

/** What lies behind a day's texts, on the colour that the box has: its photo, darkened, and its decoration. */
export const DayBackground = (props: DayBackgroundProps) => {
  const { day, width, height, scale = 1 } = props;
  const frame = usePhotoFrame(day, props.onError);
  return (
    <View
      aria-hidden
      style={[StyleSheet.absoluteFill, keepLTR, { overflow: 'hidden', pointerEvents: 'none' }]}
    >
      {day.photoUri && (
        <>
          <PhotoImage
            uri={resolveDayPhotoUri(day.photoUri)}
            blur={day.blur * scale}
            onLoad={props.onLoad}
            onError={props.onError}
            style={{ position: 'absolute', ...photoGeometry(width, height, frame) }}
          />
          <View style={[StyleSheet.absoluteFill, { backgroundColor: '#000000', opacity: dayOverlay(day) }]} />
        </>
      )}
      <DayDecoration
        day={day}
        width={width}
        height={height}
        onLoad={props.onDecorationLoad}
        onError={props.onDecorationError}
      />
    </View>
  );
};
