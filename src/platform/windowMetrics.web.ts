import type { Metrics } from 'react-native-safe-area-context';

/** Browsers keep pages clear of notches and system bars. */
export const firstWindowMetrics: Metrics = {
  frame: { x: 0, y: 0, width: globalThis.innerWidth, height: globalThis.innerHeight },
  insets: { top: 0, bottom: 0, left: 0, right: 0 },
};
