/*
 * Checks which earlier lines a negative line takes back whole, and which it only makes cheaper.
 * Each case passes a few lines to `readCreditNotes` and looks at the places it returns in
 * `reversed` or `lowered`. Names, amounts, trucks and document numbers decide the match, while
 * words of payment prevent it.
 */
import { readCreditNotes } from './reversals';

/**
 * A line without a plate has no truck of its own, which leads to the search by name or lone
 * amount.
 */
const line = (words: string, total: number, plate = '') => ({
  ...{ words, total, plate, day: '2026-12-28', hasOwnTruck: plate !== '', qty: 1 },
});
const SENT = line('Sent RASHID ATHUMANI allowance', 90_000, 'T103DNG');
const bill = (document: string) => ({ ...SENT, document });
const OTHER = line('Sent JUMA MWINYI allowance', 90_000, 'T504DWS');

// With two payments of 90,000 and no name in the reversal, neither is chosen.
test.each([
  ['to the same name', [OTHER, SENT, line('Reversal RASHID ATHUMANI wrong amount', -90_000)], [1]],
  ['the only one of so much', [SENT, line('Imerudishwa, namba si sahihi', -90_000)], [0]],
  ['one of two', [OTHER, SENT, line('Reversed - wrong number', -90_000)], []],
  ['none', [SENT, line('Received from office', -90_000)], []],
  ['the one whose number it names', [bill('INV 2218'), bill('INV 2219'), line('cancels INV 2219', -90_000)], [1]],
  ['none that is only paid', [bill('INV 2218'), bill('INV 2219'), line('Payment INV 2219', -90_000)], []],
])('a reversal without a truck takes back what was sent: %s', (_, lines, reversed) => {
  expect([...readCreditNotes(lines).reversed]).toEqual(reversed);
});

// 30,000 is less than the 210,000, so the cost is lowered and not reversed.
test.each([
  ['Annulation erreur de saisie', -30_000, { total: 30_000 }],
  ['wrong rate entered', -30_000, { total: 30_000 }],
  ['marekebisho ya kibali', -30_000, { total: 30_000 }],
  ['Paiement partiel', -30_000, undefined],
  ['imelipwa na dereva', -30_000, undefined],
])('"%s", beside the truck and the day of a cost, takes off %j', (words, total, lowered) => {
  const lines = [line('Frais de dedouanement', 210_000, 'T202DMW'), line(words, total, 'T202DMW')];
  const { lowered: taken } = readCreditNotes(lines);
  if (lowered) expect(taken.get(0)).toMatchObject(lowered);
  else expect(taken.size).toBe(0);
});

test.each([
  ['Avoir sur F-2210 (remise)', { total: 30 }],
  ['F-2210 ilizidi', { total: 30 }],
  ['Payment F-2210', undefined],
  ['WHT 2% F-2210', undefined],
])('"%s" takes off the cost whose number it names: %j', (words, lowered) => {
  // Both bills are alike but for their numbers, so only the number can pick place 1.
  const bills = ['F-2209', 'F-2210'].map((document) => ({ ...line('Frais de transit', 180, 'T202DMW'), document }));
  const { lowered: taken } = readCreditNotes([...bills, line(words, -30)]);
  expect(taken.get(1)).toEqual(lowered && expect.objectContaining(lowered));
  expect(taken.get(0)).toBeUndefined();
});
