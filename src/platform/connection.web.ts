import type { watchNetworkReconnect as OnConnected } from './connection';

export const watchNetworkReconnect: typeof OnConnected = (listener) => {
  window.addEventListener('online', listener);
  return () => window.removeEventListener('online', listener);
};
