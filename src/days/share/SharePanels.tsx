import { useWindowDimensions, View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import {
  DayArtwork,
  type ShareAlignment,
  type ShareFontId,
  type ShareFormat,
  type ShareTemplate,
  shareFonts,
  shareFormatKeys,
  shareFormats,
  shareTemplates,
} from '@/dayArt';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { OptionTile, SegmentedControl, Text, TextButton } from '@/ui';
import { FontSample } from './FontSample';
import { styleName } from './styleNames';

export interface ShareLook {
  format: ShareFormat;
  template: ShareTemplate;
  alignment: ShareAlignment;
  font: ShareFontId;
}

interface PanelProps {
  look: ShareLook;
  onChange: (change: Partial<ShareLook>) => void;
}

const THUMBNAIL = { width: 62, height: 96 };
const NARROW = 360;

export const TemplatePanel = ({
  look,
  onChange,
  day,
  today,
}: PanelProps & { day: MatterDay; today: DateKey }) => (
  <View style={{ gap: spacing.md }}>
    <View role="radiogroup" style={{ flexDirection: 'row', gap: 12 }}>
      {shareTemplates.map((template) => (
        <OptionTile
          key={template}
          check
          radius="control"
          label={t('days.share.templateA11y', { template })}
          selected={template === look.template}
          onPress={() => onChange({ template })}
          frameStyle={THUMBNAIL}
          caption={
            <Text variant="caption" style={{ textAlign: 'center' }}>
              {t('days.share.template', { template })}
            </Text>
          }
        >
          <DayArtwork share day={day} today={today} {...THUMBNAIL} template={template} font={look.font} />
        </OptionTile>
      ))}
    </View>
    {look.template === 'editorial' && (
      <SegmentedControl
        value={look.alignment}
        options={[
          { value: 'left', label: t('days.share.align.left') },
          { value: 'right', label: t('days.share.align.right') },
        ]}
        onChange={(alignment) => onChange({ alignment })}
      />
    )}
  </View>
);

export const SizePanel = ({ look, onChange }: PanelProps) => (
  <SegmentedControl
    value={look.format}
    options={shareFormatKeys.map((value) => ({ value, label: shareFormats[value].label }))}
    onChange={(format) => onChange({ format })}
  />
);

interface FontPanelProps extends PanelProps {
  title: string;
  loaded: boolean;
  onLicenses: () => void;
}

export const FontPanel = ({ look, onChange, title, loaded, onLicenses }: FontPanelProps) => {
  const { colors } = usePreferences();
  const { width } = useWindowDimensions();
  return (
    <View>
      <View role="radiogroup" style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        {shareFonts.map(({ id }) => {
          const name = styleName(id, title);
          const selected = id === look.font;
          return (
            <OptionTile
              key={id}
              radius="control"
              label={name}
              selected={selected}
              onPress={() => onChange({ font: id })}
              style={{ flexGrow: 1, flexBasis: width < NARROW ? '100%' : '46%' }}
              frameStyle={{
                minHeight: 56,
                flexDirection: 'row',
                alignItems: 'center',
                justifyContent: 'space-between',
                gap: 4,
                padding: 8,
                paddingHorizontal: 12,
                backgroundColor: selected ? colors.accentSoft : undefined,
              }}
            >
              <FontSample id={id} loaded={loaded} size={21} text="Aa" />
              <Text variant="bodySmall" style={{ flexShrink: 1 }}>
                {name === 'DM Serif Display' ? 'DM Serif' : name}
              </Text>
            </OptionTile>
          );
        })}
      </View>
      <TextButton tone="muted" onPress={onLicenses}>
        {t('days.share.fontLicenses')}
      </TextButton>
    </View>
  );
};
