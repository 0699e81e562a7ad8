import { deepEqual } from 'node:assert/strict';
import type { Page, Request } from 'playwright-core';

import { BACKGROUND_WRITES } from '../../review-service/keyedWrites';
import { answer } from './answer';

interface Question {
  readonly asks: string | RegExp;
  readonly yes: string;
  readonly no?: string;
}

/**
 * Presses a button that asks for confirmation. Answers no, and checks that nothing was sent. Then presses again and
 * answers yes.
 */
export async function agree(page: Page, press: () => Promise<void>, { asks, yes, no = 'Cancel' }: Question) {
  const written: string[] = [];
  const note = (request: Request) => {
    const isByUser = !BACKGROUND_WRITES.some((path) => request.url().endsWith(path));
    if (request.method() !== 'GET' && isByUser) written.push(`${request.method()} ${request.url()}`);
  };
  page.on('request', note);
  await press();
  await answer(page, asks, no);
  await press();
  await page.getByRole('dialog').filter({ hasText: asks }).waitFor();
  page.off('request', note);
  deepEqual(written, []);
  await answer(page, asks, yes);
}
