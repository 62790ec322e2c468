import { router } from 'expo-router';
import { CategorySettings } from '@/editor';

const CategoriesRoute = () => <CategorySettings onClose={router.back} />;

export default CategoriesRoute;
