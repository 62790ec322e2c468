import { router } from 'expo-router';
import { AskAiMemoryPage } from '@/assistant';

const AskAiMemoryRoute = () => <AskAiMemoryPage onClose={router.back} />;

export default AskAiMemoryRoute;
