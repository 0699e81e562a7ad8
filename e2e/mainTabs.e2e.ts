import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { comesIntoSight } from './kit/comesIntoSight';

/** Roles, their tabs on a phone, the tab that opens first, and the navigation in a wide window. */
const SEATS = [
  ['CEO', 'Home Menu Trips Tracking Zaidi', 'Home', 'rail'],
  ['Accountant', 'Home Assistant Menu Profile', 'Home', 'rail'],
  ['Clerk, Driver', 'Home Assistant Menu Trips Profile', 'Home', 'rail'],
  ['Tracking', 'Assistant Trips Trucks Tracking Profile', 'Trips', 'rail'],
  ['Maintenance Officer', 'Menu Profile', 'Menu', 'rail'],
  ['Employee', 'Menu Profile', 'Menu', 'bar'],
  ['Driver', 'Home Mileage Trip More', 'Home', 'bar'],
  ['Truck Owner', 'Home Trucks Tasks Documents Report Profile', 'Home', 'bar'],
  ['Supplier', 'Home Assistant Menu Trips Trucks Tracking Profile', 'Home', 'bar'],
  ['Customer', 'Tracking Profile', 'Tracking', 'bar'],
  ['', 'Profile', 'Profile', 'bar'],
] as const;

const MODULES = ['Stocks (inventory)', 'Trucks', 'Suppliers'];

/** Safari before 16.4 has no lookbehind. There, only the chat and the readers of files may fail. */
const WITHOUT_LOOKBEHIND = `
  RegExp = new Proxy(RegExp, {
    construct(target, given) {
      if (/\\(\\?<[=!]/.test(given[0])) throw new SyntaxError('invalid group specifier name');
      return Reflect.construct(target, given);
    },
  });
`;

const test: BrowserTest = async ({ step, openApp, service }) => {
  await step('every role has its own tabs, also in older browsers', async () => {
    await Promise.all(
      SEATS.map(async ([role, bar, start, wide]) => {
        const page = await openApp();
        await page.addInitScript(WITHOUT_LOOKBEHIND);
        await page.reload();
        await signInAs(page, service, role);
        await page.getByRole('tab', { name: start, selected: true }).waitFor();
        equal(await tabsOf(page), bar);
        await page.setViewportSize({ width: 360, height: 640 });
        deepEqual(await brokenLabels(page), []);
        await page.setViewportSize({ width: 1280, height: 800 });
        await page
          .getByRole(wide === 'rail' ? 'navigation' : 'tablist')
          .last()
          .waitFor();
        equal(await tabsOf(page), wide === 'rail' ? '' : bar);
        await page.context().close();
      }),
    );
  });

  const page = await openApp();
  const strip = page.getByRole('tablist').first();
  const expectModule = (title: string) => strip.getByRole('tab', { name: title, selected: true }).waitFor();

  await step('the back button returns to the first tab', async () => {
    await signInAs(page, service, 'CEO');
    await page.getByRole('tab', { name: 'Menu' }).click();
    await page.getByRole('heading', { name: 'Modules', exact: true }).waitFor();
    await page.goBack();
    await page.getByRole('tab', { name: 'Home', selected: true }).waitFor();
  });

  await step('modules open in tabs, and each keeps its state', async () => {
    await page.getByRole('tab', { name: 'Menu' }).click();
    for (const title of MODULES) {
      await page.getByPlaceholder('Search modules by name…').fill(title);
      await page.getByRole('button', { name: title, exact: true }).click();
      await expectModule(title);
      // The buttons move when the list appears, so that an earlier tap could miss them.
      await page.locator('[data-row]:visible').first().waitFor();
      await page.getByRole('button', { name: 'Back to module list' }).click();
    }
    await strip.getByRole('tab', { name: MODULES[0] }).click();
    await page.getByPlaceholder(/^Search item name/).fill('T 4');
    await strip.getByRole('tab', { name: 'Trucks' }).click();
    await strip.getByRole('tab', { name: MODULES[0] }).click();
    equal(await page.getByPlaceholder(/^Search item name/).inputValue(), 'T 4');
    await page.getByRole('button', { name: `Close ${MODULES[0]}` }).click();
    await expectModule('Trucks');
  });

  await step("the browser's back and forward buttons work", async () => {
    await page.getByRole('tab', { name: 'Tracking' }).click();
    await page.goBack();
    await expectModule('Trucks');
    await page.goBack();
    await expectModule('Stocks (inventory)');
    await page.goForward();
    await expectModule('Trucks');
    await page.goForward();
    await page.getByRole('tab', { name: 'Tracking', selected: true }).waitFor();
    await page.goBack();
  });

  await step('the back button closes an open window first, but ignores windows that are already closed', async () => {
    const drawer = page.getByRole('dialog', { name: 'Menu' });
    const openDrawer = () => page.getByRole('button', { name: 'Open menu' }).click();
    const place = page.url();
    await openDrawer();
    await page.goBack();
    await drawer.waitFor({ state: 'detached' });
    equal(page.url(), place);
    await openDrawer();
    await drawer.getByRole('button', { name: 'Close menu' }).first().click();
    await drawer.waitFor({ state: 'detached' });
    await page.goBack();
    await page.waitForURL((url) => url.href !== place);
    await page.goForward();
  });

  await step('a reload opens the same modules again', async () => {
    await expectModule('Trucks');
    const open = await strip.getByRole('tab').allTextContents();
    await page.reload();
    await expectModule('Trucks');
    deepEqual(await strip.getByRole('tab').allTextContents(), open);
  });

  await step(
    'the open module stays in sight among the tabs when the window gets narrower or a tab is closed',
    async () => {
      for (const title of ['Trailers', 'Bank Accounts', 'Trip control center']) await openModule(page, title);
      for (const width of [800, 280]) {
        await page.setViewportSize({ width, height: 844 });
        await page.waitForFunction((wanted) => document.body.clientWidth === wanted, width);
        await comesIntoSight(strip.getByRole('tab', { selected: true }));
      }
      // Closing a tab moves the others.
      await strip
        .getByRole('button', { name: /^Close / })
        .first()
        .click();
      await openModule(page, 'Trailers');
      await comesIntoSight(strip.getByRole('tab', { name: 'Trailers', selected: true }));
    },
  );
};

/** The labels of the main tabs, without the tabs inside the home screen. */
async function tabsOf(page: Page): Promise<string> {
  const labels = await page
    .getByRole('tab')
    .evaluateAll((tabs) =>
      tabs.filter((tab) => !tab.closest('[aria-label="Home workspace"]')).map((tab) => tab.getAttribute('aria-label')),
    );
  return labels.join(' ');
}

/** The labels in the tab bar that don't fit on one line. */
function brokenLabels(page: Page): Promise<(string | null)[]> {
  return page
    .getByRole('tablist')
    .last()
    .getByRole('tab')
    .evaluateAll((tabs) =>
      tabs
        .flatMap((tab) => [...tab.children].slice(-1))
        .filter((label) => label.clientHeight > 20 || label.scrollWidth > label.clientWidth)
        .map((label) => label.textContent),
    );
}

export default test;
