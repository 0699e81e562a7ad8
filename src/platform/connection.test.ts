import type { NetworkState } from 'expo-network';

let change: (state: NetworkState) => void = () => {};
jest.mock('expo-network', () => ({
  addNetworkStateListener: (listener: typeof change) => {
    change = listener;
  },
  getNetworkStateAsync: async () => ({ isConnected: false }),
}));

it('tells a screen that opened without a network when there is one, and only then', async () => {
  const { watchNetworkReconnect } = await import('./connection');
  const heard = jest.fn();
  const stop = watchNetworkReconnect(heard);
  // The second change is one from Wi-Fi to mobile data.
  for (const isConnected of [true, true]) change({ isConnected });
  expect(heard).toHaveBeenCalledTimes(1);
  stop();
});
