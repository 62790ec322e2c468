import { useState } from 'react';
import { type EventCategory, useCategories, useSchedule } from '@/data';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText, FieldLabel } from '@/ui';
import { failureText } from '@/wording';
import { PillChoice, PillRow } from '../choices/PillChoice';
import { CategoryChip } from '../fields/CategoryChip';
import { type CategoryRemoval, eventsInCategory, firstRemoval, removalTarget } from './categoryUse';

interface DeleteCategoryProps {
  category: EventCategory;
  onCancel: () => void;
  onDeleted: () => void;
}

/** Asks what becomes of a category's events before it is deleted. */
export const DeleteCategory = ({ category, onCancel, onDeleted }: DeleteCategoryProps) => {
  const { categories, removeCategory } = useCategories();
  const { events } = useSchedule();
  const others = categories.filter(({ id }) => id !== category.id);
  /** How many events the category had when its deletion began; it has none once that is done. */
  const [removing, setRemoving] = useState<number | null>(null);
  const used = removing ?? eventsInCategory(events, category.id);
  const [removal, setRemoval] = useState(() => firstRemoval(others));
  const [message, setMessage] = useState('');
  const target = removalTarget(removal, used, others);

  const remove = async () => {
    if (removing !== null || !target) return;
    setRemoving(used);
    setMessage('');
    try {
      await removeCategory(category.id, target.replacementId);
      onDeleted();
    } catch (failure) {
      setMessage(failureText(failure, t('settings.categories.delete.failed')));
      setRemoving(null);
    }
  };
  return (
    <ConfirmationSheet
      title={t('settings.categories.delete.title', { name: category.name })}
      confirmLabel={t('settings.categories.delete.confirm')}
      busyLabel={t('settings.categories.delete.busy')}
      busy={removing !== null}
      disabled={!target}
      onConfirm={remove}
      onCancel={onCancel}
    >
      {message !== '' && (
        <ConfirmationText tone="danger" alert>
          {message}
        </ConfirmationText>
      )}
      {used === 0 ? (
        <ConfirmationText>{t('settings.categories.delete.unused')}</ConfirmationText>
      ) : (
        <>
          <ConfirmationText>{t('settings.categories.delete.used', { count: used })}</ConfirmationText>
          <EventsFuture removal={removal} others={others} onChange={setRemoval} />
        </>
      )}
    </ConfirmationSheet>
  );
};

interface EventsFutureProps {
  removal: CategoryRemoval;
  others: readonly EventCategory[];
  onChange: (removal: CategoryRemoval) => void;
}

const EventsFuture = ({ removal, others, onChange }: EventsFutureProps) => {
  const { mode, replacementId } = removal;
  const replacement = others.find(({ id }) => id === replacementId);
  const uncategorized = {
    value: 'uncategorized' as const,
    label: t('settings.categories.delete.uncategorized'),
  };
  const change = { value: 'replace' as const, label: t('settings.categories.delete.change') };
  return (
    <>
      {others.length > 0 && (
        <>
          <FieldLabel>{t('settings.categories.delete.moveLabel')}</FieldLabel>
          <PillRow>
            {others.map((category) => (
              <CategoryChip
                key={category.id}
                category={category}
                selected={category.id === replacementId}
                onPress={() => onChange({ ...removal, replacementId: category.id })}
              />
            ))}
          </PillRow>
        </>
      )}
      <FieldLabel>{t('settings.categories.delete.after')}</FieldLabel>
      <PillChoice
        value={mode}
        options={others.length > 0 ? [change, uncategorized] : [uncategorized]}
        onChange={(chosen) => onChange({ ...removal, mode: chosen })}
      />
      <ConfirmationText>{futureText(mode, replacement)}</ConfirmationText>
    </>
  );
};

function futureText(mode: CategoryRemoval['mode'], replacement: EventCategory | undefined): string {
  if (mode === 'uncategorized') return t('settings.categories.delete.stayUncategorized');
  return replacement
    ? t('settings.categories.delete.moveTo', { name: replacement.name })
    : t('settings.categories.delete.moveToSelected');
}
