import { createTextStore } from './keyValueStore';

/** As in a browser, the texts lie beside the short ones. */
export const longTextStore = createTextStore();
