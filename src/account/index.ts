export { AccountFlow } from './flow/AccountFlow';
export { openWebPage } from './flow/openWebPage';
export { AccountIdentity } from './me/AccountIdentity';
export { MeScreen } from './me/MeScreen';
export { OnboardingGate } from './phone/OnboardingGate';
export { DeleteAccountPage } from './reset/DeleteAccountPage';
export { DeviceResetProvider, useDeviceReset } from './reset/DeviceResetProvider';
export { PrivacyPage } from './reset/PrivacyPage';
