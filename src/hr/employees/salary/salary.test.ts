/*
 * Tests the logic behind the salary form without a screen or a server: reading a typed amount,
 * choosing the request to send, splitting a month's pay, and wording the summary.
 */
import { compensationIntent, parseEnteredSalaryAmount, salaryEventSummary } from './salaryDraft';
import type { PaySchedule } from './salaryProfile';
import { previewSalarySchedule } from './schedulePreview';

// Null means that the text is refused. "1,000.123" fails because three digits follow the dot, so
// the dot could be meant as a thousands separator.
it.each([
  ['TZS 350,000', 350_000],
  ['350 000', 350_000],
  ['350000.5', 350_000.5],
  ['0', 0],
  ['TZS', null],
  ['350k', null],
  ['-1', null],
  ['1,000.123', null],
  ['?50.000', null],
])('reads a typed salary of %s', (typed, amount) => {
  const read = parseEnteredSalaryAmount(typed);
  expect(typeof read === 'number' ? read : null).toBe(amount);
});

// The saved schedule is monthly in each row, so choosing monthly alone changes nothing, while
// split alone is a new schedule. Once an amount or a date is typed, all three values are needed.
it.each([
  ['', '', 'monthly', { action: 'skip' }],
  ['', '', 'split', { action: 'schedule', schedule: 'split' }],
  ['', '', '', { action: 'skip' }],
  ['', '2027-01-01', 'monthly', { action: 'error', field: 'salary_amount', error: expect.any(String) }],
  ['400,000', '', 'monthly', { action: 'error', field: 'effective_on', error: expect.any(String) }],
  ['400,000', '2027-01-01', '', { action: 'error', field: 'payment_schedule', error: expect.any(String) }],
  ['400,000', '2027-01-01', 'split', { action: 'save', body: expect.objectContaining({ salary_amount: 400_000 }) }],
] as const)(
  'with amount "%s", date "%s" and schedule "%s" asks for the right request',
  (amount, date, schedule, intent) => {
    expect(compensationIntent({ amount, date, schedule }, 'monthly')).toEqual(intent);
  },
);

const MONTH = { gross: 500_000, nssf: 50_000, loanDeduction: 20_000, fifteenth: null, splitMode: '' } as const;
const split = { schedule: 'split' as PaySchedule };

// The three numbers are the 15th, the month-end and their total. In the equal row, 420,001 minus
// 70,000 of deductions is 350,001, and the odd shilling goes to the 15th. A fault leaves all three
// null.
it.each([
  [{ schedule: 'monthly' }, [null, 430_000, 430_000], ''],
  [{ ...split, splitMode: 'equal', gross: 420_001 }, [175_001, 175_000, 350_001], ''],
  [{ ...split, splitMode: 'custom', fifteenth: 100_000 }, [100_000, 330_000, 430_000], ''],
  [split, [null, null, null], 'Choose an equal split'],
  [{ ...split, splitMode: 'custom', fifteenth: Number.NaN }, [null, null, null], 'Enter the 15th amount'],
  [{ ...split, splitMode: 'custom', fifteenth: 500_000 }, [null, null, null], 'The 15th amount cannot be more'],
  [{ schedule: 'monthly', gross: 60_000 }, [null, null, null], 'Deductions exceed salary'],
  [{ schedule: '', gross: null }, [null, null, null], 'Salary missing. Missing payment schedule'],
] as const)('shows how a month is paid with %j', (input, installments, fault) => {
  const { fifteenth, monthEnd, total, ...preview } = previewSalarySchedule({ ...MONTH, ...input });
  expect([fifteenth, monthEnd, total]).toEqual(installments);
  // An expected empty fault is compared exactly, because startsWith('') is true for any text.
  expect(fault ? preview.fault.startsWith(fault) : preview.fault === '').toBe(true);
});

it('says what a salary event would change', () => {
  expect(salaryEventSummary(300_000, { amount: '350,000', date: '2025-03-01', schedule: 'split' })).toBe(
    'Salary TZS 300,000 → TZS 350,000, effective 2025-03-01, schedule split. This records a salary event and keeps earlier history.',
  );
});
