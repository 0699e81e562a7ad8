import { addNetworkStateListener } from 'expo-network';

/** Tells when the device has found a network again. Gives back how to stop. */
export function onConnected(listener: () => void): () => void {
  let wasConnected = true;
  const subscription = addNetworkStateListener(({ isConnected = true }) => {
    if (isConnected && !wasConnected) listener();
    wasConnected = isConnected;
  });
  return () => subscription.remove();
}
