export interface FileTab {
  /** False if the user has already closed the tab. */
  show(content: Uint8Array<ArrayBuffer>, mimeType: string): boolean;
  close(): void;
}

/**
 * Opens a tab for a file that is still loading, because browsers only allow new tabs right after a press. Null if there
 * are no tabs, or none is allowed. Never show HTML or SVG files here: their scripts would run as part of the app.
 */
export function openFileTab(_waiting: string): FileTab | null {
  return null;
}
