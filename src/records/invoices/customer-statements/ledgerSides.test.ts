/*
 * Checks that the same six movements give the same invoices and payments, however a customer's
 * ledger prints them. The helpers lay MOVED out as sheet rows or as text, with signs, marks, two
 * columns or a running balance. The parser gets isOwn, which knows our numbers and the days on
 * which they were billed. Each case must end in the same two invoices and three payments without
 * an invoice.
 */
import { parseCustomerInvoiceStatementSheet } from './customerStatementSheet';
import { parseCustomerInvoiceStatementText } from './customerStatementText';

/** More was paid than billed, in the order of days, and no word says which is which. */
const MOVED = [
  ['18/12/2026', 'HC-0192', -3700, 16300],
  ['21/12/2026', 'HC-0355', 3900, 20200],
  ['23/12/2026', 'HC-0368', 6800, 27000],
  ['24/12/2026', 'HC-0233', -4600, 22400],
  ['28/12/2026', 'HC-0246', -3900, 18500],
  ['29/12/2026', 'HC-0368', -3400, 15100],
] as const;

/**
 * HC-0368 moves twice, on the 23rd and the 29th. Only the first day is listed, so the second
 * movement has to be read as its payment.
 */
const BILLED = ['HC-0355 2026-12-21', 'HC-0368 2026-12-23'];
const isOwn = Object.assign((number: string) => number.startsWith('HC-'), {
  isBilled: (number: string, day: string) => BILLED.includes(`${number} ${day}`),
});

const sheet = (headings: string[], cells: (size: number, balance: number) => (number | string)[]) => [
  ['JENGO CEMENT WORKS'],
  ['Account of HARBO CARRIERS, USD'],
  ['Date', 'Ref', ...headings],
  ...MOVED.map(([day, number, size, balance]) => [day, number, ...cells(size, balance)]),
];
const text = (amount: (size: number) => string) =>
  [
    'JENGO CEMENT WORKS',
    'HARBO CARRIERS, USD',
    ...MOVED.map(([day, no, size]) => `${day}   ${no}   ${amount(size)}`),
  ].join('\n');
/**
 * The three rows of title and headings stay on top. With the rest reversed, the payment of HC-0368
 * comes before its invoice, so the order of rows can't tell the sides.
 */
const newestFirst = (rows: ReturnType<typeof sheet>) => [...rows.slice(0, 3), ...rows.slice(3).reverse()];
/**
 * The sign picks the column and is then dropped: 3900 gives [3900, ''], and -3700 gives ['',
 * 3700].
 */
const sides = (size: number) => (size > 0 ? [size, ''] : ['', -size]);

// Where only the balance tells, an opening row of 20000 is put in, so that the first movement can
// be worked out too: 20000 - 3700 = 16300.
it.each([
  ['two columns, newest first', newestFirst(sheet(['Out', 'In'], sides))],
  ['a debt below zero', newestFirst(sheet(['Out', 'In', 'Balance'], (size, left) => [...sides(size), -left]))],
  [
    'only the balance tells',
    sheet(['Amount', 'Balance'], (size, left) => [Math.abs(size), left]).toSpliced(3, 0, [
      '01/12/2026',
      'b/f',
      '',
      20000,
    ]),
  ],
  ['what they owe has a minus', sheet(['Amount'], (size) => [-size])],
  ['a column of marks', sheet(['Amount', 'D/C'], (size) => [Math.abs(size), size > 0 ? 'C' : 'D'])],
  [
    'a balance in a text',
    [
      'JENGO CEMENT WORKS',
      'HARBO CARRIERS, USD',
      ...MOVED.map(([day, no, size, left]) => `${day} ${size > 0 ? '' : 'Paid '}${no} ${Math.abs(size)}.00 ${left}.00`),
    ].join('\n'),
  ],
  ['signs in a text', text((size) => `${size}.00`)],
  ['marks in a text', text((size) => `${Math.abs(size)}.00 ${size > 0 ? 'CR' : 'DR'}`)],
])("our invoices on their own days tell what was billed in a customer's ledger: %s", (_, ledger) => {
  const lines =
    typeof ledger === 'string'
      ? parseCustomerInvoiceStatementText(ledger, isOwn)
      : parseCustomerInvoiceStatementSheet(ledger, isOwn);
  const billed = lines.flatMap(({ invoiceNumber, amountUsd, paid }) =>
    amountUsd ? [[invoiceNumber, amountUsd, paid]] : [],
  );
  // Payments listed here found no invoice to reduce. The 3400 for HC-0368 is missing because it
  // stands as paid on the invoice of 6800.
  const alone = lines.flatMap(({ invoiceNumber, payments = [] }) => payments.map(({ paid }) => [invoiceNumber, paid]));
  // Sorted, since the ledger with the newest first may give its lines in another order.
  expect(billed.toSorted()).toEqual([
    ['HC-0355', 3900, undefined],
    ['HC-0368', 6800, 3400],
  ]);
  expect(alone.toSorted()).toEqual([
    ['HC-0192', 3700],
    ['HC-0233', 4600],
    ['HC-0246', 3900],
  ]);
});
