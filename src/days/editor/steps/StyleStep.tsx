import { View } from 'react-native';
import type { DayUnit } from '@/core';
import { decorationLabels } from '@/dayArt';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { FieldLabel, NavRow, SegmentedControl } from '@/ui';
import { DayBackgroundSettings } from '../../photo/DayBackgroundSettings';
import { decorationName } from './DecorationStep';
import type { StepProps } from './FormStep';

/** How a day looks. */
export const StyleStep = ({ flow, state: { day, photoBusy } }: StepProps) => {
  const { unit = 'days' } = day;
  return (
    <View style={{ gap: spacing.lg }}>
      <DayBackgroundSettings
        day={day}
        photoBusy={photoBusy}
        onChange={flow.patch}
        onPhoto={(replace) => void flow.photo(replace)}
        onCrop={flow.openCrop}
        onEffects={flow.openEffects}
      />
      <View style={{ gap: spacing.xs }}>
        <FieldLabel>{t('days.editor.effectsField')}</FieldLabel>
        <NavRow
          label={decorationLabels[decorationName(day.decoration)]}
          accessibilityLabel={t('common.a11yJoin', {
            first: t('days.editor.effectsField'),
            second: decorationLabels[decorationName(day.decoration)],
          })}
          onPress={() => flow.go('decoration')}
        />
      </View>
      <View style={{ gap: spacing.xs }}>
        <FieldLabel>{t('days.editor.unitField')}</FieldLabel>
        <SegmentedControl<DayUnit>
          value={unit === 'months' ? 'ymd' : unit}
          options={[
            { value: 'days', label: t('days.unit.days') },
            { value: 'weeks', label: t('days.unit.weeks') },
            { value: 'ymd', label: t('days.unit.ymd') },
          ]}
          onChange={(value) => flow.patch({ unit: value })}
        />
      </View>
    </View>
  );
};
