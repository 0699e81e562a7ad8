import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
const PAPERS = [
  { name: 'signed note.png', mimeType: 'image/png', buffer: PICTURE },
  { name: 'signed note.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4 signed') },
];

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const busy = records.trucks.find(({ open_trip_count }) => open_trip_count > 0);
  const free = records.trucks.find(({ open_trip_count, driver_id }) => !open_trip_count && !driver_id);
  const [relief, driver] = records.employees.filter(({ designation_name }) => designation_name === 'Driver').slice(-2);
  const busyDriver = records.trucks.find(({ open_trip_count }) => open_trip_count > 0)?.driver_name ?? '';
  const page = await openApp({ size: 'desktop' });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();

  await step('a truck can get a new trip only after the server has closed the old one', async () => {
    await signInAs(page, service, 'Admin');
    // The user can choose a truck before the trips have loaded.
    service.faults.add({ path: '/trips', method: 'GET', fault: { kind: 'slow', ms: 2000 }, times: 1 });
    await page.getByRole('menuitem', { name: 'Trips', exact: true }).click();
    await press('Create Trip');
    await pick(page, 'Truck', busy?.registration_number);
    await press('Close & select');
    await page.getByText('Complete every route of this trip first.').waitFor();
    await press('OK');
    equal(service.live.bookings.length, 0);
  });

  await step('a new trip is created once although the answer is lost', async () => {
    await pick(page, 'Truck', free?.registration_number);
    await pick(page, 'Driver', driver?.name);
    await page.getByLabel('Start date').fill('2026-03-02');
    service.faults.add({ method: 'POST', path: '/trips', fault: { kind: 'lost reply' }, times: 1 });
    await press('Save Trip');
    await page.getByText('Trip created successfully.').waitFor();
    await press('OK');
    equal(records.newTrips.length, 1);
    await press('Start Trip');
    await answer(page, 'Start Trip', 'Start Trip');
    await page.getByRole('button', { name: 'Complete Trip' }).waitFor();
  });

  await step('a changed driver is shown although the answer is lost', async () => {
    await press('Change Driver');
    await pick(page, 'Replacement driver', relief?.name);
    service.faults.add({ method: 'PUT', path: '/trips/change-driver', fault: { kind: 'lost reply' } });
    await press('Confirm driver change');
    await press('OK');
    service.faults.clear();
    await page.getByText(`Current driver: ${relief?.name}`).waitFor();
    await press('Cancel driver change');
  });

  await step('a driver with another open trip is moved only after a confirmation', async () => {
    await press('Change Driver');
    await pick(page, 'Replacement driver', busyDriver);
    await press('Confirm driver change');
    await page.getByText(/The current driver stays on this trip\.$/).waitFor();
    await page.getByLabel('Reason for replacement').fill('Sick leave');
    await agree(page, () => press('Review driver transfer'), { asks: 'Transfer driver', yes: 'Transfer both trips' });
    await page.getByText('Both trips stay open. Assignment history was kept for each trip.').waitFor();
    await press('OK');
    await page.getByText(`Current driver: ${busyDriver}`).waitFor();
  });

  await step("a trip can't be closed before its route", async () => {
    await press('Create Route');
    await pick(page, 'Customer', records.customers[0]?.customer_name);
    await page.getByLabel('Initial location').fill('Dar es Salaam');
    await page.getByLabel('Final location').fill('Lusaka');
    await page.getByLabel('Start date').fill('2026-03-02');
    await page.getByLabel('End date').fill('2026-02-09');
    await press('Save Route');
    await press('OK');
    await page.getByText('The end date is before the start date.').waitFor();
    await page.getByLabel('End date').fill('2026-03-09');
    await press('Save Route');
    await page.getByRole('button', { name: /Lusaka\. View details$/ }).click();
    await press('Start Route');
    await answer(page, 'Start Route', 'Start Route');
    await page.getByRole('button', { name: 'Complete Route' }).waitFor();
    await press('Complete Trip');
    await answer(page, 'Complete Trip', 'Complete Trip');
    await page.getByText('Complete every route of this trip first.').waitFor();
    await press('OK');
  });

  await step('a file that failed to upload is sent with the next press', async () => {
    for (const paper of PAPERS) {
      await page.getByLabel('Receiver identity').fill('Asha Mushi');
      await page.getByLabel('Received quantity').fill('1,250');
      service.faults.add({
        method: 'POST',
        path: '/delivery-evidence',
        fault: { kind: 'no connection' },
        times: 1,
        when: () => records.deliveryProofs.some(({ files }) => files.length === 0),
      });
      const choosing = page.waitForEvent('filechooser');
      await press('Save signature and file');
      await (await choosing).setFiles(paper);
      await page.getByRole('alert').last().waitFor();
      await press('Save signature and file');
      await page.getByText(`${paper.name} (${paper.buffer.length} bytes)`).waitFor();
    }
    deepEqual(
      records.deliveryProofs.map(({ receivedQuantity, files }) => [receivedQuantity, files.length]),
      PAPERS.map(() => [1250, 1]),
    );
    await press('View / print signed note.png');
    await page.getByRole('img', { name: 'signed note.png' }).waitFor();
  });

  await step('the trip is closed', async () => {
    await press('Complete Route');
    await answer(page, 'Complete Route', 'Complete Route');
    await page.getByRole('button', { name: 'Complete Route' }).waitFor({ state: 'detached' });
    await press('Complete Trip');
    await answer(page, 'Complete Trip', 'Complete Trip');
    await page.getByRole('button', { name: 'Complete Trip' }).waitFor({ state: 'detached' });
  });
};

async function pick(page: Page, label: string, text = ''): Promise<void> {
  const field = page.getByRole('combobox', { name: new RegExp(`^${label}`) });
  await field.fill(text);
  await page.getByRole('option').filter({ hasText: text }).first().click();
}

export default test;
