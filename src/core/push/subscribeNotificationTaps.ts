import type { PushService } from '@/platform/pushService';

import { notificationIdFromPush } from './notificationTaps';
import { pushFacility } from './pushFacility';

export interface NotificationTapHandlers {
  /** A tap while the app runs. */
  onResponse(data: unknown): void;
  /** The tap that launched the app; `clear` takes it off the device's record. */
  onColdStart(data: unknown, clear: () => void): void;
}

/** Hears taps on notifications. Once the returned function was called, no handler is called any more. */
export function subscribeNotificationTaps(handlers: NotificationTapHandlers): () => void {
  let stopped = false;
  let stopListening = () => {};

  pushFacility().then((push) => {
    if (!push || stopped) return;
    stopListening = push.onTap((data) => {
      // Else the next subscription would take this tap for the one that launched the app.
      forgetTap(push);
      handlers.onResponse(data);
    });
    const launching = readLaunchingTap(push);
    if (notificationIdFromPush(launching)) handlers.onColdStart(launching, () => forgetTap(push));
  });

  return () => {
    stopped = true;
    stopListening();
  };
}

function readLaunchingTap(push: PushService): unknown {
  try {
    return push.launchingTap();
  } catch {
    return null;
  }
}

function forgetTap(push: PushService): void {
  try {
    push.forgetLaunchingTap();
  } catch {
    // The opened notifications are remembered too: the tap is not followed twice in this run.
  }
}
