import type { AssistantScheduleRecord } from '@/data/schemas';
import { Text } from '@/ui';
import { createdDetails, createdWhen } from './createdItemTexts';
import type { ReviewContext } from './fieldValue';

interface CreatedItemProps {
  item: AssistantScheduleRecord;
  context: ReviewContext;
  /** A reminder inside the card of its event. */
  child: boolean;
}

export const CreatedItem = ({ item, context, child }: CreatedItemProps) => (
  <>
    <Text variant="body">{createdWhen(item, context)}</Text>
    {createdDetails(item, context, child).map((line) => (
      <Text key={line} variant="bodySmall" tone="muted" userContent>
        {line}
      </Text>
    ))}
  </>
);
