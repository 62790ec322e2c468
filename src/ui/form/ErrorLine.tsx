import { Text } from '../text';

/** Why something can't be done, read out as soon as it appears; nothing without a text. */
export const ErrorLine = ({ text }: { text: string | null | undefined | false }) =>
  text ? (
    <Text variant="bodySmall" tone="danger" role="alert">
      {text}
    </Text>
  ) : null;
