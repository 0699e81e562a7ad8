const listeners = new Set<(news: string) => void>();

/** What this tab told the others, oldest first. */
export const toldTabs: string[] = [];

/** Another tab tells this one something. */
export function hearFromTab(news: string): void {
  for (const listener of [...listeners]) listener(news);
}

export function tellOtherTabs(news: string): void {
  toldTabs.push(news);
}

export function onOtherTabs(listener: (news: string) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
