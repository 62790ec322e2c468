import type { ReactNode, RefObject } from 'react';
import { View } from 'react-native';
import { type ShareFormat, shareFormats } from '@/dayArt';
import { pictureUnit } from '@/platform/pictureExport';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii } from '@/theme';
import { PressableOpacity, Text } from '@/ui';

export interface StageNotice {
  text: string;
  /** What a tap on the notice does. */
  onPress?: () => void;
}

interface ShareStageProps {
  format: ShareFormat;
  /** Of the stage, and of the picture on it. */
  stageHeight: number;
  width: number;
  height: number;
  label: string;
  notice: StageNotice | null;
  view: RefObject<View | null>;
  /** Draws the picture at the size in which it is captured. */
  children: (size: { width: number; height: number }) => ReactNode;
}

const NoticeLine = ({ text, onPress }: StageNotice) => {
  const line = (
    <Text variant="bodySmall" tone="muted" aria-live="polite" style={{ textAlign: 'center' }}>
      {text}
    </Text>
  );
  return (
    <View style={{ position: 'absolute', bottom: 0, left: 8, right: 8 }}>
      {onPress ? (
        <PressableOpacity role="button" onPress={onPress} style={noticeBox}>
          {line}
        </PressableOpacity>
      ) : (
        <View style={noticeBox}>{line}</View>
      )}
    </View>
  );
};

const noticeBox = { minHeight: minTouchTarget, alignItems: 'center', justifyContent: 'center' } as const;

/**
 * The picture to be shared. It is laid out at its full size and shrunk for the screen: enlarged from a small
 * drawing it would be blurred, and could lack a pixel.
 */
export const ShareStage = ({ format, stageHeight, width, height, notice, ...props }: ShareStageProps) => {
  const { colors } = usePreferences();
  const unit = pictureUnit();
  const picture = shareFormats[format];
  const full = { width: picture.width / unit, height: picture.height / unit };
  return (
    <View
      style={{
        height: stageHeight,
        alignItems: 'center',
        justifyContent: 'center',
        paddingBottom: 24,
        borderRadius: 28,
        backgroundColor: colors.accentSoft,
      }}
    >
      <View
        role="img"
        aria-label={props.label}
        style={{
          width,
          height,
          borderRadius: radii.control,
          overflow: 'hidden',
          boxShadow: '0 14px 30px rgba(51,26,20,0.16)',
        }}
      >
        <View style={{ ...full, transformOrigin: '0 0', transform: [{ scale: width / full.width }] }}>
          <View ref={props.view} collapsable={false} style={full}>
            {props.children(full)}
          </View>
        </View>
      </View>
      {notice && <NoticeLine {...notice} />}
    </View>
  );
};
