/**
 * The space that notches and system bars cover. It is known from the start, so that the first screen isn't drawn twice.
 */
export { initialWindowMetrics as firstWindowMetrics } from 'react-native-safe-area-context';
