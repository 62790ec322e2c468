export { AccountProvider, useAccount } from './AccountProvider';
export { BrandLogo } from './brand/BrandLogo';
export { AccountFlow } from './flow/AccountFlow';
export { openWebPage } from './flow/openWebPage';
export * from './index.node';
export { AccountIdentity } from './me/AccountIdentity';
export { MeScreen } from './me/MeScreen';
export {
  type AccountDataChoiceProps,
  type AccountNeighbours,
  AccountNeighboursProvider,
  type AccountSync,
  type AccountSyncView,
} from './neighbours';
export { OnboardingGate } from './phone/OnboardingGate';
export { DeleteAccountPage } from './reset/DeleteAccountPage';
export { DeviceResetProvider, useDeviceReset } from './reset/DeviceResetProvider';
export { PrivacyPage } from './reset/PrivacyPage';
export type { OtherResetSteps } from './reset/resetSteps';
