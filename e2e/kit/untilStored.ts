import type { Page } from 'playwright-core';

/** Waits until the device's storage contains `words`. Then the app can be closed without losing them. */
export async function untilStored(page: Page, words: string): Promise<void> {
  await page.waitForFunction(`new Promise((resolve, reject) => {
    const look = () => {
      const opening = indexedDB.open('back-office');
      opening.onerror = () => reject(opening.error);
      opening.onsuccess = () => {
        const texts = opening.result.transaction('texts').objectStore('texts');
        const names = texts.getAllKeys();
        const contents = texts.getAll();
        contents.onsuccess = () => {
          opening.result.close();
          const isKept = [...names.result, ...contents.result].some((text) => String(text).includes(${JSON.stringify(words)}));
          if (isKept) resolve(true);
          else setTimeout(look, 50);
        };
      };
    };
    look();
  })`);
}
