import { parseExpenseRowsFromPlainText } from './expenseText';
import { costsOfReceipts } from './receiptCosts';

const FUEL = `MKUKI ENERGIES
PUMP 4
Receipt No 18422
Date 19/10/2026
Vehicle T355DNJ
DIESEL (AGO) 1,050 x 3,128
TOTAL TZS 3,284,400
CASH 3,284,400`;
const TICKET = (truck: string, amount: string, number: string, time: string) =>
  `PARKING RECEIPT\n${truck}\nTSH ${amount}\n19/10/2026 ${time}\nReceipt No ${number}`;

it.each([
  ['a receipt with other figures', FUEL, [[3_284_400, 1050, 'T 355 DNJ']]],
  [
    'two receipts',
    `${TICKET('T 221 DVF', '40,000', '771203', '14:05')}\n${TICKET('T 575 DRU', '30,000', '771209', '14:09')}`,
    [
      [40_000, 1, 'T 221 DVF'],
      [30_000, 1, 'T 575 DRU'],
    ],
  ],
  [
    'a list of costs',
    'Date 19/10/2026\nT 249 DGQ parking 15,000\nT 103 DQC toll 20,000',
    [
      [15_000, 1, 'T 249 DGQ'],
      [20_000, 1, 'T 103 DQC'],
    ],
  ],
  [
    'a bill whose lines say less than its total',
    'TAX INVOICE No. IRG 1187\nP.O. Box 904 19/10/2026\nT 379 DMG\nFuel filter 95,000\nLabour 305,000\nVAT 18% 72,000\nTOTAL TZS 472,000',
    [[472_000, 1, 'T 379 DMG']],
  ],
  [
    'a parking ticket beside a receipt',
    `${FUEL}\f${'USHURU WA MAEGESHO\n19/10/2026\nT 221 DVF\nTZS 15,000'}`,
    [
      [3_284_400, 1050, 'T 355 DNJ'],
      [15_000, 1, 'T 221 DVF'],
    ],
  ],
  ['a receipt without its total', 'CASH RECEIPT\nDate 19/10/2026\nBrake fluid 56,000\nGrease 67,500', []],
  ['what was only ordered', 'LOCAL PURCHASE ORDER\nNo. 5520\nDate 20/10/2026\nDiesel 600 litres', []],
])('reads the costs of %s', (_, text, costs) => {
  const rows = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  expect(rows.map(({ total, qty, truckHint }) => [total, qty, truckHint])).toEqual(costs);
});

it('tells a total that is more than its items', () => {
  const [cost] = costsOfReceipts('CASH SALE\n18/10/26\nbulb 4 50,000\nfuse 35,000\nTotal 95,000/=', []);
  expect(cost).toMatchObject({ total: 95_000, totalBelow: { stated: 95_000, read: 85_000 } });
});
