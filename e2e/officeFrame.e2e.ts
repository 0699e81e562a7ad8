import { equal } from 'node:assert/strict';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { isScrollableOnAndroid } from './kit/isScrollableOnAndroid';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  await signInAs(page, service, 'CEO');
  const search = page.getByRole('combobox', { name: /^Search modules, actions/ });
  const marked = page.locator('[role=menuitem][aria-current=page]');

  await step('a truck is found and opened with the keyboard alone', async () => {
    const [, truck] = service.live.records.trucks;
    const plate = truck?.registration_number ?? '';
    await search.focus();
    await page.keyboard.type(plate);
    const found = page.getByRole('option', { name: `TRUCK ${plate}` });
    await found.waitFor();
    equal(await isScrollableOnAndroid(found), true);
    await page.keyboard.press('Enter');
    await page.waitForURL(`**/?open=trucks&id=${truck?.id}`);
    await marked.filter({ hasText: 'Trucks' }).waitFor();
  });

  await step('the search results are below the field, also after the sidebar has moved it', async () => {
    await page.getByRole('button', { name: 'Collapse sidebar' }).click();
    await search.fill('trips');
    const field = await search.boundingBox();
    const results = await page.getByRole('listbox', { name: 'Search results' }).boundingBox();
    equal(field && results && Math.abs(field.x + field.width / 2 - results.x - results.width / 2) < 20, true);
    await search.fill('');
    await page.getByRole('button', { name: 'Expand sidebar' }).click();
  });

  await step('the reminder of overdue invoices appears, and closes by itself', async () => {
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').fill('Invoices');
    await page.getByRole('button', { name: 'Invoices', exact: true }).click();
    const reminder = page.getByRole('dialog', { name: /^Overdue invoices/ });
    await until(() => reminder.isVisible());
    await reminder.waitFor({ state: 'detached' });
  });

  await step('an invoice from the search is shown alone, until the user wants to see all', async () => {
    const [, invoice] = service.live.records.invoices;
    const cards = page.locator('[data-row]:visible');
    for (const leave of [
      () => page.getByRole('button', { name: 'Show all' }).click(),
      () => page.getByRole('button', { name: 'Clear search' }).click(),
    ]) {
      await search.fill(invoice?.invoice_number ?? '');
      await page.getByRole('option', { name: `INVOICE ${invoice?.invoice_number}` }).click();
      await page.getByRole('status').filter({ hasText: 'Showing only the record you opened' }).waitFor();
      equal(await cards.count(), 1);
      await leave();
      await cards.nth(5).waitFor();
    }
  });

  await step('a search without results continues in the module list', async () => {
    await search.fill('hakuna kitu');
    await page.getByText('No authorized records matched.').waitFor();
    await search.press('Enter');
    await page.getByText('No matching modules.').waitFor();
    await marked.filter({ hasText: 'Modules' }).waitFor();
  });

  await step('a notification opens its record', async () => {
    await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
    await page.getByText('Breakdown reported').first().click();
    await page.waitForURL('**/?open=fleet-maintenance&id=*');
  });

  await step('recipients can be searched inside the small notification panel', async () => {
    await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
    await page.getByRole('button', { name: 'Notification Settings' }).click();
    await page.getByPlaceholder('Search an active user').click();
    await page.keyboard.type('ma');
    await page.waitForFunction(() => {
      const [field] = document.querySelectorAll('[placeholder="Search an active user"]');
      const [, , third] = document.querySelectorAll('[role=option]');
      return [field, third].every((element) => {
        const { x, y, width, height } = element?.getBoundingClientRect() ?? new DOMRect();
        return element?.contains(document.elementFromPoint(x + width / 2, y + height / 2));
      });
    });
  });

  await step('Escape or a press outside closes the open list first, then the panel', async () => {
    const title = page.getByRole('heading', { name: /^Notifications/ });
    await page.keyboard.press('Escape');
    await page.getByRole('option').first().waitFor({ state: 'detached' });
    await title.waitFor();
    await page.keyboard.press('Escape');
    await title.waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
    await title.waitFor();
    await page.mouse.click(700, 800);
    await title.waitFor({ state: 'detached' });
  });

  await step('on a phone, the header disappears when scrolling down and returns when scrolling up', async () => {
    const phone = await openApp();
    await signInAs(phone, service, 'CEO');
    await openModule(phone, 'Invoices');
    const back = phone.getByRole('button', { name: 'Back to module list' });
    const isInSight = async () => ((await back.boundingBox())?.y ?? -1) > 0;
    await phone.locator('[data-row]').nth(5).waitFor();
    await phone.mouse.move(200, 500);
    await phone.mouse.wheel(0, 900);
    await until(async () => !(await isInSight()));
    // A slow machine may ignore a single turn of the wheel.
    await until(async () => {
      await phone.mouse.wheel(0, -60);
      return isInSight();
    });
  });

  await step('on a small phone with an open keyboard, the header hides unless its own search is in use', async () => {
    const phone = await openApp();
    await phone.setViewportSize({ width: 360, height: 640 });
    await signInAs(phone, service, 'CEO');
    await openModule(phone, 'Invoices');
    await phone.getByRole('button', { name: 'Filters and exports' }).click();
    await phone.getByPlaceholder('Filter by customer…').click();
    await phone.setViewportSize({ width: 360, height: 380 });
    await phone.keyboard.type('a');
    await phone.waitForFunction(() => {
      const rows = [...document.querySelectorAll('[role=option]')]
        .slice(0, 4)
        .map((row) => row.getBoundingClientRect());
      return rows.length === 4 && rows.every(({ bottom }) => bottom < window.innerHeight);
    });
    await phone.keyboard.press('Escape');
    await phone
      .getByText(/^Records: /)
      .first()
      .click();
    await phone.setViewportSize({ width: 844, height: 390 });
    await phone.getByRole('combobox', { name: /^Search modules, actions/ }).click();
    await phone.setViewportSize({ width: 844, height: 200 });
    await phone.keyboard.type('tru');
    await phone.getByRole('option', { name: 'Truck Owners' }).waitFor();
  });
};

export default test;
