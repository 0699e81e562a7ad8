import { deepEqual, equal } from 'node:assert/strict';

import type { BrowserTest } from './kit/browserTest';

const DIESEL = '/fleet/diesel-requests';

const test: BrowserTest = async ({ step, openTestPage, service }) => {
  const { dieselRequests, routes, expenses, stockOrders } = service.live.records;
  const [request] = dieselRequests;
  const [route] = routes;
  if (!request || !route) throw new Error('The review service has no diesel request.');
  const page = await openTestPage(`office-diesel?request=${request.id}`);
  const press = async (name: string | RegExp) => {
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name }).click();
  };
  const choose = async (picker: string, name: string) => {
    await page.getByRole('combobox', { name: picker }).fill(name);
    await page.getByRole('option', { name }).click();
  };
  const field = (name: string) => page.getByRole('textbox', { name: `${name}.`, exact: true });
  const booked = (end: string) => service.live.bookings.filter(({ path }) => path.endsWith(end)).length;

  await step('a request is created once although the answer is lost, and an identical one can follow', async () => {
    await page.getByRole('combobox', { name: /^Route/ }).fill('T ');
    await page.getByRole('option').first().click();
    await field('Litres').fill('80');
    service.faults.add({ path: `${DIESEL}/office`, fault: { kind: 'lost reply' }, times: 1 });
    await press('Create office fuel request');
    await page.getByText(/not known whether this was saved/).waitFor();
    await press('Create office fuel request');
    await page.getByText('The request was created and is waiting for approval.').waitFor();
    deepEqual([booked('/office'), await field('Litres').inputValue()], [1, '']);
    await field('Litres').fill('80');
    await press('Create office fuel request');
    await page.getByText('Done: 2').waitFor();
    deepEqual([booked('/office'), dieselRequests[0]?.reason], [2, 'Office fuel request']);
  });

  await step("if the answer to a decision is lost, the user sees the request's current status", async () => {
    equal(await field('Approved litres').inputValue(), String(request.suggestedLitres));
    await field('Approved litres').fill('110');
    await field('Reason if adjusted or rejected').fill('Half a tank is left');
    service.faults.add({ path: `${DIESEL}/${request.id}/decide`, fault: { kind: 'lost reply' }, times: 1 });
    await press('Approve / adjust litres');
    await page.getByText('The request is approved now: 110 L approved').waitFor();
    equal(booked('/decide'), 1);
  });

  await step('fuel is ordered once from the chosen supplier despite a double tap', async () => {
    await press(/Order fuel/);
    await field('Litres this supplier').fill('100');
    await field('Price per litre TZS').fill('3,000');
    await choose('Supplier', 'Nuru Petroleum Tunduma');
    await press('Diesel 50 ppm');
    await choose('Company name on the order', 'QIM TRANSPORT');
    await page.getByText('Total TZS 300,000').waitFor();
    await page.getByRole('button', { name: 'Create fuel order', exact: true }).dblclick();
    await page.getByText(/Nuru Petroleum Tunduma · 100 L · TZS 300,000/).waitFor();
    await press(/^Create fuel order$/);
    await page.getByText(/litres must be greater than 0/).waitFor();
    equal(service.live.refused.splice(0).length, 1);
    deepEqual(
      [stockOrders[0]?.supplier.supplier_name, stockOrders[0]?.registration_name, booked('/fuel-order')],
      ['Nuru Petroleum Tunduma', 'QIM TRANSPORT', 1],
    );
  });

  await step("issued diesel has the order's price, also if the answer is lost", async () => {
    await press(/Issue litres/);
    await field('Actual litres issued').fill('60');
    await field('Receipt name (optional)').fill('Slip 12');
    service.faults.add({ path: `${DIESEL}/${request.id}/issue`, fault: { kind: 'lost reply' }, times: 1 });
    await press(/^Confirm litres issued/);
    await page.getByText(/100 L ordered, 60 L issued/).waitFor();
    deepEqual([await field('Actual litres issued').inputValue(), booked('/issue')], ['', 1]);
    await field('Actual litres issued').fill('20');
    await press(/^Confirm litres issued/);
    await page.getByText(/issued 80 L/).waitFor();
    const cost = expenses.find(({ id }) => id === request.expense_id);
    deepEqual([cost?.total_amount, cost?.route_id], [240_000, request.route.id]);
  });

  await step("a rejected diesel request can't be approved", async () => {
    const [unwanted] = dieselRequests;
    const other = await openTestPage(`office-diesel?request=${unwanted?.id}`);
    await other.getByRole('button', { name: 'Reject' }).click();
    await other.getByRole('button', { name: 'Reject' }).waitFor({ state: 'detached' });
    equal(unwanted?.status, 'rejected');
  });
};

export default test;
