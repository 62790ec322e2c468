import { DaysSheets } from './DaysSheets';
import { NarrowDays } from './NarrowDays';
import { type DaysScreenProps, useDaysScreen } from './useDaysScreen';
import { WideDays } from './WideDays';

/** The count days: their list, their archive and the page of each. */
export const DaysScreen = (props: DaysScreenProps) => {
  const view = useDaysScreen(props);
  return (
    <>
      {view.wide ? <WideDays view={view} /> : <NarrowDays view={view} />}
      <DaysSheets view={view} />
    </>
  );
};
