import { createListeners } from '../../src/platform/listeners';

const listeners = createListeners<[news: string]>();

/** What this tab told the others, oldest first. */
export const toldTabs: string[] = [];

/** Another tab tells this one something. */
export const hearFromTab = listeners.tell;

export function tellOtherTabs(news: string): void {
  toldTabs.push(news);
}

export const onOtherTabs = listeners.add;
