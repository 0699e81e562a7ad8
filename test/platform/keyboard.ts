const listeners = new Set<(height: number) => void>();

/** Opens the on-screen keyboard at a height, or closes it with 0. */
export function setKeyboardHeight(height: number): void {
  for (const listener of [...listeners]) listener(height);
}

export function onKeyboardHeight(listener: (height: number) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export function dismissKeyboard(): void {
  setKeyboardHeight(0);
}

export function pageShift(): number {
  return 0;
}
