import { router } from 'expo-router';
import { ManageSchedule } from '@/editor';

const ManageScheduleRoute = () => <ManageSchedule onClose={router.back} />;

export default ManageScheduleRoute;
