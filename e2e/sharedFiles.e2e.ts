import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';
import { drawSlip } from './kit/drawSlip';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, openTestPage, service }) => {
  const { balanceTransfers, personalExpenses, truckDocuments, trucks, owners, bankLines } = service.live.records;
  const desktop = await openTestPage('shared-files', { size: 'desktop' });

  await step('a shared slip fills in a transfer, which is booked once', async () => {
    await signInAs(desktop, service, 'Accountant');
    const slip = ['TRANSFER SLIP', 'Payer: Nuru Petroleum Isaka', 'Beneficiary: Gurudumu Tyres'];
    await share(desktop, 'slip.jpg', [...slip, 'Amount: TZS 510,000', 'Date: 20/12/2026', 'Reference: 77001190']);
    await desktop.getByText('Detected: Balance Transfer').waitFor();
    await expectAccessible(desktop);
    await press(desktop, 'Balance Transfer');
    await desktop.getByText('Shared receipt: slip.jpg').waitFor();
    // The transfer can't be sent before the sender's funds have loaded.
    await desktop.getByText(/^From Nuru Petroleum Isaka: TZS \d/).waitFor();
    await press(desktop, 'Transfer balance');
    await answer(desktop, 'Transfer complete');
    const [moved] = balanceTransfers;
    deepEqual(
      [moved?.from_supplier_name, moved?.to_supplier_name, moved?.amount, moved?.date],
      ['Nuru Petroleum Isaka', 'Gurudumu Tyres', 510_000, '2026-12-20'],
    );
  });

  await step("a second shared slip doesn't replace typed entries without asking", async () => {
    // The available funds appear above the button and move it down.
    await desktop
      .getByText(/^Available TZS/)
      .nth(1)
      .waitFor();
    await press(desktop, '+ Create Balance Transfer');
    await desktop.getByLabel('Transfer amount (TZS) *').fill('90000');
    await share(desktop, 'next.jpg', ['TRANSFER SLIP', 'Amount: TZS 20,000', 'Date: 21/12/2026']);
    await press(desktop, 'Balance Transfer');
    await answer(desktop, 'Fill the form with this document?', 'Keep editing');
    equal(await desktop.getByLabel('Transfer amount (TZS) *').inputValue(), '90,000');
  });

  const phone = await openTestPage('shared-files', { colorScheme: 'dark' });
  await step('a receipt becomes a personal expense', async () => {
    await signInAs(phone, service, 'Admin');
    const receipt = ['PAYMENT RECEIPT', 'Amount: TZS 45,000', 'Date: 19/12/2026', 'Narration: School books'];
    await share(phone, 'receipt.jpg', receipt);
    await press(phone, 'Personal Expenses');
    await phone.getByText('Shared receipt: receipt.jpg').waitFor();
    await pick(phone, /owner/i, owners[1]?.full_name ?? '');
    await press(phone, 'Post unpaid');
    await answer(phone, 'Success');
    const [spent] = personalExpenses;
    deepEqual([spent?.owner_name, spent?.amount, spent?.expense_date], [owners[1]?.full_name, 45_000, '2026-12-19']);
  });

  await step('three cards in one photo are saved once each, despite a restart and a second share', async () => {
    const plates = trucks.slice(0, 3).map(({ registration_number }) => registration_number);
    const cards = plates.flatMap((plate, index) => [
      'COMESA YELLOW CARD',
      `Registration No: ${plate}`,
      `Policy No: YC-2026-0001${index}`,
      'Valid from 01/12/2026 Valid to 30/11/2027',
      'Premium 150,000 Tax & Levy 27,000 Total 177,000',
    ]);
    await share(desktop, 'cards.jpg', cards);
    await desktop.getByText('Detected: 3 documents detected').waitFor();
    await openCard(desktop, 0);
    await saveCard(desktop);
    await press(desktop, 'Next card');
    // The app recognises the saved card without reading the photo again.
    await desktop.getByText('Already opened in its form.', { exact: false }).waitFor();
    await openCard(desktop, 1);
    await saveCard(desktop);

    await desktop.reload();
    await desktop.getByRole('menuitem', { name: 'Overview' }).waitFor();
    await share(desktop, 'cards.jpg', cards);
    await desktop.getByText('Already opened in its form.', { exact: false }).nth(1).waitFor();
    await desktop.getByRole('button', { name: 'Remove this document' }).nth(1).click();
    equal(
      await desktop
        .getByRole('textbox', { name: /^Truck plate/ })
        .first()
        .inputValue(),
      plates[0],
    );
    await openCard(desktop, 1);
    await saveCard(desktop);
    equal(await desktop.getByRole('button', { name: 'Next card' }).count(), 0);
    const saved = truckDocuments.filter(({ document_number }) => String(document_number).startsWith('YC-2026-0001'));
    deepEqual(
      saved.map((paper) => [paper.truck_registration_number, paper.amount, paper.document]).reverse(),
      plates.map((plate) => [plate, 177_000, 'cards.jpg']),
    );
  });

  await step('a road licence is saved for its truck, and a photo fills in the form for the next document', async () => {
    const plate = trucks[4]?.registration_number ?? '';
    const licence = ['ROAD LICENCE', plate, 'Licence No: RL-4411', 'Valid from 01/12/2026', 'Valid to 30/11/2027'];
    await share(phone, 'licence.jpg', licence);
    await phone.getByText(/^Matched vehicle: /).waitFor();
    await press(phone, 'Review and save to truck');
    await phone.getByLabel('Amount (TZS) *').last().fill('80000');
    await saveCard(phone);
    const [saved] = truckDocuments;
    deepEqual([saved?.truck_registration_number, saved?.document_number], [plate, 'RL-4411']);

    await press(phone, '+ Add document');
    const chooser = phone.waitForEvent('filechooser');
    await press(phone, 'Browse');
    const buffer = await drawSlip(phone, ['ROAD LICENCE', plate, 'Licence No: RL-4412', 'Valid to 30/11/2027']);
    await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer });
    await phone.getByText('Extracted values are marked for review.', { exact: false }).waitFor();
    equal(await phone.getByLabel(/^LATRA permit/).inputValue(), 'RL-4412');
  });

  await step('a document in shillings is booked once although the answer is lost', async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'Accountant');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Document Review');
    await upload(page, 'NMB 250000 TX-91.pdf');
    await press(page, 'Supplier Payment / Top-up');
    await pick(page, 'Company bank', 'HARBO LOGISTICS operations');
    await pick(page, 'Supplier receiving the money', 'Gurudumu Tyres');
    await press(page, 'Review amounts');
    await page.getByText('Nothing has moved.', { exact: false }).waitFor();
    await expectAccessible(page);
    service.faults.add({ path: '/document-reviews', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await press(page, 'Confirm & Post');
    await page.getByText('This may already be recorded.', { exact: false }).first().waitFor();
    await press(page, 'Confirm & Post');
    await page.getByText('Posted. The original file', { exact: false }).waitFor();
    deepEqual(posted(), [['HARBO LOGISTICS operations', 'Gurudumu Tyres', 250_000]]);

    await press(page, 'Next document');
    await upload(page, 'NMB 250000 TX-92.pdf');
    await press(page, 'Supplier Payment / Top-up');
    await pick(page, 'Company bank', 'HARBO LOGISTICS operations');
    await pick(page, 'Supplier receiving the money', 'Gurudumu Tyres');
    await press(page, 'Review amounts');
    await page.getByText('Previous similar payment', { exact: false }).waitFor();
    await press(page, 'This is a different payment. Post it.');
    await page.getByText('Nothing has moved.', { exact: false }).waitFor();
    await press(page, 'Confirm & Post');
    await page.getByText('Posted. The original file', { exact: false }).waitFor();
    equal(posted().length, 2);
  });

  await step('on a phone, a document in dollars is paid from the dollar account', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Accountant');
    await openModule(page, 'Document Review');
    await upload(page, 'invoice 1200 TX-93.png');
    await press(page, 'Supplier Payment / Top-up');
    await page.getByLabel('USD amount').fill('1200');
    await page.getByLabel('Exchange rate, TZS per USD').fill('2500');
    await page.getByLabel('TZS equivalent on the books').fill('3000000');
    await pick(page, 'Company bank', 'HARBO LOGISTICS dollars');
    await pick(page, 'Supplier receiving the money', 'Gurudumu Tyres');
    await press(page, 'Review amounts');
    await press(page, 'Confirm & Post');
    await page.getByText('Posted. The original file', { exact: false }).waitFor();
    deepEqual(posted()[0], ['HARBO LOGISTICS dollars', 'Gurudumu Tyres', 1200]);
  });

  /** The posted documents, the latest first. */
  function posted() {
    const { bankAccounts } = service.live.records;
    return bankLines
      .filter(({ description }) => /^TX-9\d$/.test(description ?? ''))
      .map(({ account_id, recipient, amount }) => [
        bankAccounts.find(({ id }) => id === account_id)?.account_name,
        recipient,
        amount,
      ])
      .reverse();
  }
};

