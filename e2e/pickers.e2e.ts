import { equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import type { BrowserTest } from './kit/browserTest';
import { isScrollableOnAndroid } from './kit/isScrollableOnAndroid';

const TRUCK = { name: 'Truck. Type to search…', exact: true };

const test: BrowserTest = async ({ step, openTestPage }) => {
  const desktop = await openTestPage('form-fields?section=pickers', { size: 'desktop' });
  const truck = desktop.getByRole('combobox', TRUCK);

  await step('a truck is picked with the keyboard alone', async () => {
    await truck.click();
    await truck.fill('13');
    await truck.press('ArrowDown');
    await truck.press('ArrowDown');
    await desktop.getByRole('option', { name: 'T 130 CME', selected: true }).waitFor();
    await truck.press('Enter');
    equal(await truck.inputValue(), 'T 130 CME');
    await desktop.locator('[aria-label=Note]:focus').waitFor();
  });

  await step('Enter in the last field saves the form, but never pays', async () => {
    await desktop.keyboard.press('Enter');
    await desktop.getByText('Sent: T 130 CME, field: T 130 CME').waitFor();
    await desktop.getByRole('textbox', { name: 'Amount to pay' }).press('Enter');
    await desktop.locator('[aria-label="Amount to pay"]:focus').waitFor();
    equal(await desktop.getByText('Paid').count(), 0);
  });

  await step('a fully typed name is chosen on Tab, on a press elsewhere, and with a closed list', async () => {
    await truck.fill('t131jpf');
    await truck.press('Escape');
    await desktop.getByRole('button', { name: 'Save' }).click();
    await desktop.getByText('Sent: T 131 JPF, field: T 131 JPF').waitFor();
    await truck.fill('130 C');
    await truck.press('Tab');
    equal(await truck.inputValue(), 'T 130 CME');
  });

  await step('Tab brings back the chosen truck, but only the second press on Save sends it', async () => {
    const save = desktop.getByRole('button', { name: 'Save' });
    await truck.fill('13');
    await truck.press('Tab');
    equal(await truck.inputValue(), 'T 130 CME');
    await desktop.getByText('"13" was typed, but not chosen from the list.').waitFor();
    await save.click();
    await desktop.locator(`[aria-label="${TRUCK.name}"]:focus`).waitFor();
    await desktop.getByText('Sent: T 131 JPF, field: T 131 JPF').waitFor();
    await save.click();
    await desktop.getByText('Sent: T 130 CME, field: T 130 CME').waitFor();
  });

  await step('a slow press on a row is not lost', async () => {
    await truck.fill('13');
    await desktop.getByRole('option', { name: 'T 131 JPF' }).click({ delay: 1200 });
    await expectValue(desktop, 'T 131 JPF');
  });

  await step('a scrolled list returns to its first row after the next letter', async () => {
    await truck.fill('T');
    await desktop.getByRole('option').nth(7).scrollIntoViewIfNeeded();
    await desktop.getByRole('option').nth(40).scrollIntoViewIfNeeded();
    await truck.press('1');
    await desktop.waitForFunction(() => {
      const first = document.querySelector('[role=option]');
      const { left = 0, top = 0 } = first?.getBoundingClientRect() ?? {};
      return first?.contains(document.elementFromPoint(left + 9, top + 9));
    });
  });

  await step('a press below a list that is still loading is not lost', async () => {
    await desktop.getByRole('combobox', { name: /^Still loading/ }).click();
    await desktop.getByText(/^Loading list/).waitFor();
    await desktop.getByRole('button', { name: 'Open a dialog' }).click();
    const field = desktop.getByRole('combobox', { name: 'Truck in the dialog' });
    await field.press('Escape');
    await field.waitFor({ state: 'detached' });
  });

  await step('Escape closes the list first, then the dialog around it', async () => {
    await desktop.getByRole('button', { name: 'Open a dialog' }).click();
    const field = desktop.getByRole('combobox', { name: 'Truck in the dialog' });
    await field.fill('13');
    await desktop.getByRole('option').first().waitFor();
    await field.press('Escape');
    await desktop.getByRole('option').first().waitFor({ state: 'detached' });
    equal(await field.inputValue(), '13');
    await field.press('Escape');
    await field.waitFor({ state: 'detached' });
  });

  const phone = await openTestPage('form-fields?section=pickers');

  await step('Android can scroll the list', async () => {
    await phone.getByRole('combobox', TRUCK).fill('13');
    equal(await isScrollableOnAndroid(phone.getByRole('option').first()), true);
  });

  await step('Save reports an unknown truck, and the next tap sends the restored choice', async () => {
    await phone.getByRole('combobox', TRUCK).fill('no such truck');
    await phone.getByRole('button', { name: 'Save' }).tap();
    await phone.getByText(`"no such truck" isn't in the list. Choose one that is.`).waitFor();
    await phone.getByText('Sent: nothing yet').waitFor();
    await phone.getByRole('button', { name: 'Save' }).tap();
    await phone.getByText('Sent: T 100 AAA, field: T 100 AAA').waitFor();
  });

  await step('on a small screen, the options of the last field can be reached', async () => {
    await phone.setViewportSize({ width: 390, height: 500 });
    const last = phone.getByRole('combobox', { name: 'Search only' });
    await last.fill('13');
    await phone.getByRole('option', { name: 'T 132 QSG' }).tap();
    await expectValue(phone, 'T 100 AAA');
  });
};

async function expectValue(page: Page, value: string): Promise<void> {
  await page.waitForFunction(
    ([name, wanted]) => document.querySelector<HTMLInputElement>(`[aria-label="${name}"]`)?.value === wanted,
    [TRUCK.name, value],
  );
}

export default test;
