const listeners = new Set<() => boolean>();

/** Presses Android's back button; false when the app leaves the press to the system. */
export function pressBackButton(): boolean {
  return [...listeners].reverse().some((listener) => listener());
}

export function onBackButton(listener: () => boolean): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
