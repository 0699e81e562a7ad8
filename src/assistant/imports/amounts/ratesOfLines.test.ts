/*
 * Reads exchange rates from a sentence, applies them to the session and compares the resulting
 * totals, so both functions are tested as one chain. An empty list of rates is expected where the
 * words give none.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { ratesOfLines, withRatesOfLines } from './ratesOfLines';

const row = (description: string, total: number, currency?: string) => ({
  file: {
    description,
    expenseTypeName: '',
    truckHint: '',
    expenseDate: '2026-10-12',
    qty: 1,
    unitPrice: total,
    total,
    currency,
  },
  expenseTypeLabel: '',
  status: 'not_posted',
});
const open = {
  rows: [row('Road toll', 250, 'USD'), row('Scanner fee', 40, 'USD'), row('Parking', 90_000)],
  systemExpenses: [],
  routesCatalog: [],
} as unknown as ExpenseImportSession;

it.each([
  ['ya scanner rate ni 2,650, zingine 2,600', [650_000, 106_000]],
  ['dola zote 2600 ila road toll ilikuwa 2,580', [645_000, 104_000]],
  ['mstari 2 weka kwa rate ya 2,620', [250, 104_800]],
  // Of all lines, a price and an amount in dollars
  ['rate 2,600', null],
  ['parking ni 2,600', null],
  ['mstari 2 ni dola 1,500', null],
])('"%s" makes %j of the lines in dollars', (words, totals) => {
  const rates = ratesOfLines(words, open);
  const now = withRatesOfLines(open, rates).rows.map(({ file }) => file.total);
  // Parking has no currency, so its 90,000 must survive every rate.
  expect(rates.length > 0 ? now : null).toEqual(totals && [...totals, 90_000]);
});
