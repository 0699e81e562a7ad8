/** A browser tab that waits for a file. */
export interface FileTab {
  /** False when the user has closed it meanwhile. */
  show(content: Uint8Array<ArrayBuffer>, mimeType: string): boolean;
  close(): void;
}

/**
 * Opens a tab for a file that is still on its way: browsers only allow it right after a press. Null where there are no
 * tabs, or none is allowed. A page or drawing with code in it would run as part of the app: never show one.
 */
export function openFileTab(_waiting: string): FileTab | null {
  return null;
}
