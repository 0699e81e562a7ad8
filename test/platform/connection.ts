import { createListeners } from '../../src/platform/listeners';

const listeners = createListeners();

export const onConnected = listeners.add;

/** The device finds a network again. */
export const connect = listeners.tell;
