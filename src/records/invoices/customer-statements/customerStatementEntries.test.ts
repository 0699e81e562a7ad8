/*
 * Checks how withEntries reads invoices from printed lines, first without a table and then beside
 * one that was already read. The cases without a table compare short texts made by `shown`, so
 * that each expected invoice fits on one line. Those with a table check when its amounts stay and
 * when the printed text replaces them. The clock is fixed before each test, because many of the
 * days have no year.
 */
import { withEntries } from './customerStatementEntries';
import type { CustomerStatementLine } from './customerStatementLines';

/**
 * Needed because withEntries also finds "USD 100" or "DSM 2900" when it looks for letters followed
 * by digits. Only what passes here starts an entry.
 */
const isOwn = (number: string) => /^(?:hl|hc|qt)\W*\d+$/i.test(number);
/**
 * Dollars get a "$" and shillings stand bare, so an amount in the wrong currency fails the
 * comparison. Missing values are left out.
 */
const shown = ({ invoiceNumber, amountUsd, amount, date, truckHint }: CustomerStatementLine) =>
  [invoiceNumber, amountUsd && `$${amountUsd}`, amount, date, truckHint].filter(Boolean).join(' ');

beforeEach(() => {
  // "4/10" is expected as 2026-10-04 whenever the tests run.
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

// Each case has a name, the printed text and the expected invoices. An empty list means that
// nothing may be read. In "USD 100, HC-0302, USD 300, HC-0303, USD 400", looking above the numbers
// gives 100 and 300, looking below gives 300 and 400, and both explain the list equally well, so
// neither is taken.
it.each([
  [
    'amounts above the numbers, and trucks that go on below',
    `USD 1,700.00  Lilongwe to Dar es Salaam, T 919
     DBP   HC-0324 of 4/10
TZS 2,200,000.00  Dar es Salaam to Arusha, T 105
     DYL   HC-0387 of 20/10
                    sub-total USD 1,700.00 / TZS 2,200,000.00
H A R B O  L O G I S T I C S
USD 3,900.00  Dar es Salaam to Lilongwe, T 379
     DMG   HL-0317 of 2/10   paid`,
    [
      'HC-0324 $1700 2026-10-04 T 919 DBP',
      'HC-0387 2200000 2026-10-20 T 105 DYL',
      'HL-0317 $3900 2026-10-02 T 379 DMG',
    ],
  ],
  [
    'a letter in French with parts that are paid, and its totals',
    `1)  HC-0353 du 10 octobre, camion T 977 DCF, Mbeya,
    2 700 000,00 TZS, dont 1 350 000,00 payés
2)  QT-0369 du 14 octobre, camion T 952 DZX, Bujumbura, 3 900,00
    USD
Total au 18 octobre : 3 900,00 USD et 2 700 000,00 TZS
3)  QT-0384 du 19 octobre, camion T 726 DLK, Lubumbashi, 6 800,00 USD
Total général : 10 700,00 USD et 2 700 000,00 TZS`,
    [
      'HC-0353 2700000 2026-10-10 T 977 DCF',
      'QT-0369 $3900 2026-10-14 T 952 DZX',
      'QT-0384 $6800 2026-10-19 T 726 DLK',
    ],
  ],
  [
    'thousands in front of a remark, which are no truck',
    `HC-0302 Sep 29, 2026 USD 4,600 POD missing
HC-0335 Oct 06, 2026 USD 3,900 approved`,
    ['HC-0302 $4600 2026-09-29', 'HC-0335 $3900 2026-10-06'],
  ],
  [
    'the truck above each invoice',
    `T 160 DXJ
HC-0302 Sep 29, 2026 3900 USD
T 202 DMW
HC-0335 Oct 06, 2026 2700000 TZS
2 vehicles 2 bills 3900 USD + 2700000 TZS`,
    ['HC-0302 $3900 2026-09-29 T 160 DXJ', 'HC-0335 2700000 2026-10-06 T 202 DMW'],
  ],
  [
    'bare dollars beside shillings, and days that hold for the lines below',
    `30.9 hl309 744DBK 2700000 nusu bado
5.10 qt330 491DFG 6800 ok
hc334 T 504 DWS 500 nusu bado
7300 2700000`,
    ['hl309 2700000 2026-09-30 T 744 DBK', 'qt330 $6800 2026-10-05 T 491 DFG', 'hc334 $500 2026-10-05 T 504 DWS'],
  ],
  [
    'days and trucks that hold for several lines below them',
    `19 Okt
T 160 DXJ
HC-0384 USD 4900
HL-0385 USD 6800
20 Okt
T 202 DMW
QT-0386 TZS 2200000`,
    [
      'HC-0384 $4900 2026-10-19 T 160 DXJ',
      'HL-0385 $6800 2026-10-19 T 160 DXJ',
      'QT-0386 2200000 2026-10-20 T 202 DMW',
    ],
  ],
  [
    'the amount of an invoice, and not what was paid of it',
    `1) Inv HL-0337 dated 7 Oct 2026, truck T 355 DNJ, USD 6,800 - paid 3,000, open 3,800
2) Inv HL-0399 dated 19 Oct 2026, truck T 355 DNJ, USD 4,200
Total open USD 8,000`,
    ['HL-0337 $6800 2026-10-07 T 355 DNJ', 'HL-0399 $4200 2026-10-19 T 355 DNJ'],
  ],
  // A remark below the list names another invoice, which has no amount.
  ['no amount twice', 'HC-0387 T 919 DBP Dar es Salaam 3900.00\nHL-0388 T 617 DAR: see our mail', []],
  // Each number may have the amount above it as well as the one below it.
  ['nothing that may be read in two ways', `USD 100\nHC-0302\nUSD 300\nHC-0303\nUSD 400`, []],
  ['no payments', `EFT payment HC-0302 3900 USD\nEFT payment HC-0335 1500 USD`, []],
])('reads %s', (_, text, lines) => {
  // With an empty table, invoices come from the text alone, and entries that speak of payments are
  // left out.
  expect(withEntries([], text.split('\n'), isOwn).map(shown)).toEqual(lines);
});

it('leaves a table alone that knows which of several amounts is the invoice', () => {
  const table = [
    { rowIndex: 1, invoiceNumber: 'HL0309', amount: 2_700_000 },
    { rowIndex: 2, invoiceNumber: 'HC0334', amountUsd: 3700 },
  ];
  // The currency stands beside the second figure, so the text alone would give 1,350,000 and
  // 1,850. The table's own 2,700,000 and 3,700 are also printed in these lines, which is why the
  // table wins.
  const printed = ['HL0309 T744DBK 2700000 1350000 TZS', 'HC0334 T504DWS 3700 1850 USD'];
  expect(withEntries(table, printed, isOwn)).toEqual(table);
  // The account above them is no amount.
  const sent = [
    { rowIndex: 3, invoiceNumber: 'QT-0198', amountUsd: 2900 },
    { rowIndex: 4, invoiceNumber: 'QT-0219', amountUsd: 250 },
  ];
  // "DSM 2900" looks like a document number and is cut out, so the first invoice seems to have no
  // amount and the search may reach up to the account. The table stays because 2900 does stand in
  // the invoice's own line.
  const account = [
    'Payments to a/c 03258792527',
    'Invoice',
    'QT-0198 30/12/2026 DSM 2900',
    'QT-0219 30/12/2026 balance 250',
  ];
  expect(withEntries(sent, account, isOwn)).toEqual(sent);
  // The end of its number is no amount.
  const misread = [
    { rowIndex: 1, invoiceNumber: 'HC-0384', amount: 384 },
    { rowIndex: 2, invoiceNumber: 'HL-0385', amount: 385 },
  ];
  // 384 equals the digits at the end of HC-0384, so it's cleared before the text is read, and
  // "dola 4900" can take its place.
  const said = ['HC-0384 T 103 DQC tar 19/10 dola 4900', 'HL-0385 T 537 DPK tar 19/10 dola 6800'];
  expect(withEntries(misread, said, isOwn).map(({ amountUsd }) => amountUsd)).toEqual([4900, 6800]);
  // Without a printed amount the wrong ones are still cleared, but the truck isn't taken over:
  // entries count only if each has one amount.
  expect(withEntries(misread, ['HC-0384 T 103 DQC', 'HL-0385 bei bado'], isOwn).map(shown)).toEqual([
    'HC-0384',
    'HL-0385',
  ]);
  const cut = misread.map((line, at) => ({ ...line, amount: undefined, amountUsd: [900, 800][at] }));
  // "4 900 USD" is read as 4,900. The table's 900 is then no figure of that line, so it doesn't
  // stand in the way.
  const apart = ['HC-0384 19.10.2026 4 900 USD', 'HL-0385 20.10.2026 6 800 USD'];
  expect(withEntries(cut, apart, isOwn).map(({ amountUsd }) => amountUsd)).toEqual([4900, 6800]);
});

it('takes no total of a table for the amount that its last invoice lacks', () => {
  // `totalAt` marks the third printed line as a total although no word there says so. Otherwise
  // its 4900 would be the one amount found for HL-0391.
  const table = [
    { rowIndex: 1, invoiceNumber: 'HL-0359', amountUsd: 4900 },
    { rowIndex: 2, invoiceNumber: 'HL-0391', totalBelow: [[4900]], totalAt: 3 },
  ];
  expect(withEntries(table, ['HL-0359 USD 4900', 'HL-0391 USD bado', 'USD 4900'], isOwn)).toEqual(table);
});
