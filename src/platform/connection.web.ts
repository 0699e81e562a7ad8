import type { onConnected as OnConnected } from './connection';

export const onConnected: typeof OnConnected = (listener) => {
  window.addEventListener('online', listener);
  return () => window.removeEventListener('online', listener);
};
