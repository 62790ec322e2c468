import type { ReactNode } from 'react';
import { Text, textStart } from '../text';

interface ConfirmationTextProps {
  children: ReactNode;
  tone?: 'muted' | 'ink' | 'danger';
  /** Read out as soon as it appears. */
  alert?: boolean;
}

/** A paragraph of a question, or the line that tells why its action failed. */
export const ConfirmationText = ({ children, tone = 'muted', alert = false }: ConfirmationTextProps) => (
  <Text variant="body" tone={tone} style={{ textAlign: textStart }} role={alert ? 'alert' : undefined}>
    {children}
  </Text>
);
