/*
 * Works through the supplier module in one browser session: a supplier is added, receives funds,
 * has an order paid, and a statement is exported. All steps share the signed-in page, and the
 * second one needs the supplier created in the first. The service's faults create a lost reply, a
 * request that hangs and a failed load. The checks combine what the window says with what the live
 * records contain.
 */
import { equal } from 'node:assert/strict';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { suppliers, stockOrders } = service.live.records;
  const countUnpaid = (supplierId: string) =>
    stockOrders.filter(({ supplier_id, unpaid_amount }) => supplier_id === supplierId && unpaid_amount > 0).length;
  // Finds a row by text it contains, so the name must not occur in another supplier's row.
  const card = (name: string) => page.locator('[data-row]').filter({ hasText: name });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  // Waits for the title first, so that "OK" closes the expected message and not another one.
  const closeMessage = async (title: string) => {
    await page.getByText(title, { exact: true }).waitFor();
    await press('OK');
  };

  await step('a supplier with an existing name is refused, and the form keeps its entries', async () => {
    await signInAs(page, service, 'Admin');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Suppliers');
    await press('+ Ongeza msambazaji / Add supplier');
    const name = page.getByRole('combobox', { name: 'Jina / Name *' });
    await name.fill(suppliers[0]?.supplier_name ?? '');
    await page.getByRole('textbox', { name: 'Simu / Phone *' }).fill('0700123123');
    await page.getByRole('textbox', { name: 'Mahali / Location *' }).fill('Tanga');
    await press('Hifadhi msambazaji / Save supplier');
    await closeMessage('Imeshindikana');
    await page.getByText('Another supplier has this name.').waitFor();
    // Counts the refusals and empties the list in one go, so this expected one doesn't remain
    // there for the rest of the run.
    equal(service.live.refused.splice(0).length, 1);
    // Only the name is typed again. The phone number checked below comes from the first attempt,
    // which shows that the form kept its entries.
    await name.fill('Bahari Spares');
    await press('Hifadhi msambazaji / Save supplier');
    await closeMessage('Imefanikiwa');
    equal(suppliers.find(({ supplier_name }) => supplier_name === 'Bahari Spares')?.phone_number, '0700123123');
  });

  await step('funds added by hand are booked once although the answer is lost', async () => {
    await card('Bahari Spares').getByRole('button', { name: 'View Details' }).click();
    await press('Add balance');
    await page.getByRole('textbox', { name: 'Kiasi (nambari tu) / Amount (whole number)' }).fill('250000');
    // The entry is booked but its reply is lost, so the window reports "Not confirmed" and stays
    // open for a second press.
    service.faults.add({ path: '/supplier-balances', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await press('Save entry');
    await closeMessage('Not confirmed');
    await press('Save entry');
    await closeMessage('Booked once');
    // A second booking of the same entry would make this 500,000.
    equal(suppliers.find(({ supplier_name }) => supplier_name === 'Bahari Spares')?.available_amount, 250_000);
    await card('Bahari Spares').getByText('TZS 250,000').first().waitFor();
  });

  await step(
    'while orders are being paid, the window says why it stays open, and then that they are paid',
    async () => {
      // More than one unpaid order is needed, because one is paid here and the button must still
      // count the rest.
      const supplier = suppliers.find(({ id }) => countUnpaid(id) > 1);
      if (!supplier) throw new Error('No supplier has two unpaid orders.');
      const unpaid = countUnpaid(supplier.id);
      // Enough money that the payment can't fail for lack of funds. It is set before the
      // supplier's details are opened.
      supplier.available_amount = 100_000_000;
      await card(supplier.supplier_name).getByRole('button', { name: 'View Details' }).click();
      await card(supplier.supplier_name).getByRole('button', { name: 'Pay orders', exact: true }).click();
      await page.getByRole('button', { name: `Pay orders (${unpaid})` }).waitFor();
      await page
        .getByRole('button', { name: /^Select for pay order/ })
        .first()
        .click();
      await page.getByRole('button', { name: /^Pay selected orders \(1\)/ }).click();
      await press('Supplier funds');
      // Holds the payment request back until the faults are cleared, which keeps the window in its
      // sending state while the test tries to close it.
      service.faults.add({ path: '/payments/selcom/settlement/execute', fault: { kind: 'held' } });
      await press('Confirm payment');
      await page.getByRole('dialog', { name: 'Pay orders' }).getByRole('button', { name: 'Close' }).first().click();
      await answer(page, 'Still being sent');
      // Releases the held request. The window must have stayed open, since it now reports the
      // payment.
      service.faults.clear();
      await answer(page, /^Paid/);
      await page.getByRole('button', { name: `Pay orders (${unpaid - 1})` }).waitFor();
    },
  );

  await step("a statement is exported, but not if its expenses couldn't load", async () => {
    const { supplier_name } = suppliers.find(({ supplier_name: name }) => name.startsWith('Fundi')) ?? {};
    await card(supplier_name ?? '')
      .getByRole('button', { name: 'View Details' })
      .click();
    const statements = card(supplier_name ?? '').getByRole('button', { name: 'Statements' });
    await statements.click();
    const share = () =>
      card(supplier_name ?? '')
        .getByRole('button', { name: 'Export statement Excel', exact: true })
        .click();
    // The fault can fire up to nine times, so a few repeated loads would fail as well. An export
    // without its expenses must end in an error and not in an incomplete file.
    service.faults.add({ path: '/expenses/suppliers', times: 9, fault: { kind: 'status', status: 422 } });
    await share();
    await closeMessage('Export failed');
    service.faults.clear();
    // Listening begins before the click finishes, so a quick download isn't missed. The same
    // button now succeeds because the fault has been cleared.
    const [file] = await Promise.all([page.waitForEvent('download'), share()]);
    equal(file.suggestedFilename().endsWith('.xlsx'), true);
    // Keeps a copy of the statement for inspection when KEPT_FILES names a folder.
    if (process.env.KEPT_FILES) await file.saveAs(`${process.env.KEPT_FILES}/supplier.xlsx`);
  });
};

export default test;