async function share(page: Page, name: string, lines: readonly string[]): Promise<void> {
  const buffer = await drawSlip(page, lines);
  await page.getByLabel('Share into the app').setInputFiles({ name, mimeType: 'image/jpeg', buffer });
  await page.getByText(/^Detected:/).waitFor();
}

/** Opens the form of a card in the photo, once the app has found the card's truck. */
async function openCard(page: Page, place: number): Promise<void> {
  await page
    .getByText(/^Matched vehicle: /)
    .nth(place)
    .waitFor();
  await page.getByRole('button', { name: 'Save Truck Document' }).nth(place).click();
}

/** Fills in what isn't printed on the card, and saves the document. */
async function saveCard(page: Page): Promise<void> {
  await page.getByText('Add truck document').waitFor();
  await pick(page, /^Document type/, 'COMESA TRUCK');
  await pick(page, /^Supplier/, 'Bima Salama');
  await pick(page, /^Permit provider/, 'Transit Permit');
  await pick(page, /^Provider brand/, 'Regional');
  await press(page, 'Save Document');
  await answer(page, 'Saved');
}

async function upload(page: Page, name: string): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Upload document');
  await (await chooser).setFiles({ name, mimeType: '', buffer: Buffer.from('%PDF-1.4') });
  await page.getByText(name).waitFor();
}

async function pick(page: Page, field: string | RegExp, name: string): Promise<void> {
  await page.getByRole('combobox', { name: field }).first().fill(name);
  await page.getByRole('option', { name }).first().click();
}

async function press(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).click();
}

export default test;
