import { View } from 'react-native';
import { dayDecorations } from '@/core';
import { DayArtwork, DayBackground, dayColors, decorationLabels } from '@/dayArt';
import { t } from '@/i18n';
import { radii, spacing } from '@/theme';
import { FieldLabel, OptionTile, Text, useWideLayout } from '@/ui';
import type { StepProps } from './FormStep';

const GAP = 12;
const TILE_HEIGHT = 90;
const MOST_HEIGHT = 300;

/** The decoration that a stored name means. */
export const decorationName = (name: string | undefined) =>
  dayDecorations.find((decoration) => decoration === name) ?? 'none';

/** The pictures over a day's background, each on the day itself. */
export const DecorationStep = ({ flow, state, today, width }: StepProps) => {
  const wide = useWideLayout();
  const { day, pendingDecoration } = state;
  const { background, text } = dayColors(day);
  const tile = { width: (width - 2 * GAP) / 3, height: TILE_HEIGHT };
  return (
    <View style={{ gap: spacing.md }}>
      {!wide && (
        <DayArtwork
          day={{
            ...day,
            decoration: pendingDecoration,
            title: day.title || t('days.editor.effectPreviewTitle'),
          }}
          today={today}
          width={width}
          height={Math.min(width, MOST_HEIGHT)}
        />
      )}
      <FieldLabel>{t('days.editor.chooseEffect')}</FieldLabel>
      <View role="radiogroup" style={{ flexDirection: 'row', flexWrap: 'wrap', gap: GAP }}>
        {dayDecorations.map((decoration) => (
          <OptionTile
            key={decoration}
            check
            label={decorationLabels[decoration]}
            selected={decoration === pendingDecoration}
            onPress={() => flow.chooseDecoration(decoration)}
            style={{ width: tile.width }}
            caption={
              <Text variant="caption" style={{ textAlign: 'center' }}>
                {decorationLabels[decoration]}
              </Text>
            }
          >
            <View
              style={{
                ...tile,
                borderRadius: radii.card,
                alignItems: 'center',
                justifyContent: 'center',
                backgroundColor: background,
              }}
            >
              <DayBackground day={{ ...day, decoration }} {...tile} />
              <Text style={{ fontSize: 26, fontWeight: '600', color: text }}>Aa</Text>
            </View>
          </OptionTile>
        ))}
      </View>
    </View>
  );
};
