import { EmptyPage } from '@/shell';

const TasksRoute = () => <EmptyPage />;

export default TasksRoute;
