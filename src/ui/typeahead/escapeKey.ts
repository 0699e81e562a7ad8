interface KeyEvent {
  readonly key?: string;
  stopPropagation(): void;
}

/**
 * Makes Escape close only the open list. In browsers, Escape would otherwise also close the dialog around it, and
 * everything typed there would be lost.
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
