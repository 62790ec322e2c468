import { useSchedule } from '@/data';
import { pageGutter } from '@/theme';
import { Text } from '@/ui';

/** Why the schedule could not be read. */
export const ScheduleError = () => {
  const { error } = useSchedule();
  return (
    error && (
      <Text
        variant="bodySmall"
        tone="danger"
        role="alert"
        style={{ paddingHorizontal: pageGutter, paddingBottom: 8 }}
      >
        {error}
      </Text>
    )
  );
};
