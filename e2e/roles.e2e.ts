import { deepEqual } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

/** One role for each set of screens, except accountants, whom many other tests cover. The slowest roles come first. */
const ROLES = [
  'CEO',
  'Supplier',
  'Clerk, Driver',
  'HR Manager',
  'Employee',
  'Tracking',
  'Maintenance Officer',
  'Invoice Submission',
  'Supplier Expense Entry',
  'Driver',
  'Truck Owner',
  'Customer',
  'Management',
];

const test: BrowserTest = async ({ step, openApp, service }) => {
  service.live.style = 'loose';
  const failures: string[][] = [];

  async function visit(page: Page, role: string): Promise<void> {
    await signInAs(page, service, role);
    const look = async (place: string) => {
      await settle(page);
      const told = await page.getByRole('alert').filter({ visible: true }).allInnerTexts();
      if (told.length > 0) failures.push([role, place, ...told]);
    };
    // The home screen above the tab bar has tabs too, but they load later.
    const bar = page.getByRole('tablist').last().getByRole('tab');
    await bar.first().waitFor();
    const tabs = await bar.evaluateAll((found) => found.map((tab) => tab.getAttribute('aria-label') ?? ''));
    for (const tab of tabs) {
      await page.getByRole('tab', { name: tab, exact: true }).first().click();
      await look(tab);
    }
    if (!tabs.includes('Menu')) return;
    await page.getByRole('tab', { name: 'Menu' }).click();
    const pins = await page
      .getByLabel('All module groups')
      .getByRole('button', { name: /^Pin / })
      .evaluateAll((found) => found.map((pin) => pin.getAttribute('aria-label') ?? ''));
    for (const title of pins.map((pin) => pin.replace('Pin ', ''))) {
      await openModule(page, title);
      await look(title);
    }
  }

  await step('every role can open all its tabs and modules', async () => {
    const waiting = [...ROLES];
    const visitors = Array.from({ length: 3 }, async () => {
      for (let role = waiting.shift(); role; role = waiting.shift()) {
        const page = await openApp();
        await visit(page, role);
        await page.context().close();
      }
    });
    await Promise.all(visitors);
    deepEqual(failures, []);
    deepEqual(service.live.refused, []);
  });
};

/** Waits until nothing visible is loading. */
async function settle(page: Page): Promise<void> {
  await page.waitForTimeout(100);
  await page
    .getByRole('progressbar', { includeHidden: true })
    .filter({ visible: true })
    .first()
    .waitFor({ state: 'detached' });
}

export default test;
