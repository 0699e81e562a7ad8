import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellReceived, topupApart } from './supplierReceipts';

const OPEN = {
  ...{ fileName: 'CHALINZE.xlsx', supplierLabel: 'Mkuki Chalinze', isStatement: true },
  credits: ['2026-12-29 Received TZS 5,000,000'],
  rows: [{ file: { total: 614_000 } }],
} as unknown as ExpenseImportSession;
const TOPUP = 'topup Mkuki Chalinze 5000000 kutoka operations tarehe 2026-12-29';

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

test('an amount that only the supplier has received is told as that', () => {
  expect(tellReceived('hiyo milioni 5 ni nini?', OPEN)).toContain('pesa waliyopokea');
  expect(tellReceived('hiyo 614,000 ni nini?', OPEN)).toBeNull();
});
