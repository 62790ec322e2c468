import { View } from 'react-native';
import { fontLicenses, type ShareFontId, shareFonts } from '@/dayArt';
import { t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { minTouchTarget, spacing } from '@/theme';
import { ErrorLine, Icon, PressableOpacity, Sheet, Text, TextButton } from '@/ui';
import { FontSample } from './FontSample';
import { styleName } from './styleNames';

export type FontSheetPanel = 'picker' | 'licenses';

interface FontSheetProps {
  panel: FontSheetPanel;
  font: ShareFontId;
  title: string;
  loaded: boolean;
  error: string;
  onChoose: (font: ShareFontId) => void;
  onPanel: (panel: FontSheetPanel) => void;
  onClose: () => void;
}

const Licenses = ({ onPanel }: Pick<FontSheetProps, 'onPanel'>) => (
  <View style={{ gap: spacing.xl }}>
    <PressableOpacity
      role="button"
      onPress={() => onPanel('picker')}
      style={{ minHeight: minTouchTarget, flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}
    >
      <Icon name="arrow-left" size={16} />
      <Text variant="label">{t('days.share.backToFonts')}</Text>
    </PressableOpacity>
    {fontLicenses.map(({ font, license }) => (
      <View key={font} style={{ gap: spacing.xs }}>
        <Text variant="heading" role="heading">
          {font}
        </Text>
        <Text variant="bodySmall" tone="muted">
          {license}
        </Text>
      </View>
    ))}
  </View>
);

const Picker = ({ font, title, loaded, error, onChoose, onPanel }: FontSheetProps) => (
  <View>
    <ErrorLine text={error} />
    {shareFonts.map(({ id }) => {
      const name = styleName(id, title);
      return (
        <PressableOpacity
          key={id}
          role="button"
          aria-label={name}
          {...selectedState(id === font)}
          onPress={() => onChoose(id)}
          style={{
            minHeight: 56,
            flexDirection: 'row',
            alignItems: 'center',
            justifyContent: 'space-between',
          }}
        >
          <FontSample id={id} loaded={loaded} size={18} text={`${name} · 123`} />
          {id === font && <Icon name="check" size={16} />}
        </PressableOpacity>
      );
    })}
    <TextButton tone="muted" onPress={() => onPanel('licenses')}>
      {t('days.share.fontLicenses')}
    </TextButton>
  </View>
);

/** The fonts by name, and whose work they are. */
export const FontSheet = (props: FontSheetProps) => {
  const { panel, onPanel, onClose } = props;
  return (
    <Sheet
      visible
      title={t('days.share.fontSheetTitle', { panel })}
      resetScrollKey={panel}
      onClose={() => (panel === 'licenses' ? onPanel('picker') : onClose())}
    >
      {panel === 'licenses' ? <Licenses onPanel={onPanel} /> : <Picker {...props} />}
    </Sheet>
  );
};
