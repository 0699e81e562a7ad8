import { deepEqual, equal, ok } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { openModule } from '../test/browser/openModule';
import { fillSignIn, signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';
import { untilStored } from './kit/untilStored';

const FAULT = 'Tairi la nyuma limepasuka';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const { maintenance, deliveryProofs } = records;
  const page = await openApp();
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: -6.79, longitude: 39.21, accuracy: 12 });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const photograph = async (name: string, photo: Buffer) => {
    const chooser = page.waitForEvent('filechooser');
    await press(name);
    await (await chooser).setFiles({ name: 'IMG_1.jpg', mimeType: 'image/jpeg', buffer: photo });
  };
  const openBreakdowns = async () => {
    const breakdowns = page.getByRole('button', { name: 'Hitilafu', exact: true }).last();
    const tile = page.getByRole('button', { name: 'Service', exact: true }).last();
    await tile.waitFor();
    // The tiles move while the home screen loads, and a tap can miss them. So we tap until the menu opens.
    await until(async () => {
      if (await breakdowns.isVisible()) return true;
      await tile.click({ timeout: 5000 }).catch(() => {});
      return false;
    });
    await breakdowns.click();
  };

  service.faults.add({ path: '/trips/drivers/me', fault: { kind: 'no connection' } });
  await signInAs(page, service, 'Driver');

  await step('a breakdown can be described without a connection', async () => {
    service.faults.add({ fault: { kind: 'no connection' } });
    await page.reload();
    await openBreakdowns();
    await page.getByRole('dialog').getByRole('button', { name: 'Retry' }).first().waitFor();
    await page.getByLabel('Short description').fill(FAULT);
    await press('Capture current location / Pata mahali');
    await page.getByText('GPS location captured').waitFor();
    await press('Send report / Tuma ripoti');
    await page.getByText("your trip hasn't loaded yet", { exact: false }).waitFor();
    service.faults.clear();
    await page.getByRole('dialog').getByRole('button', { name: 'Retry' }).first().click();
    await page.getByText(/^Truck T .* · Trip \d/).waitFor();
    await until(async () => (await page.getByLabel('Short description').inputValue()) === FAULT);
  });

  await step('the breakdown arrives once with its photo, although the app was closed while sending', async () => {
    await press('Tyre / Tairi');
    await photograph('Add photo / Piga picha', await photoOf(page, 'A tyre'));
    await page.getByText('1 photo(s).').waitFor();
    service.faults.add({ method: 'POST', path: '/fleet/faults', fault: { kind: 'no answer' }, times: 1 });
    await press('Send report / Tuma ripoti');
    await until(() => maintenance.breakdowns[0]?.description === FAULT);
    await page.reload();
    await openBreakdowns();
    await page.getByRole('group', { name: /Tyre · Mpya/ }).waitFor();
    await until(() => maintenance.breakdowns[0]?.photos.length === 1);
    equal(maintenance.breakdowns.filter(({ description }) => description === FAULT).length, 1);
    equal(maintenance.breakdowns[0]?.location?.mapUrl.endsWith('-6.79,39.21'), true);
  });

  await step('the office tells the driver to wait, and has the truck repaired', async () => {
    const office = await openApp();
    await signInAs(office, service, 'Maintenance Officer');
    await openModule(office, 'Maintenance, service & tyres');
    await office.getByRole('button', { name: 'Faults', exact: true }).last().click();
    const card = office.getByRole('group', { name: /^T 504 DWS|Mpya/ }).filter({ hasText: FAULT });
    await card.getByLabel('Type a message / Andika').fill(' ');
    ok(await card.getByRole('button', { name: 'Send / Tuma' }).isDisabled());
    await card.getByLabel('Type a message / Andika').fill('Fundi yuko njiani');
    service.faults.add({ method: 'POST', path: '/fleet/faults', fault: { kind: 'lost reply' }, times: 1 });
    await card.getByRole('button', { name: /^Do not drive/ }).click();
    await card.getByText('Usiongoze', { exact: false }).waitFor();
    await card.getByLabel('Update or repair details').fill('New tyre fitted');
    await card.getByRole('button', { name: /^Work completed/ }).click();
    await until(() => maintenance.breakdowns[0]?.status === 'awaiting_driver');
    deepEqual(
      maintenance.breakdowns[0]?.messages.map(({ kind, body }) => [kind, body]),
      [['do_not_drive', 'Fundi yuko njiani']],
    );
  });

  await step("the driver reads the office's message and confirms the repair", async () => {
    await page.reload();
    await openBreakdowns();
    await page.getByText('Do not drive / Wait for assistance.', { exact: true }).waitFor();
    await press('View report / Angalia ripoti');
    await page.getByText('Fundi yuko njiani').waitFor();
    await press('Confirm resolved / Thibitisha');
    await page.getByRole('group', { name: /Imetatuliwa/ }).waitFor();
    equal(maintenance.breakdowns[0]?.status, 'resolved');
    await press('Back / Rudi');
  });

  await step('a list of service jobs is sent once', async () => {
    await press('Orodha ya service');
    for (const job of ['Engine oil', 'Wipers']) {
      if (job === 'Wipers') await press('Urgent / Haraka');
      await page.getByLabel('Short description / Maelezo mafupi').fill(job);
      service.faults.add({ method: 'POST', path: '/fleet/service-requests', fault: { kind: 'lost reply' }, times: 1 });
      await press('Add item / Ongeza kazi');
      await page.getByRole('group', { name: new RegExp(job) }).waitFor();
    }
    service.faults.add({ method: 'POST', path: '/fleet/service-requests', fault: { kind: 'lost reply' }, times: 1 });
    await press('Tuma ombi moja');
    await page.getByText(/^This request has already been sent|^Ombi hili limeshatumwa/).waitFor();
    const [request, ...others] = maintenance.serviceRequests;
    deepEqual(
      request?.jobs.map(({ description, urgency }) => [description, urgency]),
      [
        ['Engine oil', 'normal'],
        ['Wipers', 'urgent'],
      ],
    );
    deepEqual(others, []);
    ok(request?.submittedAt);
    await press('Back / Rudi');

    // The mechanic marks both jobs as done, but the driver accepts only one.
    for (const job of request?.jobs ?? []) job.step = 'work_completed';
    await press('Orodha ya service');
    await page.getByRole('button', { name: /^T .* · submitted/ }).click();
    const wipers = page.getByRole('group', { name: /Wipers/ });
    await wipers.getByLabel('Why it is not fixed').fill('They scratch');
    await wipers.getByRole('button', { name: /^Not fixed/ }).click();
    await wipers.getByText(/^In progress/).waitFor();
    await page
      .getByRole('group', { name: /Engine oil/ })
      .getByRole('button', { name: /^Checked/ })
      .click();
    await until(() => request?.jobs[0]?.step === 'driver_confirmed');
    equal(request?.jobs[1]?.step, 'assigned_in_progress');
    await press('Back / Rudi');
    await press('Back / Rudi');
  });

  await step("the driver's location is sent once", async () => {
    await press('Tuma mahali');
    await page.getByRole('group', { name: 'Pin' }).getByText('Ubungo, Dar es Salaam').waitFor();
    await page.getByLabel('Landmark').fill('Behind the weighbridge');
    const before = maintenance.shares.length;
    service.faults.add({ method: 'POST', path: '/trips/location-shares', fault: { kind: 'lost reply' }, times: 1 });
    await press('Send location');
    await page.getByText('Sent', { exact: true }).waitFor();
    deepEqual([maintenance.shares.length, maintenance.shares[0]?.landmark], [before + 1, 'Behind the weighbridge']);
    await press('Back / Rudi');
  });

  await step('delivery documents go to the current leg, although the phone still had the previous one', async () => {
    const truck = records.trucks.find(({ driver_id }) => driver_id === accountWithRole(records.accounts, 'Driver').id);
    const isNext = ({ truck_id, status }: (typeof records.routes)[number]) =>
      truck_id === truck?.id && status !== 'closed';
    const place = records.routes.findLastIndex(isNext);
    const leg = records.routes[place];
    if (!leg) throw new Error('The driver has no leg.');
    records.routes[place] = { ...leg, status: 'closed' };
    service.faults.add({ path: '/trips/drivers/me', fault: { kind: 'slow', ms: 2_000 } });
    await page.reload();
    await press('Stakabadhi');
    const papers = page.getByRole('dialog', { name: 'Stakabadhi' });
    await papers.getByText(`${leg.final_location} → ${leg.initial_location}`, { exact: false }).waitFor();
    service.faults.clear();
    await press('Back / Rudi');
  });

  await step("unsent pages stay on the phone, and another driver doesn't see the drafts", async () => {
    await press('Stakabadhi');
    const photo = await photoOf(page, 'Delivery note');
    for (let number = 1; number <= 4; number += 1) {
      await photograph(number === 1 ? 'Scan / Piga picha' : 'Add page / Ongeza ukurasa', photo);
      await page.getByText('Kata picha').waitFor();
      if (number === 1) {
        await checkCropButtonOnSmallPhone(page);
        await page.keyboard.press('Escape');
        await answer(page, 'Delete from this phone?', 'Cancel');
      }
      await press('Save page / Hifadhi ukurasa');
      const shown = page.getByRole('group', { name: `Draft page ${number}` });
      // Page 4 gets the kind of page 3 ("fuel") by default.
      if (number === 3) await shown.getByRole('button', { name: 'fuel' }).click();
      else await shown.waitFor();
    }
    let arrived = 0;
    service.faults.add({
      method: 'POST',
      path: '/delivery-evidence',
      fault: { kind: 'no answer' },
      // Answers only the first two requests: the record and its first page.
      when() {
        arrived += 1;
        return arrived > 2;
      },
    });
    await press('Upload to trip / Pakia kwenye safari');
    await until(() => deliveryProofs[0]?.files.length === 2);
    await page.reload();
    service.faults.clear();
    await openBreakdowns();
    await page.getByLabel('Short description').fill('Breki zinalia');
    await untilStored(page, 'Breki zinalia');
    await press('Back / Rudi');
    await press('Back / Rudi');

    const next = accountWithRole(records.accounts, 'Employee');
    Object.assign(next, { role_name: 'Driver', role_names: ['Driver'] });
    await page.getByRole('tab', { name: 'More' }).click();
    await press('Account');
    await press('Log out');
    await fillSignIn(page, next.email);
    await openBreakdowns();
    await page.getByLabel('Short description').waitFor();
    equal(await page.getByLabel('Short description').inputValue(), '');
    await press('Back / Rudi');
    await press('Back / Rudi');
  });

  await step('all pages arrive once the office accepts them, each kind in its own record', async () => {
    const place = records.routes.findIndex(({ id }) => id === deliveryProofs[0]?.route_id);
    const leg = records.routes[place];
    if (!leg) throw new Error('The pages went to no leg.');
    records.routes[place] = { ...leg, status: 'closed' };
    await page.getByRole('button', { name: /^Pages that haven't reached the office: 4/ }).click();
    await page.getByText('Take the papers to the office instead.', { exact: false }).waitFor();
    records.routes[place] = leg;
    await press('Back / Rudi');
    await press('Stakabadhi');
    await press('Upload to trip / Pakia kwenye safari');
    await page.getByText('Uploaded 4 page(s) to this trip.', { exact: false }).waitFor();
    deepEqual(
      deliveryProofs.map(({ files }) => files.map(({ originalFilename }) => originalFilename)),
      [
        ['delivery_note_pod-1.jpg', 'delivery_note_pod-2.jpg'],
        ['fuel-1.jpg', 'fuel-2.jpg'],
      ],
    );
    ok(deliveryProofs[0]?.files.every(({ byteSize }) => byteSize > 50_000 && byteSize < 900_000));
  });
};

/** Without the button, no page could be saved. */
async function checkCropButtonOnSmallPhone(page: Page): Promise<void> {
  const usual = page.viewportSize();
  const small = { width: 360, height: 420 };
  await page.setViewportSize(small);
  const button = page.getByRole('button', { name: 'Save page / Hifadhi ukurasa' });
  await until(async () => {
    const box = await button.boundingBox();
    return box !== null && box.y + box.height <= small.height;
  });
  if (usual) await page.setViewportSize(usual);
}

/** Draws a document on a table, as large as a phone's photo. */
async function photoOf(page: Page, words: string): Promise<Buffer> {
  const address = await page.evaluate((line) => {
    const canvas = document.createElement('canvas');
    canvas.width = 3000;
    canvas.height = 4000;
    const context = canvas.getContext('2d');
    if (!context) return '';
    context.fillStyle = '#6B5A45';
    context.fillRect(0, 0, 3000, 4000);
    context.fillStyle = '#FBF8EE';
    context.fillRect(260, 340, 2480, 2840);
    context.fillStyle = '#222222';
    context.font = '70px sans-serif';
    for (let top = 480; top < 3100; top += 90) context.fillText(`${line} received in good order ${top}`, 360, top);
    return canvas.toDataURL('image/jpeg', 0.9);
  }, words);
  return Buffer.from(address.split(',')[1] ?? '', 'base64');
}

export default test;
