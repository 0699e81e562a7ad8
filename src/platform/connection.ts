import { addNetworkStateListener } from 'expo-network';

/** Calls `listener` when the device has a network again. */
export function watchNetworkReconnect(listener: () => void): () => void {
  let wasConnected = true;
  const subscription = addNetworkStateListener(({ isConnected = true }) => {
    if (isConnected && !wasConnected) listener();
    wasConnected = isConnected;
  });
  return () => subscription.remove();
}
