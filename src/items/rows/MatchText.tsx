import { usePreferences } from '@/preferences';
import { searchMatchColors, type TextRole } from '@/theme';
import { Text, type TextTone } from '@/ui';
import { matchSegments } from '../search/searchSnippets';

interface MatchTextProps {
  text: string;
  query?: string;
  /** The matched positions, where they are known. */
  indexes?: readonly number[];
  variant?: TextRole;
  tone?: TextTone;
  numberOfLines?: number;
}

/** A text with what matches a search marked in it. */
export const MatchText = ({
  text,
  query = '',
  indexes,
  variant = 'itemTitle',
  tone = 'ink',
  numberOfLines,
}: MatchTextProps) => {
  const { dark } = usePreferences();
  const backgroundColor = searchMatchColors[dark ? 'dark' : 'light'];
  let at = 0;
  return (
    <Text variant={variant} tone={tone} numberOfLines={numberOfLines} userContent={text}>
      {matchSegments(query, text, indexes).map(({ text: run, match }) => {
        const key = at;
        at += run.length;
        return match ? (
          <Text key={key} variant={variant} tone={tone} style={{ backgroundColor }}>
            {run}
          </Text>
        ) : (
          run
        );
      })}
    </Text>
  );
};
