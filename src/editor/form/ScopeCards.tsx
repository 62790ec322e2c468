import { View } from 'react-native';
import type { EditScope } from '@/core';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SelectionCard, Text } from '@/ui';
import { type ScopeAction, scopeEffect } from './scopeTexts';

interface ScopeCardsProps {
  scopes: readonly EditScope[];
  scope: EditScope;
  action: ScopeAction;
  /** The occurrence's day and the name of its repeating time, as the texts say them. */
  date: string;
  slot: string;
  onChoose: (scope: EditScope) => void;
}

/** How much of a series an action means, each with what it touches. */
export const ScopeCards = ({ scopes, scope, action, date, slot, onChoose }: ScopeCardsProps) => (
  <View role="radiogroup" style={{ gap: spacing.xs }}>
    {scopes.map((each) => (
      <SelectionCard
        key={each}
        label={t(`editor.scope.${each}`)}
        selected={each === scope}
        onPress={() => onChoose(each)}
      >
        <Text variant="itemTitle">{t(`editor.scope.${each}`)}</Text>
        <Text variant="bodySmall" tone="muted">
          {scopeEffect(each, action, { date, slot })}
        </Text>
      </SelectionCard>
    ))}
  </View>
);
