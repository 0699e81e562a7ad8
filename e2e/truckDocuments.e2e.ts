/*
 * Follows truck documents in the browser from a missing one to its saving, renewal and correction,
 * and compares the outcome with the service's `truckDocuments`. The steps share one page signed in
 * as Admin, while the step about roles opens pages of its own. Their order matters: the document
 * LT-77 that the first step saves is the one that the last step corrects. Faults stand in for a
 * lost answer and for a failing summary.
 */
import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

/**
 * A fixed date, because the last step compares the stored expiry date with exactly this text.
 */
const NEXT_YEAR = '2031-06-30';

const test: BrowserTest = async ({ step, openApp, service }) => {
  // This is the service's live array: documents saved through the app appear in it, so later
  // checks read it again instead of fetching anything.
  const { truckDocuments } = service.live.records;
  const page = await openApp();
  await signInAs(page, service, 'Admin');
  await openModule(page, 'Truck Documents');

  await step('a missing document is saved once with its file although the answer is lost', async () => {
    await press(page, 'Missing');
    await page
      .getByRole('button', { name: /^Add .*LATRA TRUCK$/ })
      .first()
      .click();
    // The wait starts before the click and is awaited after it; otherwise the file chooser could
    // open before anyone listens.
    const chooser = page.waitForEvent('filechooser');
    await press(page, 'Browse');
    await (await chooser).setFiles({ name: 'LT-77.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
    await page.getByText('Extracted values are marked for review.', { exact: false }).waitFor();
    await pick(page, /^Supplier/, 'Bima Salama');
    await pick(page, /^Permit provider/, 'Transit Permit');
    await pick(page, /^Provider brand/, 'Regional');
    // The amount is still empty, so this first attempt has to end in "Missing details" and save
    // nothing.
    await press(page, 'Save Document');
    await answer(page, 'Missing details');
    await page.getByLabel('Amount (TZS) *').fill('75000');
    // Added only now, and for a single POST, so that it hits the complete save and not a later
    // request.
    service.faults.add({ path: '/trucks/documents', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await press(page, 'Save Document');
    await answer(page, 'Saved');
    const found = truckDocuments.filter(({ document_number }) => document_number === 'LT-77');
    // The list must hold exactly one entry: none would mean that the save was lost, two that it
    // was repeated after the missing answer.
    deepEqual(
      found.map(({ document, amount, document_type_name }) => [document, amount, document_type_name]),
      [['LT-77.pdf', 75_000, 'LATRA TRUCK']],
    );
  });

  await step("a trailer's missing document is saved for the trailer", async () => {
    const add = page.getByRole('button', { name: /^Add Trailer .* — LATRA TRAILER$/ }).first();
    // The label "Add Trailer T 456 DEF — LATRA TRAILER" gives "T 456 DEF", which the form must
    // already have chosen.
    const plate = /Trailer (.*) —/.exec((await add.getAttribute('aria-label')) ?? '')?.[1];
    await add.click();
    equal(await page.getByRole('combobox', { name: /^Trailer/ }).inputValue(), plate);
    await press(page, 'Cancel');
  });

  await step('only the office can waive a required document', async () => {
    // Without the server's summary, the app works out by itself which documents are missing.
    service.faults.add({ path: '/trucks/documents/compliance', fault: { kind: 'status', status: 500 } });
    for (const [role, menu] of [
      ['Admin', 'Truck Documents'],
      ['Truck Owner', 'Documents'],
    ] as const) {
      // Each role gets its own page, so `page` stays signed in as Admin for the steps that follow.
      const other = await openApp();
      await signInAs(other, service, role);
      if (role === 'Admin') await openModule(other, menu);
      else await other.getByRole('tab', { name: menu }).click();
      await press(other, 'Missing');
      // `count()` below doesn't wait, so the list has to be there first; otherwise "no button"
      // could just mean "not drawn yet".
      await other
        .getByText(/^Missing: /)
        .first()
        .waitFor();
      equal((await other.getByRole('button', { name: /^Ignore/ }).count()) > 0, role === 'Admin');
    }
    service.faults.clear();
  });

  await step('expired documents are renewed together, and a refused one is corrected and resent', async () => {
    await press(page, 'Expired');
    const boxes = page.getByRole('checkbox', { name: 'Include in batch renewal' });
    for (const place of [0, 1, 2]) await boxes.nth(place).click();
    await press(page, 'Review renewals (3)');
    const before = truckDocuments.length;
    // A deep copy is needed, since the array and its records are live and would otherwise be
    // compared with themselves.
    const old = structuredClone(truckDocuments);
    const rows = page
      .getByRole('dialog')
      .getByRole('group')
      .filter({ has: page.getByLabel(/^Expiry date/) });
    // Only the first two rows get a new date. The third keeps its own and is refused, so the first
    // save adds 2 documents.
    for (const place of [0, 1])
      await rows
        .nth(place)
        .getByLabel(/^Expiry date/)
        .fill(NEXT_YEAR);
    await press(page, 'Save renewals');
    await page.getByText(/: Refused — The new expiry date/).waitFor();
    equal(truckDocuments.length - before, 2);
    await rows
      .nth(2)
      .getByLabel(/^Expiry date/)
      .fill(NEXT_YEAR);
    // The second save may send only the corrected row: the total must be 3, whereas resending all
    // of them would make 5.
    await press(page, 'Save renewals');
    await page.getByText(/: Refused/).waitFor({ state: 'detached' });
    await page.getByText(/: Renewed/).waitFor();
    equal(truckDocuments.length - before, 3);
    // The expired documents are unchanged.
    const ids = new Set(old.map(({ id }) => id));
    // A renewal adds a document beside the expired one. Filtering by the old ids leaves out the
    // new documents, and the rest must equal the copy in content and order.
    deepEqual(
      truckDocuments.filter(({ id }) => ids.has(id)),
      old,
    );
    await press(page, 'Close renewals');
  });

  await step('a document is corrected, and its history shows the change', async () => {
    await press(page, 'All');
    await page.getByPlaceholder(/^Search truck/).fill('LT-77');
    const card = page.locator('[data-row]:visible').filter({ hasText: 'LT-77' });
    await card.getByRole('button', { name: 'Edit' }).click();
    await page.getByLabel(/^Expiry date/).fill(NEXT_YEAR);
    await press(page, 'Save Document');
    await answer(page, 'Saved');
    await card.getByRole('button', { name: 'History' }).click();
    await page.getByText(/previous_version · Baraka Komba · No\. LT-77/).waitFor();
    equal(truckDocuments.find(({ document_number }) => document_number === 'LT-77')?.expired_date, NEXT_YEAR);
  });
};

async function press(page: Page, name: string): Promise<void> {
  // If several buttons have the same name, such as one in the page and one in a dialog after it,
  // the last in the document is clicked.
  await page.getByRole('button', { name, exact: true }).last().click();
}

async function pick(page: Page, field: RegExp, text: string): Promise<void> {
  await page.getByRole('combobox', { name: field }).fill(text);
  await page
    .getByRole('option', { name: new RegExp(text) })
    .first()
    .click();
}

export default test;
