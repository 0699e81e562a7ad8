import type { Page } from 'playwright-core';

/** Waits for the dialog that contains `words`, presses `choice`, and waits until the dialog is closed. */
export async function answer(page: Page, words: string | RegExp, choice = 'OK'): Promise<void> {
  const button = page.getByRole('button', { name: choice, exact: true });
  // A form behind the dialog may contain the same words.
  const dialog = page.getByRole('dialog').filter({ hasText: words, has: button });
  const shown = await dialog.elementHandle();
  await dialog.getByRole('button', { name: choice, exact: true }).click();
  await shown?.waitForElementState('hidden');
}
