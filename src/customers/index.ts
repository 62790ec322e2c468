export { CformPage } from './cform/CformPage';
export { fieldLabel } from './cform/cformRows';
export { EditCustomerPage } from './form/EditCustomerPage';
export { NewCustomerPage } from './form/NewCustomerPage';
export { CustomersScreen } from './list/CustomersScreen';
export { CustomerPage } from './page/CustomerPage';
export { usePhotoOfBefore } from './sheets/usePhotoOfBefore';
