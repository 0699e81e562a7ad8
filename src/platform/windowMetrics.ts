/** What notches and bars cover, known before anything is drawn: whoever measures it first draws the first screen twice. */
export { initialWindowMetrics as firstWindowMetrics } from 'react-native-safe-area-context';
