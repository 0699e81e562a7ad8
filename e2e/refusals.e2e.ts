import { equal } from 'node:assert/strict';
import type { Locator, Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

interface Refusal {
  readonly module: string;
  /** The buttons that open the form, in order. */
  readonly open: readonly string[];
  /** Texts to type, by the labels of their fields. */
  readonly typed: Readonly<Record<string, string>>;
  readonly send: string;
  readonly says: string | RegExp;
}

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { bankAccounts, customers } = service.live.records;
  // Errors that only the server can find. The last form is a dialog, and stays open.
  const refusals: readonly Refusal[] = [
    {
      module: 'Bank Accounts',
      open: ['+ Add Bank Details'],
      typed: {
        'Bank Name': 'Benki ya Ziwa',
        'Account Name': 'Second float',
        'Account Number': bankAccounts[0]?.account_number ?? '',
      },
      send: 'Save Bank Details',
      says: 'Another account has this number.',
    },
    {
      module: 'Customers',
      open: ['+ Create customer', 'Personal / Individual'],
      typed: {
        'Customer name': customers[0]?.customer_name ?? '',
        'Phone Number': '0700100100',
        'Location / Address': 'Tanga',
      },
      send: 'Create Customer',
      says: 'Another customer has this name.',
    },
    {
      module: 'Bank Accounts',
      open: ['Withdraw'],
      typed: { Amount: '999000000000' },
      send: 'Save',
      says: /^.+ has (TZS|USD) [\d,]+ available; this payment needs (TZS|USD) 999,000,000,000\.$/,
    },
  ];

  for (const size of ['phone', 'desktop'] as const) {
    await step(`a refusal by the server appears at its field, and the form keeps its entries: ${size}`, async () => {
      const page = await openApp({ size });
      await signInAs(page, service, 'Admin');
      if (size === 'desktop') {
        await page.getByRole('menuitem', { name: 'Modules' }).click();
        await page.getByPlaceholder('Search modules by name…').waitFor();
      }
      for (const { module, open, typed, send, says } of refusals) {
        await openModule(page, module);
        for (const name of open) await press(page, name);
        for (const [label, text] of Object.entries(typed)) await field(page, label).fill(text);
        await press(page, send);
        await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
        await expectInView(page.getByText(says, { exact: true }));
        for (const [label, text] of Object.entries(typed)) {
          equal((await field(page, label).inputValue()).replaceAll(',', ''), text);
        }
        equal(service.live.refused.splice(0).length, 1);
      }
    });
  }
};

async function press(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).first().click();
}

/** The form has to scroll to the message, although the save button is far below. */
async function expectInView(text: Locator): Promise<void> {
  const isInView = (element: Element | null) => {
    const { top = -1, bottom = 0 } = element?.getBoundingClientRect() ?? {};
    return top >= 0 && bottom <= innerHeight;
  };
  await text.page().waitForFunction(isInView, await text.elementHandle());
}

function field(page: Page, label: string): Locator {
  return page
    .getByRole('textbox', { name: label })
    .or(page.getByRole('combobox', { name: label }))
    .last();
}

export default test;
