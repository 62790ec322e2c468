import { DaysScreen } from '@/days';

const ArchivedDaysRoute = () => <DaysScreen archived />;

export default ArchivedDaysRoute;
