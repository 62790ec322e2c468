import { useState } from 'react';
import { View } from 'react-native';
import type { AssistantScheduleRecord } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { ActionRow, Field, SelectionCard, Sheet, Text } from '@/ui';
import { shortDate } from '../../presentation/wording';

interface LinkSheetProps {
  events: readonly AssistantScheduleRecord[];
  linkedId: string | null;
  onLink: (id: string | null) => void;
  onClose: () => void;
}

/** Chooses the event that a count day belongs to. */
export const LinkSheet = ({ events, linkedId, onLink, onClose }: LinkSheetProps) => {
  const [query, setQuery] = useState('');
  const found = events.filter(
    ({ itemType, title }) => itemType === 'event' && title.toLowerCase().includes(query.toLowerCase()),
  );
  const link = (id: string | null) => {
    onLink(id);
    onClose();
  };
  return (
    <Sheet visible title={t('ask.editor.linkTitle')} onClose={onClose}>
      <Field compact label={t('ask.editor.searchEvents')} value={query} onChangeText={setQuery} />
      <ActionRow icon="x" label={t('ask.editor.noLinkedEvent')} onPress={() => link(null)} />
      <View style={{ gap: spacing.xs }}>
        {found.map(({ id, title, date }) => (
          <SelectionCard key={id} label={title} selected={id === linkedId} onPress={() => link(id)}>
            <Text variant="itemTitle" userContent>
              {title}
            </Text>
            <Text variant="bodySmall" tone="muted">
              {shortDate(date)}
            </Text>
          </SelectionCard>
        ))}
      </View>
    </Sheet>
  );
};
