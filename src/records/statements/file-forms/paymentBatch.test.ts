/*
 * Gives readStatement lists of what was paid or received with one order, and compares the day,
 * narration and signed amount of each line. In all samples but one the day stands only above the
 * payments, and a total below them decides which rows count. Figures in a sample must therefore be
 * changed together with their total.
 */
import { readStatement } from './statementForms';

/**
 * A movement that isn't "moved" ends in "false", so it can't pass for an amount.
 */
const linesOf = (rows: readonly (readonly string[])[]) =>
  readStatement(rows).lines.map(({ day, narration, movement }) =>
    [day, narration, movement.is === 'moved' && movement.amount].join(' '),
  );

const PAYMENTS = [
  ['Name', 'Phone', 'Amount', 'Reason', 'Result'],
  ['SAIDI MBWANA', '255700100110', '160000', 'ADVANCE', 'OK'],
  ['GODFREY HAULE', '255700100111', '210000', 'ADVANCE', 'OK'],
];

test('what a bank has paid with one order went out on its day, with its fees, where the payments come to their total', () => {
  const rows = (total: string) => [
    ...[['From account', '01502204118'], ['Date', '30/12/2026'], ...PAYMENTS],
    ...[
      ['TOTAL', '', total, '', '2 OK'],
      ['FEES', '', '3000', '', ''],
    ],
  ];
  const paid = ['2026-12-30 SAIDI MBWANA ADVANCE -160000', '2026-12-30 GODFREY HAULE ADVANCE -210000'];
  expect(linesOf(rows('370000'))).toEqual([...paid, '2026-12-30 FEES -3000']);
  // 160,000 + 210,000 doesn't come to 400,000, so nothing proves these payments.
  expect(linesOf(rows('400000'))).not.toContain(paid[0]);
  // With the failed 90,000 the column comes to 460,000; only without that row does it come to the
  // total of 370,000.
  const withFailed = rows('370000').toSpliced(5, 0, ['UPENDO SANGA', '255700100112', '90000', 'ADVANCE', 'FAILED']);
  expect(linesOf(withFailed)).toEqual([...paid, '2026-12-30 FEES -3000']);
});

test('what a total of the paid ones leaves out was not paid, whatever is said of it', () => {
  // The reason has no amount, so the search upwards from the total would end at it with one
  // payment, fewer than LEAST_PAYMENTS, if it weren't dropped first. Of the 460,000 above the
  // total, only the two rows marked PAID come to 370,000.
  const rows = [
    ...[
      ['From account', '01502204118'],
      ['Date', '30/12/2026'],
      ['Payee', 'Amount', 'Status'],
    ],
    ...[
      ['SAIDI MBWANA', '160000', 'PAID'],
      ['UPENDO SANGA', '90000', 'Next week'],
      ['Reason: account name mismatch'],
      ['GODFREY HAULE', '210000', 'PAID'],
    ],
    ...[
      ['Total paid', '370000'],
      ['Next week', '90000'],
    ],
  ];
  expect(linesOf(rows)).toEqual(['2026-12-30 SAIDI MBWANA -160000', '2026-12-30 GODFREY HAULE -210000']);
});

test('so it is on paper, whatever stands beside the total', () => {
  const text = `Debit account   06619236980 HARBO LOGISTICS
Value date      29 December 2026
No  Beneficiary               Reference   Account             Amount TZS
1   GURUDUMU TYRES            SO-0118     08683722464          1,750,000
2   FUNDI TRUCK SPARES        DEPOSIT     05945582490          3,500,000
Total 2 payments                                               5,250,000
Charges 2 x 1,500                                                  3,000
Total debited                                                  5,253,000`;
  // The charge is the 3,000 at the end of its line, not the 1,500 in its words, and the 5,253,000
  // debited in all is no entry.
  expect(linesOf(text.split('\n').map((line) => [line]))).toEqual([
    '2026-12-29 GURUDUMU TYRES SO-0118 -1750000',
    '2026-12-29 FUNDI TRUCK SPARES DEPOSIT -3500000',
    '2026-12-29 Charges 2 x 1,500 -3000',
  ]);
});

test('what a bank has received came in', () => {
  // "Credited to" beside the account number turns the side; without such words a batch went out.
  const text = `ADVICE OF INWARD REMITTANCES
Credited to account: 03481764389 USD
Value date: 28 DEC 2026
No    Ordering customer             Details             USD
1     JENGO CEMENT WORKS            HC-0192        3,700.00
2     NYOTA FERTILISERS             HC-0256        1,450.00
                        TOTAL CREDITED             5,150.00`;
  expect(linesOf(text.split('\n').map((line) => [line]))).toEqual([
    '2026-12-28 JENGO CEMENT WORKS HC-0192 3700',
    '2026-12-28 NYOTA FERTILISERS HC-0256 1450',
  ]);
});

test('of what was earned, kept back and paid, the last is what went out', () => {
  const earned = [
    ['Grace Lyimo', '1800000', '150000', '1950000', '195000', '354500', '1400500'],
    ['Peter Chacha', '550000', '50000', '600000', '60000', '24000', '516000'],
  ];
  const head = ['Name', 'Basic', 'Allowances', 'Gross', 'Pension', 'PAYE', 'Sent'];
  // Every column comes to its own total here, so the sum alone can't tell which one was paid:
  // 1,950,000 - 195,000 - 354,500 = 1,400,500 makes "Sent" the result.
  const total = ['TOTAL', '2350000', '200000', '2550000', '255000', '378500', '1916500'];
  const ofDay = [['Account 01502204118, 24/12/2026'], head, ...earned, total];
  expect(linesOf(ofDay)).toEqual(['2026-12-24 Grace Lyimo -1400500', '2026-12-24 Peter Chacha -516000']);
  // The same payments must come out with a day in each row and neither total nor account.
  const dated = [['Date', ...head], ...earned.map((row) => ['24/12/2026', ...row])];
  expect(linesOf(dated)).toEqual(['2026-12-24 Grace Lyimo -1400500', '2026-12-24 Peter Chacha -516000']);
});
