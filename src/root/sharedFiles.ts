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
import { onForegroundChange } from '@/platform/appState';
import { launchLink, onLink } from '@/platform/links';

const REVIEW = 'DocumentReview';

/** How often a file looks for the navigation again; after that it stays queued. */
const FILE_CHECKS = 7;

export interface SharedFiles {
  /** Follows share links and, with a token, the share inbox; returns the function that ends it. */
  start(token: string | null, userKey: string): () => void;
}

/** Brings files that other apps share into this one to the document review, each of them once. */
export function createSharedFiles(): SharedFiles {
  let launchLinkFollowed = false;
  let lastOpened = '';

  return {
    start(token, userKey) {
      let ended = false;
      const endings: (() => void)[] = [];

      function follow(link: string): void {
        if (!isShareUrl(link)) return;
        if (!token) markShareWaiting();
        else if (navigationRef.isReady()) navigationRef.navigate(REVIEW);
      }

      // The device names the launch link for as long as the app runs; it is followed once.
      async function followLaunchLink(): Promise<void> {
        const link = await launchLink().catch(() => null);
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
        const file = await consumeSharedInbox(userKey);
        // By now the next user may be here.
        if (!file || ended) return;
        handoffSharedDocument({ authenticated: true, incoming: file });
        // Somebody who works on another screen is not torn away from it: the file stays queued.
        const route = navigationRef.isReady() ? navigationRef.getCurrentRoute() : undefined;
        if (returning && route && route.name !== REVIEW) return;
        endings.push(whenNavigationReady(() => openReview(file), FILE_CHECKS));
      }

      followLaunchLink();
      endings.push(onLink(follow));
      if (token) {
        readInbox(false);
        endings.push(onForegroundChange((state) => state === 'active' && readInbox(true)));
      }
      return () => {
        ended = true;
        for (const end of endings) end();
        // The next user gets nothing of what this one had in hand; the file itself is still in the inbox.
        if (token) forgetSharedDocument();
      };
    },
  };
}

function signatureOf({ name, uri, mime }: SharedInboxItem): string {
  return `${name}:${uri ?? mime ?? ''}`;
}
