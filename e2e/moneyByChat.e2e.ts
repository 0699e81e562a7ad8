import { deepEqual, equal, match } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { balanceTransfers } = service.live.records;
  const seeded = balanceTransfers.length;
  const moved = () =>
    balanceTransfers
      .slice(0, balanceTransfers.length - seeded)
      .map(({ from_supplier_name: from, to_supplier_name: to, amount }) => `${from} → ${to} ${amount}`);
  const page = await openApp({ size: 'desktop' });
  const open = () => page.getByRole('menuitem', { name: 'Assistant' }).click();

  await step(
    'funds move in one sentence, changed after the summary, past two reloads and a lost answer: once',
    async () => {
      await signInAs(page, service, 'Accountant');
      await open();
      await say(page, 'Fanya transfer kutoka Nuru Petroleum Isaka kwenda Gurudumu kiasi 500000', 'Kiasi: TZS 500,000');
      await say(page, 'kiasi 600000', 'Kiasi: TZS 600,000');
      await page.reload();
      await open();
      for (const path of ['/balance-transfers', '/balance-transfer']) {
        service.faults.add({ path, fault: { kind: 'lost reply' } });
      }
      await say(page, 'ndio', 'Haijulikani kama imerekodiwa');
      service.faults.clear();
      await page.reload();
      await open();
      const voucher = page.waitForEvent('download');
      await page.getByRole('button', { name: 'ndio', exact: true }).click();
      await page.getByText('imerekodiwa mara moja tu.').last().waitFor();
      match((await voucher).suggestedFilename(), /Gurudumu.*600000.*\.pdf$/);
      const workbook = page.waitForEvent('download');
      await page.getByRole('button', { name: 'Export Excel' }).click();
      match((await workbook).suggestedFilename(), /Gurudumu.*600000.*\.xlsx$/);
      await page.getByText('Voucher imetayarishwa (Excel).').waitFor();
      await say(page, 'ndio', 'Hakuna kitu kinachosubiri');
      deepEqual(moved(), ['Nuru Petroleum Isaka → Gurudumu Tyres 600000']);
    },
  );

  await step('on a phone, step by step with taps; more than there is goes back to the amount', async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Admin');
    await phone.getByRole('tab', { name: 'Zaidi' }).click();
    await phone.getByRole('button', { name: 'Assistant' }).click();
    await say(phone, 'hamisha salio', 'Kwenda — ni supplier gani?');
    await phone.getByRole('button', { name: 'Nuru Petroleum Tunduma' }).click();
    await phone.getByText('Kiasi ni kipi (TZS)?').waitFor();
    await say(phone, '900 milioni', 'Punguza kiasi au chagua supplier mwingine wa kutoa.');
    await say(phone, '250000', 'Kiasi: TZS 250,000');
    await expectAccessible(phone);
    await phone.getByRole('button', { name: 'ndio', exact: true }).click();
    await phone.getByText('Imefanikiwa — balance transfer imekamilika.').waitFor();
    equal(moved()[0], 'QIM → Nuru Petroleum Tunduma 250000');
  });
};

async function say(page: Page, words: string, reply: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await page.getByRole('button', { name: 'Send message' }).click();
  await page.getByText(reply).last().waitFor();
}

export default test;
