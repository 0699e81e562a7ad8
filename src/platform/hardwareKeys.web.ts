/** Listens to the keyboard wherever the focus is. A listener returns true if it has handled the key. */
export function registerHardwareKeyHandler(listener: (key: string) => boolean): () => void {
  const press = (event: KeyboardEvent) => {
    const isShortcut = event.ctrlKey || event.metaKey || event.altKey;
    if (!isShortcut && listener(event.key)) event.preventDefault();
  };
  window.addEventListener('keydown', press);
  return () => window.removeEventListener('keydown', press);
}
