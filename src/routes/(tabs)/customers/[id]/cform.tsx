import { CformPage } from '@/customers';
import { useRouteTexts } from '@/shell';

const CformRoute = () => {
  const { id = '' } = useRouteTexts();
  return <CformPage id={id} />;
};

export default CformRoute;
