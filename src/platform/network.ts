import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';

/**
 * Any connection counts, also one that the phone takes for a dead end: Android asks a server of its own, which many networks
 * don't reach though they reach the service.
 */
const isOnline = ({ isConnected }: NetInfoState): boolean => isConnected !== false;

/** Whether the phone has a network at this moment. */
export const readNetwork = async (): Promise<boolean> => isOnline(await NetInfo.fetch());

/** Tells of the network's state now and at every change, until the returned function is called. */
export function watchNetwork(listener: (online: boolean) => void): () => void {
  let watching = true;
  const tell = (state: NetInfoState): void => {
    if (watching) listener(isOnline(state));
  };
  NetInfo.fetch().then(tell, () => undefined); // the next change tells
  const stop = NetInfo.addEventListener(tell);
  return () => {
    watching = false;
    stop();
  };
}
