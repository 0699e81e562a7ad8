/*
 * Runs the text of receipts through the plain-text parser and the receipt reader, then compares
 * the costs that come out. The reader takes both the text and the rows parsed from it. It keeps
 * those rows for a list of costs, or where they tell more and add up to the paid amount; otherwise
 * it builds costs from the slips it finds in the text. The cases after the big table check the
 * description, the currency and a total that disagrees with its items.
 */
import { parseExpenseRowsFromPlainText } from './expenseText';
import { readReceiptCosts } from './receiptCosts';

/**
 * The figures must stay consistent, because 1,050 x 3,128 = 3,284,400 is how the litres are found.
 */
const FUEL = `MKUKI ENERGIES
PUMP 4
Receipt No 18422
Date 19/10/2026
Vehicle T355DNJ
DIESEL (AGO) 1,050 x 3,128
TOTAL TZS 3,284,400
CASH 3,284,400`;
/**
 * Two tickets count as copies only if number, date, truck and time agree and the amounts are at
 * most one edit apart, so changing an argument here can turn a copy into a second cost.
 */
const TICKET = (truck: string, amount: string, number: string, time: string) =>
  `PARKING RECEIPT\n${truck}\nTSH ${amount}\n19/10/2026 ${time}\nReceipt No ${number}`;

// Expected costs are [total, qty, truckHint]. A total of 0 leaves the choice to the user: 240,000
// and 40,000 differ by one lost digit, so neither is taken. A qty of 1 also stands for "no count
// found": 3,000,000 / 2000 is 1,500, yet "STATION 2000" isn't litres.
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
    'a copy, of whose amount a photo has lost a digit',
    ['240,000', '40,000'].map((amount) => TICKET('T 221 DVF', amount, '771203', '14:05')).join('\f'),
    [[0, 1, 'T 221 DVF']],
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
  [
    'litres behind the number of a nozzle',
    'MKUKI ENERGIES\nTIN 104-771-902\nVEHICLE T671DXT\nDATE 20/10/2026\nPUMP 04 NOZZLE 2\nDIESEL\n300.00 LT X 2,995.00 898,500.00 C\nTOTAL 898,500.00',
    [[898_500, 300, 'T 671 DXT']],
  ],
  [
    'pieces whose number stands on another line',
    'Tax invoice KTC 10488\nT742DZG 17-Oct-2026\nKilima 315/80 drive 720,000 1,440,000\nFitting 2 free\nTOTAL 1,440,000',
    [[1_440_000, 2, 'T 742 DZG']],
  ],
  [
    'two things of which one costs half',
    'CASH SALE No. 0817\nT 491 DFG 19/10/26\n2 Hose 30,000\nClamp 20,000\nGlue 10,000\nTOTAL 60,000',
    [[60_000, 1, 'T 491 DFG']],
  ],
  ['a receipt without its total', 'CASH RECEIPT\nDate 19/10/2026\nBrake fluid 56,000\nGrease 67,500', [[0, 1, '']]],
  [
    'a receipt whose total was misread',
    'MKUKI ENERGIES\nRCPT 20388 18/10/2026\nT 619 DKW\nDIESEL 400L @3128 1,251,260.00\nTOTAL EXCL TAX 1,251,200.00\nTOTAL INCL TAX 1,251,260.00',
    [[1_251_200, 400, 'T 619 DKW']],
  ],
  [
    'litres without their price',
    'CREDIT SALE VOUCHER No 10883\n19/10/2026\nGari T 103 DQC\nAina: Diesel Lita: 500\nJumla Tsh: 1,595,000/=',
    [[1_595_000, 500, 'T 103 DQC']],
  ],
  [
    'a number that divides the total by chance',
    'STATION 2000\n19/10/2026\nT 103 DQC\nMafuta\nJumla Tsh: 3,000,000/=',
    [[3_000_000, 1, 'T 103 DQC']],
  ],
  [
    'a table of several trucks',
    'RECEIPT No. 1881 18/10/2026\n| T103 DQC | Clearance 350,000 |\nT 816 DQV | Clearance 350,000\nTotal received 700,000',
    [
      [350_000, 1, 'T 103 DQC'],
      [350_000, 1, 'T 816 DQV'],
    ],
  ],
  ['what was only ordered', 'LOCAL PURCHASE ORDER\nNo. 5520\nDate 20/10/2026\nDiesel 600 litres', []],
])('reads the costs of %s', (_, text, costs) => {
  // Order and number of costs count too, but a doubt on a cost isn't compared here.
  const rows = readReceiptCosts(text, parseExpenseRowsFromPlainText(text));
  expect(rows.map(({ total, qty, truckHint }) => [total, qty, truckHint])).toEqual(costs);
});

it.each([
  ['RECEIPT NO: 48213', 'Diesel · Receipt 48213'],
  ['TICKET NO MK/26/0%9', 'Diesel'],
])('finds the paper again by its number, where all of it was read: %s', (number, description) => {
  // Without parsed rows, the cost can only come from the slip.
  const [cost] = readReceiptCosts(`PUMA\n${number}\n19/10/2026\nDiesel\nTOTAL TZS 300,000`, []);
  expect(cost).toMatchObject({ description });
});

it.each([
  'INVOICE No. KTD-5590\nT 816 DQV 18-Oct-2026\nTransit clearance 1 620.00 620.00\nTOTAL USD 620.00',
  'INVOICE No. KTD-5590\nDate 18/10/2026\nTransit clearance T 816 DQV 620.00\nAmount due: $620.00',
])('never makes shillings of a bill in dollars, on a photo or in a file: %j', (text) => {
  // A cost in shillings carries no currency field, so a lost "USD" would fail here.
  const inFile = parseExpenseRowsFromPlainText(text);
  expect([inFile, readReceiptCosts(text, inFile)]).toMatchObject(Array(2).fill([{ total: 620, currency: 'USD' }]));
});

// The printed 95,000 stays the cost, and the sum of the items, 50,000 + 35,000 = 85,000, is
// reported beside it.
it('tells a total that is more than its items', () => {
  const [cost] = readReceiptCosts('CASH SALE\n18/10/26\nbulb 4 50,000\nfuse 35,000\nTotal 95,000/=', []);
  expect(cost).toMatchObject({ total: 95_000, totalBelow: { stated: 95_000, read: 85_000 } });
});
