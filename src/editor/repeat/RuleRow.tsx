import type { ReactNode } from 'react';
import { NavRow } from '@/ui';

interface RuleRowProps {
  label: string;
  onPress: () => void;
  /** Drawn under the label. */
  children?: ReactNode;
  /** Adds something rather than opening it. */
  plus?: boolean;
}

export const RuleRow = ({ label, onPress, children, plus = false }: RuleRowProps) => (
  <NavRow
    label={label}
    onPress={onPress}
    icon={plus ? 'plus' : undefined}
    trailing={plus ? 'none' : 'chevron'}
  >
    {children}
  </NavRow>
);
