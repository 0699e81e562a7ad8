import { equal, ok } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const going = page.getByRole('button', { name: /^In route \(going\)/ });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const goHome = () => page.getByRole('menuitem', { name: 'Overview' }).click();
  const open = service.live.records.routes.filter(({ status }) => status === 'open');
  const trucksOut = open.filter(({ route_type }) => route_type === 'going').length;

  await step("each line under today's work opens its list", async () => {
    await signInAs(page, service, 'Admin');
    await press('Missing documents');
    await page.getByRole('tab', { name: 'Truck Documents', selected: true }).waitFor();
    await page
      .getByText(/ — Not recorded$/)
      .first()
      .waitFor();
    await goHome();
    await press('Breakdowns');
    await page.getByRole('heading', { name: /^Breakdown inbox/ }).waitFor();
    await goHome();
    await page.getByRole('tab', { name: 'Finance' }).click();
    await press(/^Customers owe: TZS/);
    await page.getByRole('tab', { name: 'Debtors', selected: true }).waitFor();
    await goHome();
    await press('More on Home');
    await press(/^Idadi ankra zisizolipwa/);
    await page.getByRole('tab', { name: 'Invoices', selected: true }).waitFor();
    await goHome();
  });

  await step('a number opens exactly the records that it counts, despite earlier filters', async () => {
    const search = (text: string) => () => page.getByRole('searchbox').first().fill(text);
    const chip = (name: string) => () => press(name);
    await page.getByRole('tab', { name: 'Operations' }).click();
    for (const [number, narrow, count] of [
      [/^Idadi ankra zisizolipwa/, search('Baobab'), /^Records: \d+$/],
      [/^Malori/, search('T 103'), /^Records: \d+$/],
      [/^Open trips/, chip('Closed'), /^Showing: Open trips only \(\d+\)/],
      [/^Open routes/, chip('Daily km'), /^Records: \d+$/],
      ['Open tracking', chip('Daily km'), /^Records: \d+$/],
      [/^New requests/, chip('Rent'), /^\d+ awaiting approval/],
      [/ expiring within 30 days$/, chip('Expired'), /^Select all in this list/],
    ] as const) {
      const name = await page.getByRole('button', { name: number, exact: true }).first().innerText();
      await press(number);
      const shown = page.getByText(count).filter({ visible: true }).first();
      const all = (await shown.textContent()) ?? '';
      ok(all.includes(/\d+/.exec(name)?.[0] ?? ''), `${name} opened ${all}`);
      await narrow();
      await shown.and(page.getByText(all, { exact: true })).waitFor({ state: 'hidden' });
      await goHome();
      await press(number);
      await shown.and(page.getByText(all, { exact: true })).waitFor();
      await goHome();
    }
  });

  await step("figures that couldn't reload stay on the screen, also without a connection", async () => {
    await lastRead(page, () => press('Refresh home'));
    for (const path of ['/stats', '/dashboard', '/routes'])
      service.faults.add({ path, fault: { kind: 'broke down', message: '' } });
    await press('Refresh home');
    await page.getByText('Some checks did not refresh.').waitFor();
    service.faults.clear();
    await page.route('**/api/**', (request) => request.abort());
    await page.reload();
    await page.getByText(/^Showing last saved data/).waitFor();
    equal(await going.getAttribute('aria-label'), `In route (going): ${trucksOut}. Open list`);
    await press('Detailed totals and posting history');
    await page.getByText('Transfers', { exact: true }).waitFor();
    await page.unrouteAll();
  });

  await step("the next user doesn't see the last user's figures", async () => {
    await page.getByRole('menuitem', { name: 'Profile' }).click();
    await page.getByRole('button', { name: 'Log out' }).click();
    service.faults.add({ path: '/dashboard', fault: { kind: 'status', status: 403 } });
    service.faults.add({ path: '/routes', fault: { kind: 'status', status: 403 } });
    service.faults.add({ path: '/tracking', fault: { kind: 'status', status: 403 } });
    await signInAs(page, service, 'Clerk');
    await page.getByRole('button', { name: 'In route (going): —. Open list' }).waitFor();
    equal(await page.getByText('Signed in as Clerk').count(), 1);
  });
};

/** Runs `start`, and waits for the last answer that the home screen loads. */
async function lastRead(page: Page, start: () => Promise<void>): Promise<void> {
  const last = page.waitForResponse((reply) => reply.url().endsWith('/trucks/documents/expiry-counts'));
  await start();
  await last;
}

export default test;
