import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

import { createListeners } from './listeners';

const reconnects = createListeners();
let wasConnected = true;

function followNetwork({ isConnected = true }: NetworkState): void {
  if (isConnected && !wasConnected) reconnects.tell();
  wasConnected = isConnected;
}

// The whole app shares one listener, because a screen that opens without a network hasn't seen it go.
addNetworkStateListener(followNetwork);
// Android only reports changes, and the app may start without a network.
getNetworkStateAsync().then(followNetwork, () => {});

/** Calls the listener when the device has a network again. */
export const watchNetworkReconnect: (listener: () => void) => () => void = reconnects.add;
