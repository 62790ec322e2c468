import type { Occurrence } from '@/core';
import { t } from '@/i18n';
import { MatchText, matchSegments, ScheduleItemRow, type SearchSnippet, useReminderParent } from '@/items';
import { usePreferences } from '@/preferences';
import { searchMeta } from '@/wording';

interface SearchResultRowProps {
  event: Occurrence;
  query: string;
  /** Where the location or the note matches; shown when the title doesn't. */
  snippet?: SearchSnippet;
  onPress: () => void;
}

export const SearchResultRow = ({ event, query, snippet, onPress }: SearchResultRowProps) => {
  const { zone, timeFormat } = usePreferences();
  const parent = useReminderParent(event);
  const { title } = event;
  const meta = searchMeta(event, zone, timeFormat, parent);
  const titleMatches = matchSegments(query, title).some(({ match }) => match);
  return (
    <ScheduleItemRow
      event={event}
      meta={meta}
      metaLines={1}
      accessibilityLabel={t('schedule.a11y.openWithMeta', { title, meta })}
      onPress={onPress}
      title={<MatchText text={title} query={query} numberOfLines={2} />}
      extra={
        snippet && !titleMatches ? (
          <MatchText
            text={snippet.text.replace(/\s/g, ' ')}
            indexes={snippet.indexes}
            variant="bodySmall"
            numberOfLines={1}
          />
        ) : undefined
      }
    />
  );
};
