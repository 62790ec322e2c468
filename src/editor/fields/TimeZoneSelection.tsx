import { useDeferredValue, useState } from 'react';
import { Pressable, View } from 'react-native';
import { intlLocale, t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Field, Icon, RowList, SectionLabel, Sheet, SheetPresence, Text } from '@/ui';
import { SelectionRow } from './SelectionRow';
import {
  currentOffset,
  searchTimeZones,
  type TimeZoneRecord,
  timeZoneLabel,
  timeZoneOffsetLabel,
  timeZoneSections,
  withRecentZone,
} from './timeZones';

const LIST_HEIGHT = 380;

const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone || 'America/Los_Angeles';

interface ZoneRowProps {
  zone: TimeZoneRecord;
  value: string;
  onChoose: (zone: string) => void;
}

const ZoneRow = ({ zone, value, onChoose }: ZoneRowProps) => {
  const { colors } = usePreferences();
  const offset = currentOffset(zone.name);
  if (offset === undefined) return null;
  const ticked = zone.name === value || zone.group.includes(value);
  return (
    <Pressable
      role="button"
      {...selectedState(zone.name === value)}
      onPress={() => onChoose(zone.name)}
      style={({ pressed }) => ({
        minHeight: 56,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingHorizontal: spacing.sm,
        paddingVertical: spacing.xs,
        borderRadius: radii.control,
        backgroundColor: pressed ? colors.accentSoft : undefined,
      })}
    >
      <View style={{ flex: 1, minWidth: 0 }}>
        <Text variant="input">{timeZoneLabel(zone.name)}</Text>
        <Text variant="caption" tone="muted">
          {t('editor.timeZone.rowDetail', {
            offset: timeZoneOffsetLabel(offset),
            zone: zone.name,
          })}
        </Text>
      </View>
      {ticked && <Icon name="check" size={18} />}
    </Pressable>
  );
};

interface ZoneListProps {
  query: string;
  value: string;
  onChoose: (zone: string) => void;
}

/** A zone, or the heading of those below it. */
type ListRow = TimeZoneRecord | { heading: string };

const ZoneList = ({ query, value, onChoose }: ZoneListProps) => {
  const { recentZones } = usePreferences();
  const [device] = useState(deviceZone);
  const rows: ListRow[] =
    query.trim() === ''
      ? timeZoneSections(device, recentZones, value).flatMap(({ kind, zones }) => [
          { heading: t(`editor.timeZone.${kind}`) },
          ...zones,
        ])
      : searchTimeZones(query);
  return (
    <RowList
      data={rows}
      keyExtractor={(row, index) => `${index}:${'heading' in row ? row.heading : row.name}`}
      renderItem={({ item }) =>
        'heading' in item ? (
          <View style={{ paddingTop: spacing.sm }}>
            <SectionLabel>{item.heading}</SectionLabel>
          </View>
        ) : (
          <ZoneRow zone={item} value={value} onChoose={onChoose} />
        )
      }
      ListEmptyComponent={<Text variant="body">{t('editor.timeZone.noResults')}</Text>}
      style={{ height: LIST_HEIGHT }}
    />
  );
};

interface TimeZoneSelectionProps {
  value: string;
  onChange: (zone: string) => void;
  label?: string;
  sheetTitle?: string;
}

export const TimeZoneSelection = ({ value, onChange, label, sheetTitle }: TimeZoneSelectionProps) => {
  const { recentZones, setPreferences } = usePreferences();
  const [open, setOpen] = useState(false);
  const [query, setQuery] = useState('');
  // One letter finds hundreds of zones, which must not hold up the next one.
  const searched = useDeferredValue(query);
  const ownTitle = label
    ? t('editor.timeZone.chooseNamed', { label: label.toLocaleLowerCase(intlLocale) })
    : t('editor.timeZone.choose');

  const choose = (zone: string) => {
    onChange(zone);
    setPreferences({ recentZones: withRecentZone(recentZones, zone) });
    setOpen(false);
    setQuery('');
  };
  return (
    <>
      <SelectionRow
        label={label ?? t('editor.timeZone.label')}
        value={timeZoneLabel(value)}
        onPress={() => setOpen(true)}
      />
      <SheetPresence value={open}>
        {() => (
          <Sheet visible holdsList title={sheetTitle ?? ownTitle} onClose={() => setOpen(false)}>
            <Field
              label={t('editor.timeZone.search')}
              placeholder={t('editor.timeZone.searchPlaceholder')}
              value={query}
              onChangeText={setQuery}
              autoCorrect={false}
            />
            <ZoneList query={searched} value={value} onChoose={choose} />
          </Sheet>
        )}
      </SheetPresence>
    </>
  );
};
