import { type ComponentType, createContext, useContext } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Text, Toggle } from '@/ui';

export interface AlarmToggleProps {
  value: boolean;
  onChange: (alarm: boolean) => void;
}

/** What the editors show of subsystems that stand on the schedule themselves. */
export interface EditorNeighbours {
  /** The switch that makes a reminder ring; it also sees to the phone's permission. */
  AlarmToggle: ComponentType<AlarmToggleProps>;
}

const PlainAlarmToggle = ({ value, onChange }: AlarmToggleProps) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
    <View style={{ flex: 1 }}>
      <Text variant="itemTitle">{t('reminder.alarm.label')}</Text>
      <Text variant="bodySmall" tone="muted">
        {value ? t('reminder.alarm.on') : t('reminder.alarm.off')}
      </Text>
    </View>
    <Toggle value={value} onValueChange={onChange} accessibilityLabel={t('reminder.alarm.label')} />
  </View>
);

const EditorNeighboursContext = createContext<EditorNeighbours>({ AlarmToggle: PlainAlarmToggle });

/** Filled by the shell. */
export const EditorNeighboursProvider = EditorNeighboursContext;

export const useEditorNeighbours = (): EditorNeighbours => useContext(EditorNeighboursContext);
