import { HomeScreen } from '@/schedule';

const TasksTab = () => <HomeScreen />;

export default TasksTab;
