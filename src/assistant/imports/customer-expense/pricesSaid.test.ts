/*
 * Checks which lines of a list of three fills get a new litre price from one sentence, and that
 * unclear or mixed sentences set none.
 */
import { pricesSaid } from './pricesSaid';

const fill = (truck_plate: string, quantity: number, unit_price: number) => ({
  ...{ truck_plate, quantity, unit_price },
  total_amount: quantity * unit_price,
});

/**
 * One fill costs 3,500 a litre and two cost 3,050, which lets "3,500 iwe 3,050" count the rarer
 * price as the wrong one. With no place given, the lines count from 1.
 */
const LIST = {
  ...{ postingId: '1', fileName: '', expenseDate: '2026-10-12', awaitingConfirmation: false },
  ...{ expenseCurrency: 'tzs' as const, expenseTypeLabel: 'fuel' },
  ...{ truckPlate: 'T 381 DZB', quantity: 400, unitPrice: 3500, totalAmount: 1_400_000 },
  next: [fill('T 103 DQC', 200, 3050), fill('T 928 DVC', 150, 3050)],
};

test.each([
  ['381 bei ni 3050', [[1, 3050]]],
  ['T 381 DZB: 400 x 3,050', [[1, 3050]]],
  ['they charged 3,500 on the first truck, we agreed 3,050 a litre for everyone', [[1, 3050]]],
  ['kwenye gari la pili lita ni 3,100 sio 3,050', [[2, 3100]]],
  ['bei ya 103 DQC wameandika vibaya, ni 3,100', [[2, 3100]]],
  ['3,500 iwe 3,050', [[1, 3050]]],
  ['mstari 2 bei 3200', [[2, 3200]]],
  [
    'tulikubaliana 3,100 kwa lita',
    [
      [1, 3100],
      [2, 3100],
      [3, 3100],
    ],
  ],
  // Others read what says more than one price, or something else of a fill.
  ['381 ni 3,050 na 103 ni 3,100', []],
  ['mstari 2 bei 3200 lita 80', []],
  ['ya 3,500 iache', []],
])('"%s" sets the price of the litres that are meant', (words, prices) => {
  // Fills that already have the price are missing from the result, so only real changes are
  // compared.
  expect(pricesSaid(words, LIST).map(({ line, price }) => [line, price])).toEqual(prices);
});
