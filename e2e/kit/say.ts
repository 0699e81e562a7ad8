import type { Page } from 'playwright-core';

/** Sends a message to the assistant, and waits for the reply. */
export async function say(page: Page, words: string, reply: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await page.getByRole('button', { name: 'Send message' }).click();
  await page.getByText(reply).last().waitFor();
}
