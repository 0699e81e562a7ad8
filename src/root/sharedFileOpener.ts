import { navigationRef } from '@/core/navigation/navigationRef';
import { whenNavigationReady } from '@/core/navigation/whenNavigationReady';
import {
  forgetSharedDocument,
  handoffSharedDocument,
  isShareUrl,
  markShareWaiting,
  takeQueuedShare,
} from '@/intake/sharedDocuments';
import { consumeSharedInbox, type SharedInboxItem } from '@/intake/sharedInbox';
import { watchForegroundState } from '@/platform/appState';
import { loadLaunchLink, watchOpenedLinks } from '@/platform/links';
import { shareInbox } from '@/platform/shareInbox';
import { closeOpenWindows } from '@/ui/dialogs/closeOpenWindows';

const REVIEW = 'DocumentReview';

/** How often we check whether the navigation is ready. After that, the file waits in the queue. */
const FILE_CHECKS = 7;

export interface SharedFileOpener {
  /**
   * Handles links for shared files and, after the sign-in, the share inbox. Stops when the returned function is called.
   */
  start(token: string | null, userKey: string): () => void;
}

/** Opens files that other apps share with this one in the document review. Each file opens only once. */
export function createSharedFileOpener(): SharedFileOpener {
  let launchLinkFollowed = false;
  let lastOpened = '';

  return {
    start(token, userKey) {
      let ended = false;
      const endings: (() => void)[] = [];

      async function follow(link: string): Promise<void> {
        if (!isShareUrl(link)) return;
        if (!token) markShareWaiting();
        else if (navigationRef.isReady() && (await closeOpenWindows()) && !ended) navigationRef.navigate(REVIEW);
      }

      // The device returns the launch link as long as the app is running, but we open it only once.
      async function followLaunchLink(): Promise<void> {
        const link = await loadLaunchLink().catch(() => null);
        if (ended || launchLinkFollowed) return;
        launchLinkFollowed = true;
        if (link) follow(link);
      }

      function openReview(file: SharedInboxItem): void {
        const signature = signatureOf(file);
        if (signature === lastOpened) return;
        lastOpened = signature;
        takeQueuedShare();
        navigationRef.navigate(REVIEW, { file });
      }

      async function readInbox(returning: boolean): Promise<void> {
        if (!token) {
          // Copies the file now: Android may end the app before somebody has signed in.
          await shareInbox.peek().catch(() => {});
          return;
        }
        const file = await consumeSharedInbox(userKey);
        // Another user may have signed in by now.
        if (!file || ended) return;
        handoffSharedDocument({ authenticated: true, incoming: file });
        // If the user is working on another screen, the file waits in the queue instead of interrupting them.
        const route = navigationRef.isReady() ? navigationRef.getCurrentRoute() : undefined;
        if (returning && route && route.name !== REVIEW) return;
        endings.push(whenNavigationReady(() => openReview(file), FILE_CHECKS));
      }

      followLaunchLink();
      endings.push(watchOpenedLinks(follow));
      readInbox(false);
      endings.push(watchForegroundState((state) => state === 'active' && readInbox(true)));
      return () => {
        ended = true;
        for (const end of endings) end();
        // The next user must not see this user's file. The file itself stays in the share inbox.
        if (token) forgetSharedDocument();
      };
    },
  };
}

function signatureOf({ name, uri, mime }: SharedInboxItem): string {
  return `${name}:${uri ?? mime ?? ''}`;
}
