import { getDeviceInfo } from '@/platform/deviceInfo';

interface BubblingEvent {
  readonly stopPropagation?: () => void;
}

export function stopPressBubble(event?: BubblingEvent | null): void {
  event?.stopPropagation?.();
}

/** For a button inside a card that can be pressed. Only the button is pressed. */
export function pressWithBubbleStop(handler: () => void): (event?: BubblingEvent | null) => void {
  return (event) => {
    stopPressBubble(event);
    handler();
  };
}

const NONE = {};
const STOPPING = { onClick: stopPressBubble };

/** For an area inside a card that can be pressed. In browsers, a click there would press the card. */
export function webPressBubbleStopViewProps(): object {
  return getDeviceInfo().os === 'web' ? STOPPING : NONE;
}
