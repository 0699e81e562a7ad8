const listeners = new Set<() => boolean>();

/** Presses Android's back button. Returns false if nothing in the app reacts, so that Android would close the app. */
export function pressBackButton(): boolean {
  return [...listeners].reverse().some((listener) => listener());
}

export function registerBackButtonHandler(listener: () => boolean): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
