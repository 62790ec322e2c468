import { Pressable } from 'react-native';
import { pressOnSpace } from '@/platform/spaceKey';
import { minTouchTarget } from '@/theme';
import { Icon } from '../buttons';
import { innerPress } from './innerPress';

interface SelectionIndicatorProps {
  selected: boolean;
  onPress: () => void;
  label: string;
  multiple?: boolean;
  disabled?: boolean;
  dimmed?: boolean;
}

/** The radio or checkbox of a choice that is drawn around it. */
export const SelectionIndicator = ({
  selected,
  onPress,
  label,
  multiple = false,
  disabled = false,
  dimmed = disabled,
}: SelectionIndicatorProps) => {
  const [on, off] = multiple ? (['check-square', 'square'] as const) : (['check-circle', 'circle'] as const);
  return (
    <Pressable
      {...(disabled ? null : pressOnSpace(onPress))}
      role={multiple ? 'checkbox' : 'radio'}
      aria-label={label}
      aria-checked={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={innerPress(onPress)}
      style={{
        width: minTouchTarget,
        height: minTouchTarget,
        alignItems: 'center',
        justifyContent: 'center',
        opacity: dimmed ? 0.5 : 1,
      }}
    >
      <Icon name={selected ? on : off} />
    </Pressable>
  );
};
