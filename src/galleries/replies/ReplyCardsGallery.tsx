/*
 * Stacks the blocks of the assistant's replies, with a switch for each kind that has several
 * samples. All of it stands inside ReplyToday, and opened cards are passed up through onOpen.
 * Agenda and choice are tied together in Scenario, where one piece of state feeds both.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  AgendaBlock,
  ChoiceBlock,
  choiceSlots,
  FreeBlock,
  ReplyToday,
  ResultCard,
  SummaryBlock,
} from '@/assistant';
import type { B2Card } from '@/data/schemas';
import { spacing } from '@/theme';
import { Text } from '@/ui';
import { type AgendaScenario, agendaScenarios, freeTime, lunchChoice } from './agendaSamples';
import { MemoryGallery } from './MemoryGallery';
import { SampleSwitch } from './SampleSwitch';
import { seriesCards } from './stat';
import { summaries } from './summarySamples';

interface ReplyCardsGalleryProps {
  onOpen: (card: B2Card) => void;
}

/**
 * The choice block appears only for a scenario that offers it; the others give the agenda an empty
 * list of slots.
 */
const Scenario = ({ scenario, onOpen }: ReplyCardsGalleryProps & { scenario: AgendaScenario }) => {
  const { block, proposal, offersChoice } = scenario;
  // The id of the option that was picked. It marks the slot in the agenda and makes the choice
  // inactive; nothing here clears it, but SampleSwitch remounts the scenario when another sample
  // is chosen.
  const [sending, setSending] = useState<string>();
  return (
    <>
      <AgendaBlock
        block={block}
        onOpen={onOpen}
        proposal={proposal}
        slots={offersChoice ? choiceSlots([lunchChoice], sending) : []}
      />
      {offersChoice && (
        <ChoiceBlock
          block={lunchChoice}
          active={sending === undefined}
          sending={sending}
          onSend={({ id }) => setSending(id)}
        />
      )}
    </>
  );
};

/** Every block of the assistant's replies. */
export const ReplyCardsGallery = ({ onOpen }: ReplyCardsGalleryProps) => (
  <ReplyToday>
    <View style={{ gap: spacing.sm }}>
      <Text variant="heading">Reply cards v3</Text>
      <SampleSwitch samples={agendaScenarios}>
        {(scenario) => <Scenario scenario={scenario} onOpen={onOpen} />}
      </SampleSwitch>
      <FreeBlock block={freeTime} />
      <SampleSwitch samples={summaries}>{(block) => <SummaryBlock block={block} />}</SampleSwitch>
      <SampleSwitch samples={seriesCards}>
        {(card) => <ResultCard card={card} onOpen={() => onOpen(card)} />}
      </SampleSwitch>
      <MemoryGallery />
    </View>
  </ReplyToday>
);
