/*
 * Tests the draft check, the way from a server reply through readEmployee to the save payload, and
 * the text about a status change.
 */
import { employeeFieldError } from './employeeChecks';
import { EMPTY_EMPLOYEE_DRAFT, employeeSavePayload, employmentStatusEffect, readEmployee } from './employeeRecord';

const PERSON = { ...EMPTY_EMPLOYEE_DRAFT, full_name: 'Asha Mushi' };

// Each row overrides a few fields of PERSON. The first has two faults and expects the name, which
// is checked first. An undefined field means no fault.
it.each([
  [{ full_name: ' ', email: 'no' }, 'full_name'],
  [{ email: 'asha@harbo' }, 'email'],
  [{ phone: '+255 7' }, 'phone'],
  [{ phone: '0712 345 678', joined_on: '2026-02-29' }, 'joined_on'],
  [{ payout_method: 'bank', bank_name: 'CRDB' }, 'bank_account_holder'],
  [
    { payout_method: 'mobile_money', mobile_provider: 'M-Pesa', mobile_recipient_name: 'Asha', mobile_phone: '0712' },
    'mobile_phone',
  ],
  [{ payout_method: 'cash', bank_account: '' }, undefined],
] as const)('finds the first thing to mend in %j', (typed, field) => {
  expect(employeeFieldError({ ...PERSON, ...typed })?.field).toBe(field);
});

it('sends the details of the chosen payout method alone, and nothing that only the account has', () => {
  const record = readEmployee({
    full_name: 'Asha ',
    employment_status: '',
    joined_on: '2026-03-01T00:00:00Z',
    payout_method: 'BANK',
    bank_account: '0151',
    user_label: 'Asha M.',
  });
  // "BANK" isn't accepted as a method. The empty status stays empty, since only a missing or null
  // one is read as active.
  expect(record).toMatchObject({ payout_method: '', employment_status: '', joined_on: '2026-03-01' });
  const { id, user_contact, employee_id, ...draft } = record;
  const payload = employeeSavePayload({ ...draft, payout_method: 'mobile_money', mobile_phone: '0712 345 678' });
  // bank_account held "0151", but mobile money is now chosen, so it is sent as null. The empty
  // status becomes active only in the payload.
  expect(payload).toMatchObject({
    full_name: 'Asha',
    employment_status: 'active',
    bank_account: null,
    mobile_phone: '0712 345 678',
    phone: null,
  });
  expect(Object.keys(payload)).not.toContain('user_label');
});

it('says of an archived employee that they leave the payroll', () => {
  expect(employmentStatusEffect('archived', '2026-04-01')).toContain('drops out of that list');
  expect(employmentStatusEffect('active', '2026-04-01')).toContain('include this employee');
});
