export { type ApiReply, type ApiRequestOptions, apiRequest, NoReplyError } from './apiRequest';
export { CardLine, type CardLineProps } from './CardLine';
export { CustomerAvatar, type CustomerAvatarProps } from './CustomerAvatar';
export { CUSTOMER_ROW_HEIGHT, CustomerRow, type CustomerRowProps } from './CustomerRow';
export { contactDate, startOfWeek } from './contactDate';
export {
  addFollowUp,
  type CustomerFilter,
  createCustomer,
  deleteCustomer,
  getCustomer,
  listCustomers,
  markContacted,
  recordCformCopied,
  updateCustomer,
} from './customerClient';
export { removeCustomerPhoto, setCustomerPhoto } from './customerPhotos';
export { customersChanged, customersVersion } from './customersVersion';
export { LinkedCustomerRow, type LinkedCustomerRowProps } from './LinkedCustomerRow';
export { LoadState, type LoadStateProps } from './LoadState';
export { LARGE_TEXT } from './largeText';
export { openCustomer, openNewCustomer } from './links';
export { linkText } from './linkText';
export { StageBadge } from './StageBadge';
export { stageLabel } from './stageLabel';
export { useCustomerDetail, useCustomerList, useCustomers, useFreshCustomers } from './useCustomers';
export { useDeviceDay } from './useDeviceDay';
export { type LoadedState, useLoaded } from './useLoaded';
