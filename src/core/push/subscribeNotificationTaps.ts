import type { PushService } from '@/platform/pushService';
import { getPushService } from './getPushService';
import { notificationIdFromPush } from './notificationTaps';

export interface NotificationTapHandlers {
  /** For taps while the app is running. */
  onResponse(data: unknown): void;
  /** Called with the notification that started the app. `clear` makes the device forget it. */
  onColdStart(data: unknown, clear: () => void): void;
}

/** Listens for taps on notifications. Returns a function that unsubscribes; after that, no handler is called. */
export function subscribeNotificationTaps(handlers: NotificationTapHandlers): () => void {
  let stopped = false;
  let stopListening = () => {};

  getPushService().then((push) => {
    if (!push || stopped) return;
    stopListening = push.onTap((data) => {
      // Otherwise the next subscription would take this tap for the one that started the app.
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
    // The app remembers which notifications it has opened, so it won't follow this tap twice.
  }
}
