import { View } from 'react-native';
import type { EditScope } from '@/core';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SelectionCard, Text } from '@/ui';
import { type ScopeAction, type ScopeDetails, scopeEffect } from './scopeTexts';

interface ScopeCardsProps extends ScopeDetails {
  scopes: readonly EditScope[];
  scope: EditScope;
  action: ScopeAction;
  onChoose: (scope: EditScope) => void;
}

/** How much of a series an action means, each with what it touches. */
export const ScopeCards = ({ scopes, scope, action, onChoose, ...details }: ScopeCardsProps) => (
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
          {scopeEffect(each, action, details)}
        </Text>
      </SelectionCard>
    ))}
  </View>
);
