import { useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { type EditScope, formatMinute, zonedClock } from '@/core';
import type { AssistantScheduleRecord, B2Change, B2Proposal, B2Target } from '@/data/schemas';
import { firstDay, PillChoice } from '@/editor';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Button, ErrorLine, SelectionCard, Sheet, Text, useSubmit } from '@/ui';
import { failureText, repeatText } from '@/wording';
import { fullDate } from '../../presentation/wording';
import { EndInView } from '../EndInView';
import { TargetParts } from './TargetParts';

interface TargetPickerProps {
  change: B2Change;
  proposal: B2Proposal;
  onClose: () => void;
  /** Fails with the text to show. */
  onSave: (target: B2Target) => Promise<unknown>;
  busy: boolean;
}

/** The saved items that a change may mean. */
function targetOptions({ candidate, target }: B2Change, { expectedEvents }: B2Proposal) {
  const options = candidate?.targetOptions ?? [];
  return options.length > 0 ? options : expectedEvents.filter(({ id }) => id === target?.itemId);
}

const repeats = ({ repeat }: AssistantScheduleRecord): boolean => repeat.frequency !== 'none';

function scopesOf({ itemType, repeat }: AssistantScheduleRecord): EditScope[] {
  const hasSlots = itemType === 'event' && repeat.patterns !== undefined;
  return ['occurrence', ...(hasSlots ? (['slot'] as const) : []), 'following', 'series'];
}

/** Chooses the item that a change is aimed at, and how much of it. */
export const TargetPicker = ({ change, proposal, onClose, onSave, busy }: TargetPickerProps) => {
  const { zone } = usePreferences();
  const options = targetOptions(change, proposal);
  const [item, setItem] = useState(() => options.find(({ id }) => id === change.target?.itemId));
  const [scope, setScope] = useState(change.target?.scope);
  const [from, setFrom] = useState(() => change.beforeEvent?.date ?? zonedClock(Date.now(), zone).date);
  const { error, submit } = useSubmit(onClose, (failure) =>
    failureText(failure, t('ask.target.selectFailed')),
  );
  const scroller = useRef<ScrollView>(null);

  const choose = (option: AssistantScheduleRecord) => {
    setItem(option);
    setScope(repeats(option) ? undefined : 'series');
  };
  const aim = (occurrenceKey: string, aimed = scope) => {
    if (item && aimed) submit(() => onSave({ itemId: item.id, scope: aimed, occurrenceKey }));
  };

  return (
    <Sheet
      visible
      push
      title={t('ask.target.title')}
      scrollRef={scroller}
      dismissDisabled={busy}
      onClose={onClose}
    >
      <View style={{ gap: spacing.md }}>
        <Text variant="heading" role="heading">
          {t('ask.target.whichItem')}
        </Text>
        {options.length === 0 && (
          <Text variant="body" tone="muted">
            {t('ask.target.noMatch')}
          </Text>
        )}
        {options.map((option) => (
          <TargetOption
            key={option.id}
            option={option}
            event={proposal.expectedEvents.find(({ id }) => id === option.linkedEventId)}
            selected={option.id === item?.id}
            disabled={busy}
            onPress={() => choose(option)}
          />
        ))}
        {item && repeats(item) && (
          <>
            <Text variant="heading" role="heading">
              {t('ask.target.whichScope')}
            </Text>
            <PillChoice
              value={scope}
              options={scopesOf(item).map((value) => ({ value, label: t(`ask.target.scope.${value}`) }))}
              onChange={setScope}
            />
          </>
        )}
        {item && (scope === 'series' || !repeats(item)) && (
          <Button disabled={busy} onPress={() => aim(item.date, 'series')}>
            {t(repeats(item) ? 'ask.target.useSeries' : 'ask.target.useItem')}
          </Button>
        )}
        {item && scope && scope !== 'series' && (
          <TargetParts
            item={item}
            scope={scope}
            events={proposal.expectedEvents}
            from={from}
            onFrom={setFrom}
            onAim={aim}
            disabled={busy}
          />
        )}
        <ErrorLine text={error} />
        <EndInView scroller={scroller} news={error} />
      </View>
    </Sheet>
  );
};

interface TargetOptionProps {
  option: AssistantScheduleRecord;
  /** The event of a linked reminder. */
  event?: AssistantScheduleRecord;
  selected: boolean;
  disabled: boolean;
  onPress: () => void;
}

const TargetOption = ({ option, event, ...choice }: TargetOptionProps) => {
  const { timeFormat } = usePreferences();
  const { title, startMinute, location, repeat } = option;
  const date = firstDay(option, event);
  const lines = [
    t('ask.target.itemWhen', { date: fullDate(date), time: formatMinute(startMinute, timeFormat) }),
    location,
    repeatText(repeat, option.date, option, timeFormat),
  ];
  return (
    <SelectionCard {...choice} label={t('common.a11yJoin', { first: title, second: date })}>
      <Text variant="itemTitle" userContent>
        {title}
      </Text>
      {lines
        .filter((line) => line !== '')
        .map((line) => (
          <Text key={line} variant="bodySmall" tone="muted">
            {line}
          </Text>
        ))}
    </SelectionCard>
  );
};
