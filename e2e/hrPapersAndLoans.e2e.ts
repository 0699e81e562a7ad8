import { deepEqual, equal, ok } from 'node:assert/strict';
import { read, utils, write } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const PDF = Buffer.from('%PDF-1.4\n%%EOF');
/** A JPEG of 7 MB, as a good camera makes it. */
const PHOTO = Buffer.concat([Buffer.from([0xff, 0xd8, 0xff, 0xe0]), Buffer.alloc(7_000_000, 7)]);
const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, accounts, bankAccounts, bankLines } = service.live.records;
  const loseReply = (path: string) =>
    service.faults.add({ method: 'POST', path, fault: { kind: 'lost reply' }, times: 1 });
  const press = async (page: Page, name: string | RegExp) => {
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name, exact: true }).first().click();
  };
  const openHr = async (page: Page, tab: string) => {
    await signInAs(page, service, 'HR Manager');
    await page.getByText('Pay salaries').first().click();
    if (['Documents', 'Import'].includes(tab)) await press(page, 'Advanced');
    await press(page, tab);
  };
  const select = async (page: Page, employee: { readonly employee_code: string; readonly full_name: string }) => {
    await page.getByRole('searchbox', { name: /^Search (for another )?employee/ }).fill(employee.employee_code);
    await press(page, employee.full_name);
    await page.getByRole('button', { name: `Selected · ${employee.full_name}` }).waitFor();
  };
  const pick = async (page: Page, button: string, name: string, buffer: Buffer, mimeType = '') => {
    const chooser = page.waitForEvent('filechooser');
    await press(page, button);
    await (await chooser).setFiles({ name, mimeType, buffer });
  };
  const account = accounts.find(({ role_name }) => role_name === 'Employee');
  const own = hr.employees.find(({ user_id }) => user_id === account?.id);
  const hasGroup = (id: string) => hr.groups.some((group) => group.members.some(({ employeeId }) => employeeId === id));
  const helper = hr.employees.find(({ id }) => hasGroup(id) && !hr.loans.some(({ employeeId }) => employeeId === id));
  if (!own || !helper) throw new Error('The review service has too few employees.');

  await step('a document is saved once for the right employee, who finds it under My HR', async () => {
    const page = await openApp();
    await openHr(page, 'Documents');
    await pick(page, 'Choose PDF or photo', 'notes.txt', Buffer.from('Kazi'), 'text/plain');
    await page.getByText('notes.txt is neither a PDF nor a photo. Choose another file.').waitFor();
    await pick(page, 'Choose PDF or photo', 'CONTRACT.PDF', PDF);
    await page.getByText('CONTRACT.PDF · application/pdf').waitFor();
    // A file that was chosen before any employee belongs to the first employee selected afterwards.
    await select(page, helper);
    await page.getByText('CONTRACT.PDF · application/pdf').waitFor();
    await select(page, own);
    await page.getByText('No file selected.').waitFor();
    await expectAccessible(page);

    await press(page, 'Driving licence');
    await press(page, 'Hidden from the employee');
    await pick(page, 'Photo library', 'licence.jpg', PHOTO, 'image/jpeg');
    await page.getByText('licence.jpg · image/jpeg').waitFor();
    loseReply('/hr/documents/upload');
    await press(page, 'Upload private file');
    await page.getByText(/not known whether this was saved/).waitFor();
    await press(page, 'Upload private file');
    await page.getByText('Saved · licence.jpg · image/jpeg').waitFor();
    const saved = hr.papers.filter(({ name }) => ['licence.jpg', 'CONTRACT.PDF'].includes(name));
    deepEqual(
      saved.map((paper) => [paper.employeeId, paper.type, paper.isVisible, paper.content.length]),
      [[own.id, 'driving_licence', true, PHOTO.length]],
    );
    await page.close();

    const theirs = await openApp();
    await signInAs(theirs, service, 'Employee');
    await theirs.getByRole('group', { name: 'My documents' }).getByText('driving licence').waitFor();
    await theirs.close();
  });

  await step('a loan is approved and paid out in cash, once each', async () => {
    const page = await openApp({ size: 'desktop' });
    await openHr(page, 'Mikopo');
    await select(page, helper);
    const amount = page.getByRole('textbox', { name: 'New loan amount' });
    await amount.fill('240000');
    await press(page, 'Approve loan');
    await page.getByText('Enter the monthly deduction.').waitFor();
    await page.getByRole('textbox', { name: 'New monthly deduction' }).fill('40000');
    await press(page, 'Approve loan');
    await page.getByText('Select the truck for this loan, then approve again.').waitFor();
    const truck = page.getByRole('group', { name: 'Truck', exact: true }).getByRole('button').first();
    const plate = (await truck.textContent())?.split(' · ')[0];
    await truck.click();
    loseReply('/hr/loans/additional');
    await press(page, 'Approve loan');
    await page.getByText(/^We're not sure whether this was saved\. Check the loan account/).waitFor();
    await press(page, 'Approve loan');
    await page.getByText(`Loan approved and linked to ${plate}.`).waitFor();
    equal(await amount.inputValue(), '');
    const loans = hr.loans.filter(({ employeeId }) => employeeId === helper.id);
    deepEqual(
      loans.map((loan) => [loan.approved, loan.monthlyDeduction, loan.disbursedOn]),
      [[240_000, 40_000, null]],
    );
    await expectAccessible(page);

    // The loan belongs to the first employee only, and can still be paid out there.
    await select(page, own);
    await page.getByText('Loan account').waitFor();
    equal(await page.getByRole('button', { name: 'Record disbursement' }).count(), 0);
    await select(page, helper);
    await press(page, 'Record disbursement');
    await page.getByText(/^Choose the bank, cash, or supplier/).waitFor();
    await press(page, 'Cash');
    const cash = bankAccounts.find(({ account_name }) => account_name === 'Petty cash Dar es Salaam');
    await page.getByRole('combobox', { name: 'Cash account' }).fill('Petty cash Dar');
    await page.getByText('Petty cash Dar es Salaam').first().click();
    await page.getByRole('heading', { name: 'Selected account' }).waitFor();
    const path = `/hr/loans/${loans[0]?.id}/disburse`;
    service.faults.add({ method: 'POST', path, fault: { kind: 'lost reply' }, times: 1 });
    service.faults.add({
      method: 'GET',
      path: `/hr/employees/${helper.id}/loan-account`,
      fault: { kind: 'status', status: 500 },
      times: 1,
    });
    await page.getByRole('button', { name: 'Record disbursement' }).dblclick();
    await page.getByText(/couldn't load the loan account/).waitFor();
    await press(page, 'Record disbursement');
    await page.getByRole('button', { name: 'Record disbursement' }).waitFor({ state: 'detached' });
    const paid = bankLines.filter(({ recipient }) => recipient === 'Loans');
    deepEqual(
      paid.map((line) => [line.account_id, line.amount]),
      [[cash?.id, 240_000]],
    );
    await page.close();
  });

  await step("HR saves an employee's photo and documents, and changes a salary deduction", async () => {
    const page = await openApp({ size: 'desktop' });
    await openHr(page, 'Wafanyakazi');
    await page.getByPlaceholder('Search name, code, truck, or group').fill(own.employee_code);
    await press(page, `More actions, ${own.full_name}`);
    await page.getByText('Documents', { exact: true }).last().click();
    await pick(page, 'Add photo', 'face.jpg', PHOTO, 'image/jpeg');
    await page
      .getByRole('img', { name: `Photo of ${own.full_name}` })
      .first()
      .waitFor();
    const [tab] = await Promise.all([page.waitForEvent('popup'), press(page, 'View licence.jpg')]);
    await tab.waitForURL(/^blob:/);
    await tab.close();
    await agree(page, () => press(page, 'Delete licence.jpg'), { asks: "You can't undo this", yes: 'Delete' });
    await page.getByText('licence.jpg was deleted.').first().waitFor();
    ok(!hr.papers.some(({ name }) => name === 'licence.jpg'));
    await expectAccessible(page);
    await pick(page, 'Choose PDF or photo', 'contract.pdf', PDF);
    service.faults.add({ method: 'POST', path: '/hr/documents/upload', fault: { kind: 'held' } });
    await press(page, 'Save document');
    // The upload goes on, so the window closes without a question.
    await page.getByRole('button', { name: 'Back to employees' }).click();
    await page.getByRole('button', { name: 'Save document' }).waitFor({ state: 'detached' });
    service.faults.clear();
    await page.getByText(`Saved contract.pdf for ${own.full_name}.`).waitFor();

    const [loan] = hr.loans.filter(({ employeeId }) => employeeId === own.id);
    if (!loan) throw new Error('The employee has no loan.');
    const other = { ...loan, id: 'another loan' };
    hr.loans.push(other);
    await press(page, `Fungua taarifa, ${own.full_name}`);
    await page.getByRole('tab', { name: 'Deductions & Loans' }).click();
    await page.getByRole('button', { name: 'Change repayment method' }).last().click();
    await press(page, 'Per Trip');
    await page.getByRole('textbox', { name: 'Per Trip deduction (TZS)' }).fill('15000');
    await press(page, 'Approve repayment method');
    await page
      .getByText(/^Repayment method approved: Per Trip from/)
      .first()
      .waitFor();
    deepEqual([loan.perTripAmount, other.perTripAmount], [undefined, 15_000]);
    const before = own.paysNssf;
    await press(page, `${before ? 'Do not deduct' : 'Deduct'} NSSF for ${own.full_name}`);
    await page
      .getByText(/Saved payroll was not changed\.$/)
      .first()
      .waitFor();
    equal(own.paysNssf, !before);
    await page.close();
  });

  await step('new employees are imported from a workbook without duplicates', async () => {
    const page = await openApp();
    await openHr(page, 'Import');
    const [file] = await Promise.all([page.waitForEvent('download'), press(page, 'Download employee template')]);
    const { Sheets, SheetNames } = read(await file.path(), { type: 'file' });
    const [columns] = utils.sheet_to_json<string[]>(Sheets[SheetNames[0] ?? ''] ?? {}, { header: 1 });
    const workbook = (...names: readonly string[]): Buffer => {
      const book = utils.book_new();
      utils.book_append_sheet(book, utils.aoa_to_sheet([columns ?? [], ...names.map((name) => [name, '', 'Driver'])]));
      return write(book, { type: 'buffer', bookType: 'xlsx' });
    };
    const named = () => hr.employees.filter(({ full_name }) => /^Mgeni /.test(full_name)).length;
    await pick(page, 'Check employee workbook', 'staff.xls', PDF);
    await page.getByText('Choose an Excel .xlsx file.').waitFor();
    await pick(page, 'Check employee workbook', 'Staff.XLSX', workbook('Mgeni Mmoja', ''), WORKBOOK);
    await page.getByText('Employee workbook checked. Nobody was created.').waitFor();
    const create = page.getByRole('button', { name: 'Create employees' });
    await page.getByText('Full name is required.', { exact: true }).waitFor();
    ok(await create.isDisabled());

    const staff = workbook('Mgeni Mmoja', 'Mgeni Wapili');
    await pick(page, 'Check employee workbook', 'Staff.xlsx', staff, WORKBOOK);
    await page.getByText(/Row 3: Mgeni Wapili/).waitFor();
    await expectAccessible(page);
    loseReply('/hr/employees/onboarding/approve');
    await create.click();
    await page.getByText(/^We're not sure whether the employees were created\./).waitFor();
    await create.waitFor({ state: 'detached' });
    equal(named(), 2);

    // The app asks before it creates employees whose names already exist.
    const more = workbook('Mgeni Mmoja', 'Mgeni  wapili', 'Mgeni Watatu', 'mgeni watatu');
    await pick(page, 'Check employee workbook', 'Staff.xlsx', more, WORKBOOK);
    await create.click();
    await page
      .getByText(
        /^These names already exist: Mgeni Mmoja \(HB-\d+\), Mgeni {1,2}wapili \(HB-\d+\), mgeni watatu \(Row 4\)\./,
      )
      .waitFor();
    await press(page, 'No');
    equal(named(), 2);
    await press(page, 'Remove them all');
    await page.getByText(/^3 rows removed\./).waitFor();
    await create.click();
    await page.getByText(/^Created Mgeni Watatu HB-\d+\./).waitFor();
    equal(named(), 3);
    await page.close();
  });
};

export default test;
