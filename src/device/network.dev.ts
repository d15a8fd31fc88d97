import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import type { NetworkState } from './network';
import { device, listen } from './steering.dev';

const stateOf = (isOnline: boolean): NetworkState => ({ isConnected: isOnline, isInternetReachable: isOnline });

/** The real network, until a test sets another state. */
export function subscribeToNetwork(listener: (state: NetworkState) => void): () => void {
  let isWatching = true;
  const report = ({ isConnected, isInternetReachable }: NetworkState) => {
    if (isWatching && device.isOnline === null) listener({ isConnected, isInternetReachable });
  };
  const stopListening = listen('online', (isOnline) => listener(stateOf(isOnline)));
  const subscription = process.env.NODE_ENV === 'test' ? null : addNetworkStateListener(report);
  const first = subscription ? getNetworkStateAsync() : Promise.resolve(stateOf(true));
  first.then(report, () => undefined);
  return () => {
    isWatching = false;
    stopListening();
    subscription?.remove();
  };
}
