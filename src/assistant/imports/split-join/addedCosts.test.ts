/*
 * Checks which replies costsAdded turns into costs that a file lacks, and which it answers with
 * null. Three tables of replies meet three small files: lines of several kinds, allowances alone,
 * and one slip with a bank fee. The rows hold just a few fields and are cast to a session, so a
 * reading that comes to need another field needs it here, too.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { costsAdded } from './addedCosts';

const row = (truckHint: string, description: string, total: number) => ({
  file: { truckHint, description, total },
  expenseTypeLabel: description,
});
/**
 * Both trucks have parking, so "pia parking ya T 977 DCF 5,000" may mean the line that is there
 * and gives null, while an order with "ongeza" still adds one.
 */
const open = {
  rows: [row('T 123 ABC', 'Parking', 10_000), row('T 123 ABC', 'Posho', 50_000), row('T 977 DCF', 'Parking', 15_000)],
} as unknown as ExpenseImportSession;

const toll = { description: 'Toll', truck: 'T 977 DCF', total: 5000 };

test.each([
  ['T 977 DCF ongeza na toll 5,000, wamesahau kuandika', [toll]],
  ['kuna toll ya T 977 DCF 5,000 hawajaandika, imelipwa kama zingine', [toll]],
  ['add toll 5,000 and parking 7,000 for T 977 DCF', [toll, { ...toll, description: 'Parking', total: 7000 }]],
  ['ongeza mafuta lita 100 kwa 3,100 T 123 ABC', [{ description: 'Mafuta', qty: 100, total: 310_000 }]],
  [
    'ongeza parking ya T 123 ABC 7,000 na ya T 977 DCF 5,000',
    [
      { description: 'Parking', truck: 'T 123 ABC', total: 7000 },
      { description: 'Parking', truck: 'T 977 DCF', total: 5000 },
    ],
  ],
  ['pia kulikuwa na toll ya T 977 DCF 5,000', [toll]],
  ['pia parking ya T 977 DCF 5,000', null],
  ['T 977 DCF toll 5,000', null],
  ['ongeza toll 5,000', [{ ...toll, truck: '' }]],
  ['parking ya T 123 ABC ni 12,000, wamesahau', null],
  ['ongeza posho ya T 123 ABC iwe 60,000', null],
  ['ongeza salio la mafuta 2,000,000', null],
  ['ongeza parking ya T 123 ABC', null],
])('"%s" adds %j to what a file has', (words, costs) => {
  const added = costsAdded(words, open)?.costs ?? null;
  // Fields that a case leaves out, such as `qty` or `day`, go unchecked, but the number of costs
  // has to match.
  if (costs) expect(added).toMatchObject(costs);
  else expect(added).toBeNull();
});

test.each([
  [
    'ongeza Jackson Shirima T 103 DQC 50,000',
    [{ truck: 'T 103 DQC', description: 'Driver allowance Jackson Shirima' }],
  ],
  ['ongeza T 977 DCF 20,000', null],
])('beside allowances alone, "%s" adds %j', (words, costs) => {
  // Two rows of one kind let a bare name take that kind. T 103 DQC is new here and gets it; T 977
  // DCF has a line already.
  const rows = [row('T 123 ABC', 'Posho', 50_000), row('T 977 DCF', 'Posho', 50_000)];
  const added = costsAdded(words, { rows } as unknown as ExpenseImportSession)?.costs ?? null;
  if (costs) expect(added).toMatchObject(costs);
  else expect(added).toBeNull();
});

const fee = [{ description: 'Makato ya benki', truck: '', total: 2950 }];

// Fees are looked for before any order, and the slip itself can give the amount: "bank charges"
// without a figure adds 2,950.
test.each([
  ['weka na makato 2,950', fee],
  ['balance haitalingana bila ile fee, ongeza na 2,950', fee],
  ["don't forget the bank charges", fee],
  ['bila makato', null],
  ['weka na makato 3,500', null],
])('of a slip with a fee, "%s" adds %j', (words, costs) => {
  const { file, ...paid } = row('T 221 DVF', 'Border clearance', 405_000);
  const slip = { rows: [{ ...paid, file: { ...file, bankFee: 2950 } }] } as unknown as ExpenseImportSession;
  const added = costsAdded(words, slip)?.costs ?? null;
  if (costs) expect(added).toMatchObject(costs);
  else expect(added).toBeNull();
});
