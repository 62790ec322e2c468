import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import { DayArtwork, useShareFontDownload } from '@/dayArt';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SegmentedControl, Sheet, SheetPresence, useWideLayout } from '@/ui';
import { FontSheet, type FontSheetPanel } from './FontSheet';
import { ShareFooter } from './ShareFooter';
import { FontPanel, type ShareLook, SizePanel, TemplatePanel } from './SharePanels';
import { ShareStage, type StageNotice } from './ShareStage';
import { formatRatio, shareStageLayout } from './shareStageLayout';
import { useDayExport } from './useDayExport';
import { useSharePictures } from './useSharePictures';
import { useShippedFonts } from './useShippedFonts';

type SharePanel = 'template' | 'size' | 'font';

const panels: readonly SharePanel[] = ['template', 'size', 'font'];

interface DayShareProps {
  day: MatterDay;
  today: DateKey;
  onClose: () => void;
}

/** A day as a picture for others: how it looks, and where it goes. */
export const DayShare = ({ day, today, onClose }: DayShareProps) => {
  const window = useWindowDimensions();
  const wide = useWideLayout();
  const [look, setLook] = useState<ShareLook>({
    format: 'story',
    template: 'classic',
    alignment: 'left',
    font: 'default',
  });
  const [panel, setPanel] = useState<SharePanel>('template');
  const [fontSheet, setFontSheet] = useState<FontSheetPanel | null>(null);
  const [fontRetry, setFontRetry] = useState(0);
  const shipped = useShippedFonts();
  // The title, and a text in the language of the picture's other lines.
  const download = useShareFontDownload(look.font, [day.title, t('days.share.preparing')], fontRetry);
  const pictures = useSharePictures(day);
  const exporting = useDayExport(look.format);
  const { running } = exporting;

  const areFontsReady = (look.font === 'default' || shipped === 'ready') && download === 'ready';
  const isReady = areFontsReady && pictures.areReady;

  const change = (fields: Partial<ShareLook>): void => {
    if (running) return;
    if (fields.font && fields.font !== 'default' && shipped === 'failed') {
      exporting.setError(fontSheet ? t('days.share.fontFailedReopen') : t('days.share.fontFailed'));
      return;
    }
    setLook({ ...look, ...fields });
    exporting.setError('');
    exporting.forgetResult();
    if (fields.font) setFontSheet(null);
  };

  const notice = (): StageNotice | null => {
    if (download === 'failed' && !running) {
      return { text: t('days.share.fontDownloadFailed'), onPress: () => setFontRetry(fontRetry + 1) };
    }
    if (pictures.failure && !running) {
      return { text: t('days.share.retryPreview'), onPress: pictures.tryAgain };
    }
    if (isReady) return null;
    if (shipped === 'failed') return { text: t('days.share.fontFailedPreview') };
    return { text: download === 'loading' ? t('days.share.fontDownloading') : t('days.share.preparing') };
  };

  const stage = (size: { stageHeight: number; width: number; height: number }) => (
    <ShareStage
      {...size}
      format={look.format}
      label={t('days.share.previewA11y', { template: look.template })}
      notice={notice()}
      view={exporting.view}
    >
      {(full) => (
        <DayArtwork
          share
          key={`${pictures.photo.key} ${pictures.ornament.key} ${pictures.logo.key}`}
          day={day}
          today={today}
          {...full}
          template={look.template}
          // A text that was drawn before its face was there would keep the wrong one.
          font={shipped === 'ready' ? look.font : 'default'}
          alignment={look.alignment}
          onImageReady={pictures.photo.onReady}
          onImageError={pictures.photo.onError}
          onDecorationReady={pictures.ornament.onReady}
          onDecorationError={pictures.ornament.onError}
          onBrandReady={pictures.logo.onReady}
          onBrandError={pictures.logo.onError}
        />
      )}
    </ShareStage>
  );

  const besideStage = (area: { width: number; height: number }) => {
    const ratio = formatRatio(look.format);
    const height = Math.max(120, Math.min(area.height - 96, (area.width - 64) / ratio, 520));
    return stage({ stageHeight: area.height, width: height * ratio, height });
  };

  return (
    <Sheet
      visible
      card
      wideSize="extraLarge"
      title={t('days.share.title')}
      onClose={onClose}
      aside={besideStage}
      footer={
        <ShareFooter
          exporting={exporting}
          failure={pictures.failure}
          disabled={running !== null || !isReady}
        />
      }
      overlays={
        <SheetPresence value={fontSheet}>
          {(shown) => (
            <FontSheet
              panel={shown}
              font={look.font}
              title={day.title}
              loaded={shipped === 'ready'}
              error={exporting.error}
              onChoose={(font) => change({ font })}
              onPanel={setFontSheet}
              onClose={() => setFontSheet(null)}
            />
          )}
        </SheetPresence>
      }
    >
      <View style={{ gap: spacing.lg }}>
        {!wide && stage(shareStageLayout(window.width, window.height, look.format))}
        <SegmentedControl
          value={panel}
          options={panels.map((value) => ({ value, label: t(`days.share.panel.${value}`) }))}
          onChange={setPanel}
        />
        {panel === 'template' && <TemplatePanel look={look} onChange={change} day={day} today={today} />}
        {panel === 'size' && <SizePanel look={look} onChange={change} />}
        {panel === 'font' && (
          <FontPanel
            look={look}
            onChange={change}
            title={day.title}
            loaded={shipped === 'ready'}
            onLicenses={() => setFontSheet('licenses')}
          />
        )}
      </View>
    </Sheet>
  );
};
