let read: () => Promise<Uint8Array<ArrayBuffer>> = async () => new Uint8Array(100);

/** Replaces the function that loads the app's own files. */
export function setBundledFile(next: typeof read): void {
  read = next;
}

export function loadBundledFile(): Promise<Uint8Array<ArrayBuffer>> {
  return read();
}
