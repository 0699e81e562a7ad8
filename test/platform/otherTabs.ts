import { createListeners } from '../../src/platform/listeners';

const listeners = createListeners<[news: string]>();

/** All messages that this tab has sent to others, oldest first. */
export const toldTabs: string[] = [];

/** Sends a message to this tab as if it came from another one. */
export const hearFromTab = listeners.tell;

export function notifyOtherTabs(news: string): void {
  toldTabs.push(news);
}

export const watchOtherTabs = listeners.add;
