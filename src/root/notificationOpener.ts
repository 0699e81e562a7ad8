import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { publishAuthorizedDestination, takeAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { navigationRef, showMainScreens } from '@/core/navigation/navigationRef';
import { whenNavigationReady } from '@/core/navigation/whenNavigationReady';
import {
  claimOpen,
  consumeColdStart,
  destinationFromAuthorizedOpen,
  nextTapStep,
  notificationIdFromPush,
} from '@/core/push/notificationTaps';
import {
  forgetPendingNotification,
  keepPendingNotification,
  readPendingNotification,
} from '@/core/push/pendingNotification';
import { subscribeNotificationTaps } from '@/core/push/subscribeNotificationTaps';
import { closeOpenWindows } from '@/ui/dialogs/closeOpenWindows';

/** How often we check whether the navigation is ready. After that, a tapped notification waits for the next start. */
const TAP_CHECKS = 20;

export interface NotificationOpener {
  /** Handles taps on notifications until the returned function is called. */
  start(token: string | null, userKey: string): () => void;
}

/** Opens the record that a tapped notification is about. Each notification opens only once. */
export function createNotificationOpener(): NotificationOpener {
  let opened: ReadonlySet<string> = new Set();

  function release(id: string): void {
    opened = new Set([...opened].filter((other) => other !== id));
  }

  return {
    start(token, userKey) {
      let ended = false;
      let lastTapped: string | null = null;
      const endings: (() => void)[] = [];

      async function open(id: string, isKept = false): Promise<void> {
        const claim = claimOpen(opened, id);
        if (!token || !claim.accepted) return;
        opened = claim.opened;
        if (!isKept) lastTapped = id;
        try {
          // Without a network, the notification opens at the next start.
          if (!isKept) await keepPendingNotification(id, userKey);
          const destination = destinationFromAuthorizedOpen(
            await fetchAuthedResource(apiPath`/notifications/${id}/open`, token),
          );
          const isOutdone = lastTapped !== null && lastTapped !== id;
          if (ended || isOutdone) return release(id);
          forgetPendingNotification(id);
          if (!destination) return;
          // If the user keeps a form open, the next tap asks again.
          if (!(await closeOpenWindows()) || ended) return release(id);
          publishAuthorizedDestination(destination);
          showMainScreens('Modules');
        } catch {
          // Another tap or the next start may try again.
          release(id);
        }
      }

      function follow(data: unknown): void {
        const id = notificationIdFromPush(data);
        const step = nextTapStep(id, token !== null, navigationRef.isReady(), opened);
        if (!id || step === 'ignore') return;
        if (step === 'resolve') {
          open(id);
          return;
        }
        keepPendingNotification(id, userKey);
        if (step === 'wait') endings.push(whenNavigationReady(() => open(id), TAP_CHECKS));
      }

      async function openPending(): Promise<void> {
        const id = await readPendingNotification(userKey);
        if (id && !ended) open(id, true);
      }

      endings.push(
        subscribeNotificationTaps({
          onResponse: follow,
          onColdStart: (data, clear) =>
            consumeColdStart({
              data,
              signedIn: token !== null,
              persist: (id) => keepPendingNotification(id, userKey),
              clear,
              resolve: (id) => (navigationRef.isReady() ? open(id) : keepPendingNotification(id, userKey)),
            }),
        }),
      );
      if (token) endings.push(whenNavigationReady(openPending));

      return () => {
        ended = true;
        for (const end of endings) end();
        // If the modules tab hasn't opened the record by now, it must not open for the next user.
        takeAuthorizedDestination();
      };
    },
  };
}
