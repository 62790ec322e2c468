import { DeleteAccountPage } from '@/account';

const DeleteAccountRoute = () => <DeleteAccountPage />;

export default DeleteAccountRoute;
