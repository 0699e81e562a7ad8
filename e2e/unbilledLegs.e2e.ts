/*
 * Creates invoices for legs that have none, one at a time and several together, and checks that a
 * failure leads neither to a lost nor to a double invoice. Most steps share one desktop page, and
 * the form left open by the refused number is used again for the lost answers. Two sources confirm
 * the result: `records.invoices` shows what is stored, and `bookings` shows which writes reached
 * the service. The last step works on a second page of its own.
 */
import { deepEqual, equal, ok } from 'node:assert/strict';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const MODULE = 'Going/return bila invoice';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records, bookings } = service.live;
  // Counts the invoice writes that the service has recorded. Reading invoices uses GET and is left
  // out, so a lookup doesn't change the number.
  const written = () => bookings.filter(({ method, path }) => method === 'POST' && path.startsWith('/invoices/'));
  const page = await openApp({ size: 'desktop' });
  // These locators search again on each use, so they serve whichever leg has its form open.
  const form = { number: page.getByLabel('Invoice number'), amount: page.getByLabel(/^Amount \(TZS\)/) };
  const save = () => page.getByRole('button', { name: 'Save Invoice' }).click();
  const billFirstLeg = async (number: string, amount: string) => {
    await page.getByRole('button', { name: 'Create invoice for this route' }).first().click();
    await page.getByText('Invoice person (auto from truck)').waitFor();
    await form.number.fill(number);
    await form.amount.fill(amount);
    await save();
  };

  await step('a leg with a new invoice in dollars leaves the list', async () => {
    await signInAs(page, service, 'Admin');
    await page.getByText('Modules', { exact: true }).first().click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, MODULE);
    // The id is read once and kept. A locator for "the first row" would move on to the next leg as
    // soon as this one left the list, and its disappearance could never be seen.
    const id = await page.locator('[data-row]').first().getAttribute('data-row');
    const leg = page.locator(`[data-row="${id}"]`);
    await leg.getByRole('button', { name: 'Create invoice for this route' }).click();
    await leg.getByText('Invoice person (auto from truck)').waitFor();
    await leg.getByRole('button', { name: 'USD', exact: true }).click();
    await form.number.fill('N-1');
    await page.getByLabel(/^Amount \(USD\)/).fill('1000');
    // An invoice in dollars also needs its amount in shillings, so this first save is refused.
    await save();
    await answer(page, 'Missing details');
    await page.getByLabel(/^Amount \(TZS\) \*/).fill('2600000');
    await save();
    await answer(page, /^Customer/);
    await answer(page, /^Saved/);
    await leg.waitFor({ state: 'detached' });
    const invoice = records.invoices.find(({ route_id }) => route_id === id);
    // Both amounts are stored as typed: 1,000 dollars and 2,600,000 shillings.
    deepEqual([invoice?.invoice_number, invoice?.total_amount, invoice?.total_amount_usd], ['N-1', 2_600_000, 1000]);
  });

  await step('an invoice number that exists is refused, and the form keeps its entries', async () => {
    await page.getByRole('button', { name: 'Create invoice for this route' }).first().click();
    const person = page.getByText(/^(HARBO|QIM) [A-Z]+$/).last();
    const company = await person.textContent();
    // The number has to be taken from an invoice with the same `invoice_name` as the one shown in
    // the form, so that it counts as already used there.
    const taken = records.invoices.find(({ invoice_name }) => invoice_name === company)?.invoice_number ?? '';
    await form.number.fill(taken);
    await form.amount.fill('5000');
    await save();
    await answer(page, 'Invoice haiwezi kuundwa');
    equal(await form.number.inputValue(), taken);
    // The single write is the one from the first step, so the refused number was never sent as a
    // new invoice.
    equal(written().length, 1);
  });

  await step('an invoice with a lost answer is looked up, and a refusal is reported', async () => {
    // The form is still open with the amount 5000 from the step before, so only the number is
    // replaced. Each fault lasts for one POST, which gives every save below its own outcome.
    service.faults.add({ path: '/invoices', method: 'POST', fault: { kind: 'no connection' }, times: 1 });
    await form.number.fill('N-2');
    await save();
    await answer(page, 'Not confirmed');
    service.faults.add({
      path: '/invoices',
      method: 'POST',
      fault: { kind: 'refused write', message: 'Closed month.' },
      times: 1,
    });
    await save();
    await answer(page, 'Create invoice failed');
    await page.getByRole('alert').getByText('Closed month.').waitFor();
    // This time the invoice is stored and only the answer is lost, so the app has to look it up to
    // report "Saved".
    service.faults.add({ path: '/invoices', method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    await save();
    await answer(page, /^Customer/);
    await answer(page, /^Saved/);
    // After four attempts there must be exactly one N-2: the first two stored nothing, and the
    // last must not store it twice.
    equal(records.invoices.filter(({ invoice_number }) => invoice_number === 'N-2').length, 1);
  });

  await step("no invoice is created while the existing ones can't be loaded", async () => {
    // The app may repeat a failed request, so the fault covers up to 9 of them, and `clear()`
    // removes what is left.
    service.faults.add({ path: '/invoices', method: 'GET', fault: { kind: 'status', status: 500 }, times: 9 });
    const before = written().length;
    await billFirstLeg('N-3', '7000');
    // The `s` flag lets the dot match line breaks too, as the title and the text of the message
    // can be on separate lines.
    await answer(page, /^Create invoice failed.*Nothing was saved\./s);
    equal(written().length, before);
    service.faults.clear();
  });

  await step('several legs of a customer get invoices together, also on a phone', async () => {
    const phone = await openApp();
    await signInAs(phone, service, 'Admin');
    await openModule(phone, MODULE);
    const open = records.routes.filter(({ status, invoice_number }) => status === 'open' && !invoice_number);
    // Finds the first name that already occurred earlier. For A, B, A the third entry has place 2
    // but its first index is 0, so the customer is A, who has at least two legs.
    const customer = open.map((leg) => leg.customer_name).find((name, place, names) => names.indexOf(name) < place);
    ok(customer, 'No customer has two legs.');
    // The button's name contains this number, so the count must match what the filter shows.
    const legs = open.filter(({ customer_name }) => customer_name === customer).length;
    await phone.getByLabel(/^Chuja kwa mteja/).fill(customer);
    await phone.getByRole('button', { name: `Batch invoice — ${legs} routes (mteja mmoja)` }).click();
    await phone.getByLabel(/^Kiasi sawa kwa routes zote/).fill('900000');
    await phone.getByRole('button', { name: 'Weka kiasi hiki kwa routes zote' }).click();
    // The two numbers differ only in case, so the second may be treated as already used.
    for (const [place, number] of ['N-4', 'n-4'].entries()) {
      await phone.getByRole('checkbox').nth(place).click();
      await phone.getByLabel('Invoice number').nth(place).fill(number);
    }
    await phone.getByRole('button', { name: 'Post 2 invoices (ready only)' }).click();
    // Whether both, one or none of the numbers is accepted at first decides the title, so each of
    // the three is allowed.
    await phone.getByRole('dialog', { name: /^(Saved|Partial save|Namba za invoice)/ }).waitFor();
    const billed = records.invoices.filter(({ invoice_number }) => /^0?n-4$/i.test(invoice_number));
    // At least one invoice is required, because `every` is also true for an empty list. The
    // pattern accepts either case and a leading 0.
    ok(billed.length >= 1 && billed.every(({ total_amount }) => total_amount === 900_000));
  });
};

export default test;
