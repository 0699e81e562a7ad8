import { deviceInfo } from '@/platform/deviceInfo';

interface BubblingEvent {
  readonly stopPropagation?: () => void;
}

export function stopPressBubble(event?: BubblingEvent | null): void {
  event?.stopPropagation?.();
}

/** For a button inside a pressable card: pressing it doesn't open the card as well. */
export function pressWithBubbleStop(handler: () => void): (event?: BubblingEvent | null) => void {
  return (event) => {
    stopPressBubble(event);
    handler();
  };
}

const NONE = {};
const STOPPING = { onClick: stopPressBubble };

/** In browsers a press travels on as a click, even from a place that has no handler of its own. */
export function webPressBubbleStopViewProps(): object {
  return deviceInfo().os === 'web' ? STOPPING : NONE;
}
