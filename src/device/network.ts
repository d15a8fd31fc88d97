import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';

export type NetworkState = { isConnected?: boolean; isInternetReachable?: boolean };

/** Calls the listener soon after the call and then at every change, until the returned function is called. */
export function subscribeToNetwork(listener: (state: NetworkState) => void): () => void {
  let isWatching = true;
  const report = ({ isConnected, isInternetReachable }: NetworkState) => {
    if (isWatching) listener({ isConnected, isInternetReachable });
  };
  const subscription = addNetworkStateListener(report);
  getNetworkStateAsync().then(report, (error) => console.warn('The network state could not be read:', error));
  return () => {
    isWatching = false;
    subscription.remove();
  };
}
