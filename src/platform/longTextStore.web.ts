/** The browser's key-value store takes texts of any length. */
export { keyValueStore as longTextStore } from './keyValueStore';
