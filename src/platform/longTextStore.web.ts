/** The browser's store takes texts of any length. */
export { keyValueStore as longTextStore } from './keyValueStore';
