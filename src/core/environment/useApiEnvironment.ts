import { useSyncExternalStore } from 'react';

import { type ApiEnvironment, getApiEnvironment, subscribeApiEnvironment } from './apiEnvironment';

export function useApiEnvironment(): ApiEnvironment {
  return useSyncExternalStore(subscribeApiEnvironment, getApiEnvironment, getApiEnvironment);
}
