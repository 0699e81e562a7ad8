import type { FileTab } from './fileTab';

/** Long enough for a slow computer to show the file. */
const ADDRESS_LIFE_MS = 60_000;

/** `waiting` is the text in the tab while the file is loading. */
export function openFileTab(waiting: string): FileTab | null {
  const tab = window.open('', '_blank');
  if (!tab) return null;
  tab.document.title = waiting;
  tab.document.body.textContent = waiting;
  return {
    show(content, mimeType) {
      if (tab.closed) return false;
      const address = URL.createObjectURL(new Blob([content], { type: mimeType }));
      tab.location.replace(address);
      setTimeout(() => URL.revokeObjectURL(address), ADDRESS_LIFE_MS);
      return true;
    },
    close: () => tab.close(),
  };
}
