import { PillChoice } from '@/editor';

interface PillsProps {
  names: readonly string[];
  value: string;
  onChange: (name: string) => void;
}

/** The names of some samples, of which one is shown. */
export const Pills = ({ names, value, onChange }: PillsProps) => (
  <PillChoice
    value={value}
    options={names.map((name) => ({ value: name, label: name }))}
    onChange={onChange}
  />
);
