let read: () => Promise<Uint8Array<ArrayBuffer>> = async () => new Uint8Array(100);

/** Decides what the app's own files hold from now on. */
export function setBundledFile(next: typeof read): void {
  read = next;
}

export function readBundledFile(): Promise<Uint8Array<ArrayBuffer>> {
  return read();
}
