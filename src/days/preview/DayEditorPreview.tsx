import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import { DayArtwork, type ShareFormat } from '@/dayArt';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { SegmentedControl, Sheet } from '@/ui';
import { DayCard } from '../list/DayCard';
import { columnWidth } from '../screen/columnWidth';
import { shareStageLayout } from '../share/shareStageLayout';
import { type PreviewTab, previewFormatOptions, previewTabOptions } from './previewTabs';

const DETAIL_HEIGHT = 300;

interface DayEditorPreviewProps {
  day: MatterDay;
  today: DateKey;
  onClose: () => void;
}

const SharePreview = ({ day, today }: Omit<DayEditorPreviewProps, 'onClose'>) => {
  const { colors } = usePreferences();
  const window = useWindowDimensions();
  const [format, setFormat] = useState<ShareFormat>('story');
  const { stageHeight, width, height } = shareStageLayout(window.width, window.height, format);
  return (
    <View style={{ gap: spacing.md }}>
      <View
        style={{
          height: stageHeight,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: 28,
          backgroundColor: colors.accentSoft,
        }}
      >
        <DayArtwork share day={day} today={today} width={width} height={height} />
      </View>
      <SegmentedControl value={format} options={previewFormatOptions()} onChange={setFormat} />
    </View>
  );
};

/** The day being edited as it will look everywhere. */
export const DayEditorPreview = ({ day, today, onClose }: DayEditorPreviewProps) => {
  const width = columnWidth(useWindowDimensions().width);
  const [tab, setTab] = useState<PreviewTab>('list');
  return (
    <Sheet push visible title={t('days.preview.title')} onClose={onClose}>
      <View style={{ gap: 20 }}>
        <SegmentedControl value={tab} options={previewTabOptions()} onChange={setTab} />
        {tab === 'list' && <DayCard day={day} today={today} featured={day.pinned} interactive={false} />}
        {tab === 'detail' && (
          <View style={{ alignSelf: 'center' }}>
            <DayArtwork day={day} today={today} width={width} height={DETAIL_HEIGHT} expandableTitle />
          </View>
        )}
        {tab === 'share' && <SharePreview day={day} today={today} />}
      </View>
    </Sheet>
  );
};
