import { useWindowDimensions, View } from 'react-native';
import type { DayUnit } from '@/core';
import { t } from '@/i18n';
import { SegmentedControl } from '@/ui';

interface UnitSwitchProps {
  unit: DayUnit;
  width: number;
  color: string;
  onChange: (unit: DayUnit) => void;
}

/** In which units a day counts, in the colour of the day. */
export const UnitSwitch = ({ unit, width, color, onChange }: UnitSwitchProps) => {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={{ alignSelf: 'center', width: Math.min(width - 44, 240 * fontScale) }}>
      <SegmentedControl<DayUnit>
        compact
        value={unit === 'months' ? 'ymd' : unit}
        options={[
          { value: 'days', label: t('days.unit.days') },
          { value: 'weeks', label: t('days.unit.weeks') },
          { value: 'ymd', label: t('days.unit.ymd') },
        ]}
        onChange={onChange}
        palette={{ accentSoft: `${color}10`, accent: `${color}18`, onAccent: color, muted: `${color}AA` }}
        labelStyle={{ fontSize: 11, fontWeight: '600' }}
      />
    </View>
  );
};
