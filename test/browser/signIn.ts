import type { Page } from 'playwright-core';

import { accountWithRole, SIGN_IN_PASSWORD } from '../../review-service/records/accounts';
import type { ReviewService } from '../../review-service/startReviewService';

/** Signs in with the test account for a role, such as "Clerk". */
export async function signInAs(page: Page, service: ReviewService, role: string): Promise<void> {
  await fillSignIn(page, accountWithRole(service.live.records.accounts, role).email);
  await page.getByRole('button', { name: 'Ingia / Log in' }).waitFor({ state: 'detached' });
}

export async function fillSignIn(page: Page, identifier: string, password = SIGN_IN_PASSWORD): Promise<void> {
  await page.getByLabel('Simu au barua pepe / Phone or email').fill(identifier);
  await page.getByLabel('Nenosiri / Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Ingia / Log in' }).click();
}

/** On a phone, opens the profile and waits for the user's name. */
export async function expectUser(page: Page, name: string): Promise<void> {
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('heading', { name }).waitFor();
}
