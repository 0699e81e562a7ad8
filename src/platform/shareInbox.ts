import { requireOptionalNativeModule } from 'expo';

/** The app's own Android module that receives files shared from other apps. An older build may lack any of its operations. */
export interface ShareInbox {
  /** The last file shared into the app; it stays in the inbox. */
  peek?(): unknown;
  /** The same, taken out of the inbox. */
  consume?(): unknown;
  /** Empties the inbox. */
  clear?(): unknown;
}

export function shareInbox(): ShareInbox | null {
  return requireOptionalNativeModule<ShareInbox>('HarbboShareInbox');
}
