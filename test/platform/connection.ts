import { createListeners } from '../../src/platform/listeners';

const listeners = createListeners();

export const watchNetworkReconnect = listeners.add;

/** Tells the app that the device is online again. */
export const connect = listeners.tell;
