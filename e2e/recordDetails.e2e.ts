import { deepEqual } from 'node:assert/strict';
import type { Locator } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  for (const size of ['phone', 'desktop'] as const) {
    await step(
      `invoice details open and close on a ${size}, and the list stays in place after a dialog or a refresh`,
      async () => {
        const page = await openApp({ size });
        await signInAs(page, service, 'CEO');
        await page
          .getByRole(size === 'phone' ? 'tab' : 'menuitem', { name: size === 'phone' ? 'Menu' : 'Modules' })
          .click();
        await page.getByPlaceholder('Search modules by name…').fill('Invoices');
        await page.getByRole('button', { name: 'Invoices', exact: true }).click();

        const invoice = page.locator('[data-row]').first();
        const amount = invoice.getByText(/^Total amount: /);
        await invoice.getByRole('button', { name: 'Details' }).click();
        await amount.click();
        await invoice.getByRole('button', { name: 'Hide', expanded: true }).waitFor();
        await invoice.getByText(/^(HL|QT|HC)-/).click();
        await amount.waitFor({ state: 'detached' });

        // Scrolls far down, past many rows that were never drawn.
        await page.mouse.move(300, 600);
        const inSight = page.locator('[data-row]').nth(12);
        let turns = 0;
        await until(async () => {
          await page.mouse.wheel(0, 500);
          turns += 1;
          return turns >= 12 && (await inSight.count()) > 0;
        });
        await inSight.hover();
        // Scrolling up brings back the controls above the list. A slow machine may ignore a single turn of the wheel.
        const more = page.getByText('More', { exact: true });
        await until(async () => {
          await page.mouse.wheel(0, -60);
          return ((await more.boundingBox())?.y ?? -1) > 0;
        });
        const key = await restingKey(inSight);
        const place = await inSight.boundingBox();
        await more.click();
        await page.getByRole('dialog').getByRole('button', { disabled: false }).first().waitFor();
        await page.keyboard.press('Escape');
        await page.getByRole('dialog').waitFor({ state: 'detached' });
        deepEqual(await page.locator(`[data-row="${key}"]`).boundingBox(), place);
        service.faults.add({ path: '/invoices', fault: { kind: 'held' }, times: 1 });
        await page.getByText('Load', { exact: true }).click();
        const sign = page.getByRole('progressbar', { name: 'Refreshing' });
        await sign.waitFor();
        service.faults.clear();
        await sign.waitFor({ state: 'detached' });
        deepEqual(await page.locator(`[data-row="${key}"]`).boundingBox(), place);
      },
    );
  }
};

/** Waits until the list no longer moves, and returns the row's key. */
async function restingKey(row: Locator): Promise<string> {
  let last = '';
  for (let reads = 0; reads < 50; reads += 1) {
    await row.page().waitForTimeout(200);
    const now = JSON.stringify([await row.getAttribute('data-row'), await row.boundingBox()]);
    if (now === last) break;
    last = now;
  }
  return (await row.getAttribute('data-row')) ?? '';
}

export default test;
