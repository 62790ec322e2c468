import { View } from 'react-native';
import type { B2Change, B2Proposal, SyncCategory } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Badge, Text } from '@/ui';
import { categoryColor, ownColor } from '../../blocks/cards/cardColors';
import { DAY_BADGE } from '../../blocks/cards/resultCardTexts';
import { recordOf } from './changedFields';

interface ChangeHeadingProps {
  change: B2Change;
  proposal: B2Proposal;
  /** It stands on the soft colour of a chosen card. */
  onSoft?: boolean;
}

function badgeText(change: B2Change, category: SyncCategory | undefined): string {
  if (change.blocked && !recordOf(change)) return t('ask.review.unresolved');
  switch (change.kind) {
    case 'customer':
      return t('zolvi.review.customerBadge');
    case 'followUp':
      return t('zolvi.review.followUpBadge');
    case 'day':
      return DAY_BADGE;
    case 'reminder':
      return t('common.reminder');
    case 'event':
      return t('ask.details.eventCategory', { category: category?.name ?? t('ask.uncategorized') });
  }
}

/** What a change is about, and what it does. */
export const ChangeHeading = ({ change, proposal, onSoft = false }: ChangeHeadingProps) => {
  const { dark, colors } = usePreferences();
  const palette = dark ? 'dark' : 'light';
  const item = change.afterEvent ?? change.beforeEvent;
  const category = proposal.categories.find(({ id }) => id === item?.categoryId);
  const isEvent = change.kind === 'event';
  const plain = { background: onSoft ? colors.canvas : colors.accentSoft, text: colors.ink };
  const tone = isEvent && category ? categoryColor(category)[palette] : plain;
  const own = isEvent && item ? ownColor(item, category) : null;
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs }}>
      <Badge label={badgeText(change, category)} background={tone.background} color={tone.text} />
      {own && (
        <View
          role="img"
          aria-label={t('ask.card.itemColor')}
          style={{ width: 8, height: 8, borderRadius: radii.pill, backgroundColor: own[palette].edge }}
        />
      )}
      <Text variant="label" tone={change.action === 'delete' ? 'danger' : 'muted'}>
        {t('ask.review.action', { action: change.action })}
      </Text>
    </View>
  );
};
