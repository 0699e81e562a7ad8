import type { Page } from 'playwright-core';

/** Waits for the dialog with these words, presses a button of it, and sees it go. */
export async function answer(page: Page, words: string | RegExp, choice = 'OK'): Promise<void> {
  const button = page.getByRole('button', { name: choice, exact: true });
  // A form behind it may say the same.
  const dialog = page.getByRole('dialog').filter({ hasText: words, has: button });
  const shown = await dialog.elementHandle();
  await dialog.getByRole('button', { name: choice, exact: true }).click();
  await shown?.waitForElementState('hidden');
}
