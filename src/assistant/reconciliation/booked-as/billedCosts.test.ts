/*
 * Runs billedCostReader on single bank lines of one supplier. The first table checks which open
 * bills a line pays and with what share, the second whether a line is a new cost, for which the
 * reader returns no supplier at all. Each case makes its own reader, because a reader remembers
 * the bills it has paid and would not offer them to the next case.
 */
import type { PaidSupplier } from '@/assistant/reconciliation/reconciliationTypes';
import { billedCostReader } from './billedCosts';

const SUPPLIER = { id: 'mkuki', label: 'Mkuki Energies' };
const COST = {
  ...{ id: 'diesel', supplierId: 'mkuki', plate: 'T 355 DNJ', name: 'Diesel', day: '2026-10-18' },
  ...{ total: 900_000, unpaid: 900_000 },
};

const OTHER = { ...COST, id: 'oil', plate: 'T 621 DKY', name: 'Oil', total: 300_000, unpaid: 300_000 };

// In the last row T999DKY has no bill, so only the diesel's 900,000 stands against 1,200,000 and
// no costs are set, although both bills together would come to that sum.
it.each([
  ['MKUKI T355DNJ', 900_000, undefined, [{ id: 'diesel' }]],
  ['MKUKI T355DNJ PART PAYMENT', 400_000, undefined, [{ id: 'diesel', partOf: 900_000 }]],
  ['MKUKI T355DNJ', 400_000, 'ni sehemu ya deni la mafuta', [{ id: 'diesel', partOf: 900_000 }]],
  // Whether it pays what is owed, nobody has said: their funds have it.
  ['MKUKI T355DNJ', 400_000, undefined, undefined],
  ['MKUKI T355DNJ 900,000 T621DKY 300,000', 1_200_000, undefined, [{ amount: 900_000 }, { amount: 300_000 }]],
  ['MKUKI T355DNJ T621DKY', 1_000_000, undefined, undefined],
  // Without a truck, the only bill of that amount, or all that is owed.
  ['EFT MKUKI ENERGIES', 900_000, undefined, [{ id: 'diesel' }]],
  ['EFT MKUKI ENERGIES', 1_200_000, undefined, [{ id: 'diesel' }, { id: 'oil' }]],
  ['EFT MKUKI ENERGIES', 1_000_000, undefined, undefined],
  ['EFT MKUKI ENERGIES DEPOSIT', 900_000, undefined, undefined],
  ['MKUKI T355DNJ T999DKY', 1_200_000, undefined, undefined],
])('"%s" of %d, "%s", pays %j', (narration, debit, about, costs) => {
  const bankLine = { id: 'a', number: 1, date: '2026-10-20', narration, debit, credit: 0 };
  const [paid] = billedCostReader([COST, OTHER])({ status: 'unmatched_bank', note: '', bankLine, about }, [SUPPLIER]);
  expect(paid).toMatchObject({ id: 'mkuki', ...(costs && { costs }) });
  // toMatchObject ignores extra keys, so costs that should be absent need this check of their own.
  expect(Boolean(paid?.costs)).toBe(costs !== undefined);
});

const SELLS_FUEL = () => 'fuel' as const;
/**
 * A top-up is never taken for a new cost, even for a truck without a bill.
 */
const TOPPED_UP: PaidSupplier = { ...SUPPLIER, isTopup: true };

// Rows without a debit pay 400,000, less than the 900,000 owed for T 355 DNJ, so such a line
// passes for a part payment unless its words tell a new purchase.
it.each<[string, boolean, PaidSupplier?, number?]>([
  ['POS MKUKI T621DKY', true],
  // Diesel of that truck is owed: a card buys more of it, a transfer may pay a part.
  ['POS MKUKI T355DNJ', true],
  ['MKUKI T355DNJ', false],
  // It is more than is owed.
  ['MKUKI DIESEL T355DNJ', true, SUPPLIER, 1_300_000],
  ['MKUKI T355DNJ PARKING', true],
  ['MKUKI ENERGIES T355DNJ DIESEL', true],
  ['MKUKI T355DNJ PARKING BALANCE ARREARS', false],
  ['ADVANCE MKUKI T621DKY', false],
  ['POS MKUKI T621DKY', false, TOPPED_UP],
])('"%s" buys anew for the truck: %s', (narration, isBought, supplier = SUPPLIER, debit = 400_000) => {
  const bankLine = { id: 'a', number: 1, date: '2026-10-20', narration, debit, credit: 0 };
  const paid = billedCostReader([COST], SELLS_FUEL)({ status: 'unmatched_bank', note: '', bankLine }, [supplier]);
  expect(paid).toEqual(isBought ? [] : [supplier]);
});
