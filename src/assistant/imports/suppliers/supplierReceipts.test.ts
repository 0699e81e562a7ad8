/*
 * Follows money that a supplier says they received until it becomes a top-up order: from the
 * user's words, from an account named in the supplier's own text, and last through a whole talk
 * that begins with a CSV statement. The tests before that talk call the functions directly on one
 * shared session.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { payersOf } from '@/assistant/imports/payers/linePayer';
import { businessDay } from '@/core/time/businessTime';
import { startTalk } from '../../../../test/talk';
import { tellReceived, topupApart, topupsNamed } from './supplierReceipts';

const OPEN = {
  ...{ fileName: 'CHALINZE.xlsx', supplierLabel: 'Mkuki Chalinze', isStatement: true },
  credits: ['2026-12-29 Received TZS 5,000,000'],
  rows: [{ file: { total: 614_000 } }],
} as unknown as ExpenseImportSession;
const TOPUP = 'topup Mkuki Chalinze 5000000 kutoka operations tarehe 2026-12-29';

// Words of sending take the amount and day from the only receipt. "Ilitoka" is no such word, but
// 5m picks the receipt by its amount; "zilitoka operations" has neither and gives null.
test.each([
  ['tuliituma kutoka operations', { topup: TOPUP, rest: '' }],
  [
    'tuliituma kutoka operations, iingie pia. mafuta yakatwe kwenye balance yetu',
    { topup: TOPUP, rest: 'mafuta yakatwe kwenye balance yetu' },
  ],
  ['tuliwapa kutoka operations', { topup: TOPUP, rest: '' }],
  ['5m ya tarehe 29 ilitoka fuel float', { topup: TOPUP.replace('operations', 'fuel float'), rest: '' }],
  // Costs are paid, and not sent.
  ['zilitoka operations', null],
])('of what a supplier has received, "%s" tells %j', (words, told) => {
  expect(topupApart(words, OPEN)).toEqual(told);
});

test.each([
  ['Deposit HARBO a/c 06619236980', 'HARBO operations'],
  ['Deposit Fuel float', 'Fuel float'],
  ['Deposit HARBO', undefined],
])('a supplier who has "%s" tells that it came from %s', (said, account) => {
  // Two accounts begin with the same word, so that word alone settles on neither; the number or
  // the full name does.
  const payers = payersOf([
    { id: '1', account_name: 'HARBO operations', account_number: '06619236980' },
    { id: '2', account_name: 'HARBO collections', account_number: '01891625371' },
    { id: '3', account_name: 'Fuel float' },
  ]);
  const [topup] = topupsNamed({ ...OPEN, payers, missingCredits: [`2026-12-29 ${said} TZS 5,000,000`] });
  expect(topup?.order).toBe(account && TOPUP.replace('operations', account));
});

test('an amount that only the supplier has received is told as that', () => {
  expect(tellReceived('hiyo milioni 5 ni nini?', OPEN)).toContain('pesa waliyopokea');
  expect(tellReceived('hiyo 614,000 ni nini?', OPEN)).toBeNull();
});

beforeAll(() => jest.useFakeTimers());

test('what a prepaid seller has received and the books lack is the top-up that its user tells, and pays none of the lines', async () => {
  const talk = startTalk('Accountant');
  const [seller] = talk.side.records.suppliers;
  const [first, second] = talk.side.records.trucks;
  // Costs lower the balance and the deposit, written as a negative amount, raises it: 12,000,000 −
  // 1,240,000 = 10,760,000, + 5,000,000 = 15,760,000, − 930,000 = 14,830,000.
  const rows = [
    `${seller?.supplier_name} - prepaid account`,
    'Date,Truck,Details,Amount,Balance',
    ',,Balance,,12000000',
    `${businessDay()},${first?.registration_number},Diesel 400 l,1240000,10760000`,
    `${businessDay()},,Deposit received,-5000000,15760000`,
    `${businessDay()},${second?.registration_number},Diesel 300 l,930000,14830000`,
  ];
  const read = await talk.handsOver([new File([rows.join('\n')], 'prepaid.csv')], '', 'supplier_statement');
  expect(read.message).toMatch(/vitabu havina: .*Deposit received TZS 5,000,000/);
  // The reply names no amount; the 5,000,000 has to come from the statement.
  expect((await talk.says('tuliituma kutoka HARBO operations')).message).toMatch(/supplier topup[\s\S]*5,000,000/);
});
