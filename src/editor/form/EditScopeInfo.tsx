import { View } from 'react-native';
import type { EditScope } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { InfoButton, Text } from '@/ui';
import { joinedList } from '../joinedList';
import { scopeDate, scopeEffect } from './scopeTexts';

/** The Wednesdays of the example; the third one is changed. */
const WEEKS = ['2026-11-18', '2026-11-25', '2026-12-02', '2026-12-09', '2026-12-16'];
const CHANGED = 2;
const DOT = 14;

const examples: [EditScope, (week: number) => boolean][] = [
  ['occurrence', (week) => week === CHANGED],
  ['following', (week) => week >= CHANGED],
  ['series', () => true],
];

const WeekDots = ({ changed }: { changed: (week: number) => boolean }) => {
  const { colors } = usePreferences();
  const dates = WEEKS.map(scopeDate);
  return (
    <View
      accessible
      role="img"
      aria-label={t('editor.scope.info.dotsA11y', {
        dates: joinedList(dates.filter((_, week) => changed(week))),
      })}
      style={{ flexDirection: 'row' }}
    >
      {dates.map((date, week) => (
        <View key={date} style={{ flex: 1, alignItems: 'center', gap: spacing.xxs }}>
          <View
            style={{
              width: DOT,
              height: DOT,
              borderRadius: DOT / 2,
              borderWidth: 2,
              borderColor: colors.ink,
              backgroundColor: changed(week) ? colors.ink : undefined,
            }}
          />
          <Text variant="caption" tone="muted">
            {date}
          </Text>
        </View>
      ))}
    </View>
  );
};

interface EditScopeInfoProps {
  /** One repeating time is among the choices. */
  slot: boolean;
}

/** Explains the scopes of an edit with an example. */
export const EditScopeInfo = ({ slot }: EditScopeInfoProps) => {
  const date = scopeDate(WEEKS[CHANGED] ?? '');
  return (
    <InfoButton title={t('editor.scope.label')}>
      <Text variant="body">{t('editor.scope.info.example', { date })}</Text>
      {examples.map(([scope, changed]) => (
        <View key={scope} style={{ gap: spacing.xs, marginTop: spacing.xs }}>
          <View>
            <Text variant="itemTitle">{t(`editor.scope.${scope}`)}</Text>
            <Text variant="bodySmall" tone="muted">
              {scopeEffect(scope, 'edit', { date })}
            </Text>
          </View>
          <WeekDots changed={changed} />
        </View>
      ))}
      <Text variant="bodySmall" tone="muted">
        {t('editor.scope.info.legend')}
      </Text>
      {slot && <Text variant="body">{t('editor.scope.info.slot')}</Text>}
      <Text variant="body">{t('editor.scope.info.tip')}</Text>
    </InfoButton>
  );
};
