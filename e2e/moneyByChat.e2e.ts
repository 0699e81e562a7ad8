import { deepEqual, equal, match } from 'node:assert/strict';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { say } from './kit/say';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { balanceTransfers } = service.live.records;
  const seeded = balanceTransfers.length;
  const moved = () =>
    balanceTransfers
      .slice(0, balanceTransfers.length - seeded)
      .map(({ from_supplier_name: from, to_supplier_name: to, amount }) => `${from} → ${to} ${amount}`);
  const page = await openApp({ size: 'desktop' });
  const open = () => page.getByRole('menuitem', { name: 'Assistant' }).click();

  await step('a transfer is booked once, despite a correction, two reloads and a lost answer', async () => {
    await signInAs(page, service, 'Accountant');
    await open();
    await say(page, 'Fanya transfer kutoka Nuru Petroleum Isaka kwenda Gurudumu kiasi 500000', 'Kiasi: TZS 500,000');
    await say(page, 'hapana, kiasi 600000', 'Kiasi: TZS 600,000');
    await page.reload();
    await open();
    for (const path of ['/balance-transfers', '/balance-transfer']) {
      service.faults.add({ path, fault: { kind: 'lost reply' } });
    }
    await say(page, 'ndio', 'Hatuna uhakika kama imerekodiwa');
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
  });

  await step("an owner's expense is saved, and shared as a picture and as a voucher", async () => {
    await say(page, 'Personal expense to Abdallah Athumani tyre 500000', 'Maelezo: tyre');
    await say(page, 'kutoka benk Fuel float', 'Fuel float');
    await page.getByRole('button', { name: 'ndio', exact: true }).click();
    await page.getByText('Personal expense imehifadhiwa! TZS 500,000').waitFor();
    const picture = page.waitForEvent('download');
    await say(page, 'picha', 'Voucher imetayarishwa (picture).');
    match((await picture).suggestedFilename(), /\.png$/);
    const voucher = page.waitForEvent('download');
    await page.getByRole('button', { name: 'Export personal expenses PDF' }).click();
    match((await voucher).suggestedFilename(), /Abdallah.*500000.*\.pdf$/);
    await page.getByRole('textbox', { name: 'Message' }).fill('Fungua personal expenses');
    await page.getByRole('button', { name: 'Send message' }).click();
    await page.getByText('tyre', { exact: true }).first().waitFor();
    await open();
  });

  await step("a company's cost is divided among its trucks except one, and a truck gets another owner", async () => {
    const { monthlyExpenses, trucks } = service.live.records;
    const [left] = trucks.filter((truck) => truck.registration_name === 'QIM TRANSPORT' && truck.is_active);
    const before = monthlyExpenses.length;
    await say(page, 'Monthly expense registration Qim Permit 2 milioni mwezi 6', 'Jumla: TZS 2,000,000');
    await say(page, `iondoe truck ${left?.registration_number}`, 'imeondolewa kwenye mgawanyo');
    await page.getByRole('button', { name: 'ndio', exact: true }).click();
    await page.getByText('(split kwa magari ya QIM TRANSPORT) — imefanikiwa.').waitFor();
    const charged = monthlyExpenses.slice(0, monthlyExpenses.length - before);
    equal(
      charged.reduce((sum, { amount }) => sum + amount, 0),
      2_000_000,
    );
    equal(
      charged.some(({ truck_id }) => truck_id === left?.id),
      false,
    );

    await say(page, 'Edit truck T 103 DQE owner Esther Swai', 'labda ulimaanisha:');
    await page.getByRole('button', { name: 'T 103 DQC', exact: true }).click();
    await page.getByText('Thibitisha kubadilisha lori:').waitFor();
    await page.getByRole('button', { name: 'ndio', exact: true }).click();
    await page.getByText('✓ Truck imesasishwa').waitFor();
    const truck = trucks.find(({ registration_number }) => registration_number === 'T 103 DQC');
    equal(truck?.owner_display_name, 'Esther Swai');
  });

  await step('on a phone, a transfer above the balance asks for another amount', async () => {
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

export default test;
