interface KeyEvent {
  readonly key?: string;
  stopPropagation(): void;
}

/**
 * An open list takes the Escape key. A browser's dialog closes when the key comes up, and everything typed
 * in it would go with the list.
 */
export function escapeKeyProps(listOpen: boolean, closeList: () => void): object {
  if (!listOpen) return {};
  return {
    onKeyUp(event: KeyEvent) {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      closeList();
    },
  };
}
