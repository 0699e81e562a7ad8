/*
 * Runs whole statements, in the many forms in which they arrive, through readStatement and
 * compares what comes out: the signed amount of each line and the closing balance, and in the
 * later tests titles, narrations, fees and whether the balances hold. The input is either a sheet
 * with separate cells or a text with one cell to a line, where readStatement has to find any
 * columns by itself. The tests share only constant rows and small helpers that lay rows out, so
 * their order does not matter. Since readStatement takes the first reader that knows a form, a
 * change made for one form can show here as a failure in another.
 */
import type { Row } from '@/records/statements/tableHeadings';
import { readStatement } from './statementForms';

/**
 * Every line becomes a row of one cell, so cellsOf finds no row with two cells and lets gridOfText
 * look for columns. The spaces inside the template strings are therefore part of the input: moving
 * an amount from below "Kutoka" to below "Kuingia" changes what the case says. A blank line stays
 * as a row with an empty text.
 */
const printed = (text: string): readonly Row[] => text.split('\n').map((line) => [line]);

/**
 * Amounts are signed from the side of the account and mostly carry their fee: 70,000 sent with a
 * fee of 1,400 is -71_400. The messages of one day keep fees apart, as -70_000 and -1200. 'open'
 * stands for a line that is found but not decided. A null closing can also belong to a text that
 * prints one, as the deposits and cheques do. Lines from two pages come in the order of their
 * days: 2,765,000 - 325,000 + 90,000 = 2,530,000. In the Swahili texts "Tarehe" is the date,
 * "Kiasi" the amount, "Ada" the fee and "Salio" or "Baki" the balance.
 */
const CASES: readonly (readonly [
  form: string,
  rows: readonly Row[],
  moved: readonly (number | 'open')[],
  closing: number | null,
])[] = [
  [
    'both pages of a cash book',
    [
      ['MAPATO', '', '', '', 'MATUMIZI', '', ''],
      ['Tarehe', 'Maelezo', 'TZS', '', 'Tarehe', 'Maelezo', 'TZS'],
      ['17.10', 'Salio kutoka ukurasa 41', 2_765_000, '', '17.10', 'Posho T 928 DVC', 325_000],
      ['19.10', 'Mauzo ya vyuma chakavu', 90_000, '', '20.10', 'Salio la kwenda mbele', 2_530_000],
      ['', '', 2_855_000, '', '', '', 2_855_000],
    ],
    [-325_000, 90_000],
    2_530_000,
  ],
  [
    'what came in beside the payments',
    [
      ['MAPATO', '', '', 'MALIPO', '', ''],
      ['Tarehe', 'Maelezo', 'Tsh', 'Tarehe', 'Maelezo', 'Tsh'],
      ['24/12/26', 'Balance b/f', '1,460,000', '24/12/26', 'Pancha T 748 DUG', '25,000'],
      ['24/12/26', 'Kuuza betri chakavu', '90,000', '24/12/26', 'Balance c/f', '1,525,000'],
    ],
    [90_000, -25_000],
    1_525_000,
  ],
  [
    'days with their net movement below them',
    printed(`Opening balance 21/12/2026                       97,440,000.00
Monday 21/12/2026
   IB GURUDUMU TYRES SO-0116                       850,000.00 DR
   Net movement of the day                         850,000.00 DR
   Balance                                      96,590,000.00
Thursday 24/12/2026
   CHQ 000447 CASH                               3,300,000.00 DR
   CR TWIGA TILES HC-0322                        2,200,000.00 CR
   Net movement of the day                       1,100,000.00 DR
   Balance                                      95,490,000.00`),
    [-850_000, -3_300_000, 2_200_000],
    95_490_000,
  ],
  [
    'both pages, printed',
    printed(`RECEIPTS                                       PAYMENTS
Date      Particulars          Amount          Date      Particulars           Amount
01/10/26  Balance b/f         500,000          02/10/26  Tea and sugar         25,000
03/10/26  From operations   1,000,000          05/10/26  Balance c/f        1,475,000
          Total             1,500,000                    Total              1,500,000`),
    [-25_000, 1_000_000],
    1_475_000,
  ],
  [
    'messages below one day, of which one tells that money came back with its fee',
    printed(`Meseji za laini ya Tunduma 29/12/2026
09:15  Umelipa TZS 45,000 kwa TRUCK PARK. Ada TZS 0. Salio TZS 1,663,500
10:22  Umetuma TZS 70,000 kwa JACKSON 0754***181. Ada TZS 1,200. Salio TZS 1,592,300
10:31  Muamala wa TZS 70,000 kwa JACKSON umerudishwa pamoja na ada TZS 1,200. Salio TZS 1,663,500
11:00  Jishindie BODABODA! Tuma neno SHINDA kwenda 15***.
12:48  Umetoa TZS 200,000 kwa wakala 55***2. Ada TZS 3,600. Salio TZS 1,459,900`),
    [-45_000, -70_000, -1200, 70_000, 1200, -200_000, -3600],
    1_459_900,
  ],
  [
    'signed payments with their fees beside them',
    printed(`Tarehe             Maelezo                             Kiasi         Ada
27/12/2026 10:22   Malipo kwa dereva Omary Lema     -120,000      -1,500
28/12/2026 13:47   Lipa: Mzani Makambako             -45,000           0
28/12/2026 13:59   REJESHO: Mzani Makambako          +45,000           0
29/12/2026 12:15   Imepokelewa: 0754xxx771          +200,000           0`),
    [-121_500, -45_000, 45_000, 200_000],
    null,
  ],
  [
    'sides that only the headings above them tell',
    printed(`Tarehe   Maelezo                            Kutoka       Kuingia
24/10    Hamisho kutoka 06619236980                      5,000,000
18/10    NURU PETROLEUM T221DVF             2,288,080
18/10    Ada ya muamala                     3,500`),
    [5_000_000, -2_288_080, -3_500],
    null,
  ],
  [
    'a printed fee that is too small for a comma, and a number that is none',
    printed(`Opening float 3,000,500
Date        Details                      Out          Balance
18/10/2026  Name lookup charge           500        3,000,000
18/10/2026  Payout Mpaka 500         200,000        2,800,000
19/10/2026  Transaction fee            1,500        2,798,500
20/10/2026  Name lookup charge           500        2,798,000`),
    [-500, -200_000, -1_500, -500],
    2_798_000,
  ],
  [
    'a cash book whose debits came in',
    [
      ['Dr', '', '', '', 'Cr', '', '', ''],
      ['Date', 'Particulars', 'Folio', 'TZS', 'Date', 'Particulars', 'Folio', 'TZS'],
      ['01/10/26', 'Balance b/d', '', '100,000', '02/10/26', 'Parking', '12', '20,000'],
      ['05/10/26', 'Cash from Dar', '3', '400,000', '06/10/26', 'Balance c/d', '', '480,000'],
    ],
    [-20_000, 400_000],
    480_000,
  ],
  [
    'pages without balances, where a last payment leaves nothing',
    [
      ['Tarehe', 'Mapato', 'Kiasi', 'Tarehe', 'Matumizi', 'Kiasi'],
      ['01/10/26', 'Kutoka Dar', '100,000', '02/10/26', 'Chai', '20,000'],
      ['', '', '', '05/10/26', 'Posho last trip', '80,000'],
    ],
    [100_000, -20_000, -80_000],
    null,
  ],
  [
    'what a till kept of each payment, and handed on in one sum',
    [
      ['Till 778120 HARBO LOGISTICS'],
      ['Date', 'Payer', 'Reference', 'Gross', 'Commission', 'Net'],
      ['28/12/2026', 'TWIGA TILES', 'HL-0271', 2_700_000, 13_500, 2_686_500],
      ['29/12/2026', 'ASHA M', '', 45_000, 225, 44_775],
      ['29/12/2026', 'Settlement to bank', '', '', '', 2_731_275],
      ['TOTAL', '', '', 2_745_000, 13_725, 2_731_275],
    ],
    [2_686_500, 44_775],
    null,
  ],
  [
    'no pages: a second date beside the credit',
    [
      ['Trans Date', 'Details', 'Debit', 'Value Date', 'Credit', 'Balance'],
      ['02/10/2026', 'PUMA', '200,000', '02/10/2026', '', '800,000'],
      ['03/10/2026', 'TWIGA', '', '03/10/2026', '500,000', '1,300,000'],
    ],
    [-200_000, 500_000],
    1_300_000,
  ],
  [
    'a message from bank to bank',
    printed(`:25:03481764389
:60F:D261015USD300,00
:61:2610161016C1700,50NTRFNONREF//PW160311
:86:INWARD TT SAFINA
INV HC-0364
:61:2610161016RC1700,50NTRFNONREF
:86:REVERSAL
:62F:D261016USD300,00
-}`),
    [1700.5, -1700.5],
    -300,
  ],
  [
    'signs in front, between the balances of each day',
    printed(`Friday 09 October 2026   opened with 30,496.00
   +     250.00   Jengo Cement Works HL-0305
   -      20.00   swift fee
   closed with 30,726.00
1 in 250.00   1 out 20.00`),
    [250, -20],
    30_726,
  ],
  [
    "a wallet's day in sections with fees, where only its two balances tell that bills were paid",
    [
      ['Date', '20 October 2026'],
      ['Balance 00:00', 540_000],
      ['RECEIVED'],
      ['Time', 'From', 'Note', 'Amount', 'Fee'],
      ['07:15', 'HARBO LOGISTICS', 'from bank', 1_000_000, 0],
      ['Subtotal', '', '', 1_000_000, 0],
      ['SENT TO PEOPLE'],
      ['Time', 'To', 'Note', 'Amount', 'Fee'],
      ['08:02', 'Omary Kessy', 'posho', 70_000, 1400],
      ['08:40', 'Rashid Athumani', 'parking', 15_000, 550],
      ['Subtotal', '', '', 85_000, 1950],
      ['BILLS'],
      ['Time', 'Company', 'Note', 'Amount', 'Fee'],
      ['11:05', 'LUKU', 'umeme', 100_000, 0],
      ['Balance 11:30', 1_353_050],
    ],
    [1_000_000, -71_400, -15_550, -100_000],
    1_353_050,
  ],
  [
    'sections below each day, with times in place of days',
    [
      ['Opening balance', 500_000],
      ['Closing balance', 1_330_000],
      ['19 October 2026'],
      ['Time', 'Who', 'In', 'Out'],
      ['08:10', 'Harbo Logistics', 1_000_000, ''],
      ['09:30', 'Omary Kessy', '', 70_000],
      ['20 October 2026'],
      ['Time', 'Who', 'In', 'Out'],
      ['10:10', 'LUKU', '', 100_000],
    ],
    [1_000_000, -70_000, -100_000],
    1_330_000,
  ],
  [
    'a wallet that lists what has failed, and sums up its fees below it',
    [
      ['Muda', 'Maelezo', 'Hali', 'Kiasi kilichoingia', 'Kiasi kilichotoka', 'Ada'],
      ['29/12/2026 07:12', 'Pokea kutoka benki', 'Imekamilika', 500_000, '', ''],
      ['29/12/2026 08:03', 'Tuma kwa Jackson', 'Imekamilika', '', 60_000, 1200],
      ['29/12/2026 10:22', 'Tuma kwa Agnes', 'Imeshindikana', '', 80_000, ''],
      ['29/12/2026 10:40', 'IMESHINDIKANA - Omary', 'Imekamilika', 0, 0, 0],
      ['29/12/2026 11:02', 'PARKING T742DZG', 'Imekamilika', '', 10_000, ''],
      ['', 'Jumla ya ada', '', '', '', 1200],
    ],
    [500_000, -61_200, -10_000],
    null,
  ],
  [
    "a till's list with its fees, numbers and sides, and what belongs to a name set in below it",
    printed(`Muamala      Tarehe        Kwa / Kutoka                    Kiasi       Ada      Aina
7710023      28/12/2026    LUKU ya ofisi                 100,000         0      Malipo
7710077      28/12/2026    Thomas Kapinga                250,000     3,000      Kutuma
                              posho T 379 DMG
7710161      29/12/2026    Omary Kessy - rejesho          40,000         0     Kupokea
7710188      29/12/2026    Bodaboda                       12,000         0      Malipo

Jumla kutoka 362,000     Jumla ada 3,000     Jumla kuingia 40,000`),
    [-100_000, -253_000, 40_000, -12_000],
    null,
  ],
  [
    "an app's list, each entry with its time and invoice below it",
    printed(`Balance now 32,926.00
Today, Tuesday 20 October 2026
Mto Copper Traders   +1,950.00
11:40   HC-0302
Incoming payment fee   -20
11:01
Yesterday, Monday 19 October 2026
Twiga Tiles   +500.00
17:10   HL-0359
Balance at start of day   30,496.00`),
    [1950, -20, 500],
    32_926,
  ],
  [
    "an app's list without balances, names above their amounts and days below",
    printed(`Omary Kessy
-45,000.00
20 Oct 2026, 08:40
Twiga Tiles
+500,000.00
19 Oct 2026, 07:10`),
    [-45_000, 500_000],
    null,
  ],
  [
    "an app's list without signs, and a fee that stands below what it was taken for",
    printed(`20 October 2026
Sent to Omary Kessy          TSh 45,000
08:40 Fee TSh 550
Received from Harbo       TSh 1,000,000
07:15 Fees · 07`),
    [-45_550, 1_000_000],
    null,
  ],
  [
    'sections of which only the balances above them tell that cheques went out',
    printed(`Opening balance 01 Oct 2026               12,400.00
Closing balance 31 Oct 2026               16,465.00
DEPOSITS
05 Oct   WIRE IN KARANGA OILS HL-0317     3,900.00
12 Oct   SAFINA COLD FOODS                1,000.00
CHEQUES
20 Oct   1043                               800.00
31 Oct   Monthly fee                         35.00`),
    [3900, 1000, -800, -35],
    null,
  ],
  [
    'of two equal payments both, and what came back',
    printed(`20 October 2026
Sent to Juma                 45,000.00
Sent to Asha                 45,000.00
Reversal: Sent to Juma       45,000.00
Received from Harbo         100,000.00`),
    [-45_000, -45_000, 'open', 100_000],
    null,
  ],
  [
    'fees beside amounts, and one that stands alone',
    [
      ['Date', 'Details', 'Out', 'In', 'Charges'],
      ['01/10/2026', 'Juma', 50_000, '', 500],
      ['02/10/2026', 'Harbo', '', 300_000, ''],
      ['03/10/2026', 'Monthly charge', '', '', 2000],
    ],
    [-50_500, 300_000, -2000],
    null,
  ],
  [
    'no movement of a day that is only summed up',
    [
      ['Date', 'Money in', 'Money out', 'Balance'],
      ['01/10/2026', 1_000_000, 400_000, 900_000],
      ['02/10/2026', 500_000, 700_000, 700_000],
    ],
    [],
    700_000,
  ],
  [
    'sections whose titles and headings leave open who paid',
    [
      ['CUSTOMER PAYMENTS'],
      ['Date', 'Name', 'Amount'],
      ['11/10/2026', 'Twiga', 100_000],
      ['12/10/2026', 'Jengo', 50_000],
      ['MONEY OUT'],
      ['Date', 'Name', 'Amount'],
      ['11/10/2026', 'Juma', 20_000],
    ],
    ['open', 'open', -20_000],
    null,
  ],
  [
    'what is left of an amount beside the whole of it, also where no balance stands before it',
    [
      ['Date', 'Customer', 'Gross', 'Commission', 'Net', 'Till balance'],
      ['19/10/2026', 'Juma', 100_000, 1000, 99_000, 599_000],
      ['19/10/2026', 'Asha', 50_000, 500, 49_500, 648_500],
      ['20/10/2026', 'To bank', -600_000, 0, -600_000, 48_500],
    ],
    [99_000, 49_500, -600_000],
    48_500,
  ],
  [
    'messages on a phone, each below its day',
    printed(`12/10/2026 08:41
Ndugu mteja, akaunti 066****6980 imepokea TZS 3,900,000.00 kutoka kwa
MLIMA STEEL, kumb. HC-0232. Salio jipya TZS 100,490,000.00.
13/10/2026 10:03
Namba yako ya siri ni 482113.
13/10/2026 10:05
Umetuma TZS 5,000,000.00 kwenda NURU. Salio jipya TZS 95,490,000.00.`),
    [3_900_000, -5_000_000],
    95_490_000,
  ],
  [
    'a summary below a day, and its totals prove what stands in each section',
    printed(`19 October 2026
Balance last statement 2,000,000.00
2 credits 1,300,000.00
2 debits 505,000.00
Money out
12 Oct CONVERSION OF 200.00 AT 2,500.00 500,000.00
13 Oct LEDGER 5,000.00
Money in
12 Oct TWIGA TILES 1,000,000.00
13 Oct JENGO 300,000.00`),
    [-500_000, -5000, 1_000_000, 300_000],
    null,
  ],
  [
    "a till's book whose headings stand below its first lines, and whose cash was counted",
    [
      ['Salio Jumanne jioni', '', '', '', 1_460_000],
      ['Jtano 14/10', 'toka bank', '', 3_300_000, ''],
      ['', 'posho', 250_000, '', ''],
      ['', 'salio', '', '', 4_510_000],
      ['15 Oct', 'parking', 10_000, '', ''],
      ['SAMORA AVENUE 12', 'tarehe / maelezo', 'OUT', 'IN', ''],
      ['', 'chai', 18_000, '', ''],
      ['', 'salio', '', '', 4_482_000],
      ['Imehesabiwa cash', 'sawa', '', '', 4_482_000],
    ],
    [3_300_000, -250_000, -10_000, -18_000],
    4_482_000,
  ],
  [
    'sections with a heading above and only an amount below',
    printed(`CREDITS
02 Oct  TWIGA TILES HL-1         500,000.00
05 Oct  JENGO                    300,000.00
                                 800,000.00
DEBITS
03 Oct  PUMA                     100,000.00
06 Oct  FUNDI                     50,000.00
                                 150,000.00`),
    [500_000, 300_000, -100_000, -50_000],
    null,
  ],
  [
    'bare days below a month, which begin in the one before, and amounts in short',
    [
      ['Mtunzaji: Halima', '', '', 'Oktoba 2026'],
      ['Siku', 'Maelezo', 'Imeingia', 'Imetoka', 'Baki'],
      ['', 'Baki', '', '', '1m'],
      ['29', 'Posho', '', '100k', '900k'],
      ['30', 'Parking', '', '10k', '890k'],
      ['1', 'Kutoka benki', '495k', '', '1.385m'],
    ],
    [-100_000, -10_000, 495_000],
    1_385_000,
  ],
  [
    'cheques by their payees, without the one that bounced',
    [
      ['Date', 'Payee', 'Amount', 'Status'],
      ['12/10/2026', 'Fundi Truck Spares', 1_200_000, 'Cleared'],
      ['13/10/2026', 'Kibaha Tyre Centre', 900_000, 'Bounced'],
      ['14/10/2026', 'Gurudumu Tyres', 450_000, 'Cleared'],
    ],
    [-1_200_000, -450_000],
    null,
  ],
  [
    'two things that were paid together',
    printed(`Nilianza na 800,000
12/10/2026 posho 150,000 imebaki 650,000
15/10/2026 chai 15,000 na maji 5,000 imebaki 630,000
16/10/2026 mlinzi 120,000 imebaki 510,000`),
    [-150_000, -20_000, -120_000],
    510_000,
  ],
  [
    'a list whose lines say "paid" and "received", as messages do',
    printed(`Available balance TZS 140,926,500.00

Mon 28 Dec 2026
Monthly maintenance fee
- TZS 28,500
Bal 140,926,500

Mon 28 Dec 2026
Paid to GURUDUMU TYRES ref SO-0118
- TZS 1,750,000
Bal 140,955,000

Sun 27 Dec 2026
Received from JENGO CEMENT WORKS
+ TZS 3,900,000
Bal 142,705,000`),
    [-28_500, -1_750_000, 3_900_000],
    140_926_500,
  ],
  [
    'empty cells that hold a 0, where a fee comes back right below it',
    [
      ['Date', 'Details', 'Out', 'In', 'Balance'],
      ['21/12/2026', 'Opening', '', '', 6_200_000],
      ['21/12/2026', 'Transfer from operations', 0, 8_000_000, 14_200_000],
      ['22/12/2026', 'NURU', 3_500_000, 0, 10_700_000],
      ['22/12/2026', 'Transfer fee', 5_000, 0, 10_695_000],
      ['24/12/2026', 'Reversal transfer fee', 0, 5_000, 10_700_000],
    ],
    [8_000_000, -3_500_000, -5_000, 5_000],
    10_700_000,
  ],
  [
    'a line without its amount, right below the opening balance',
    [
      ['Date', 'Details', 'Out', 'In', 'Balance'],
      ['21/12/2026', 'Opening', '', '', 6_200_000],
      ['21/12/2026', 'Transfer from operations', '', '', 14_200_000],
      ['22/12/2026', 'NURU', 3_500_000, '', 10_700_000],
      ['23/12/2026', 'Returned', '', 5_000, 10_705_000],
    ],
    ['open', -3_500_000, 5_000],
    10_705_000,
  ],
];

// Each case also guards against the readers meant for other forms, because the first one that
// returns rows wins. The table with "Trans Date" and "Value Date" has two columns of days, as a
// cash book with two pages has, and must still come out as one table with -200_000 and 500_000.
// The name of the form only fills the title of the test, so the body skips it.
it.each(CASES)('reads %s', (_, rows, moved, closing) => {
  // Nothing but the rows is handed over, so the form has to be told from the cells themselves. For
  // the till, 2,700,000 - 13,500 = 2,686,500 ties gross, commission and net together. The
  // 2,731,275 settled to the bank is 2,686,500 + 44,775, the same money once more, and must not
  // become a third movement.
  const { lines, proof } = readStatement(rows);
  // The whole list is compared, so a lost, doubled or swapped line fails just as a wrong sign
  // does. An amount is read only where the movement is 'moved'; the word 'open' keeps an undecided
  // line in its place. In the last case the balance rises from 6_200_000 to 14_200_000 beside
  // empty amounts, and the line stays open instead of being filled with 8_000_000. Days that are
  // only summed up give an empty list.
  expect(lines.map(({ movement }) => (movement.is === 'moved' ? movement.amount : 'open'))).toEqual(moved);
  // The closing balance is the one after the newest movement, which need not be the one printed
  // last. The app's list that starts with "Balance now" ends with the balance at the start of the
  // day: 30,496 + 500 - 20 + 1,950 = 32,926, and that stands at the top. An overdrawn account
  // closes below zero, as the bank's message does with -300. With toBe, a null is never taken for
  // a balance of 0.
  expect(proof.closing).toBe(closing);
  // Between the two payments of the phone messages stands one that tells a secret number. It moves
  // no money, and its text must not run into the narration of the payment before or after it. The
  // check runs for all cases, though only that one contains the digits, and it also passes where
  // there are no lines, since some() of an empty list is false.
  expect(lines.some(({ narration }) => narration.includes('482113'))).toBe(false);
});

/**
 * The places of the rows matter: the second expectation takes out the row at index 2, the text
 * that stands above all lines. The two rows with a text alone end after their second cell, so they
 * have neither amount nor balance. The balances run through without them: 9,000,000 - 1,000,000 =
 * 8,000,000, then 6,000,000, then 5,900,000. Any doubt in the results thus comes from the texts
 * and not from the sums.
 */
const ADVANCES = [
  ['Date', 'Details', 'Out', 'Balance'],
  ['', 'Opening balance', '', '9,000,000.00'],
  ['', 'MKUKI CHALINZE'],
  ['12/10/2026', 'advance', '1,000,000.00', '8,000,000.00'],
  ['13/10/2026', 'advance', '2,000,000.00', '6,000,000.00'],
  ['', 'T 103 DNG'],
  ['14/10/2026', 'posho', '100,000.00', '5,900,000.00'],
];
/**
 * Lays a row out as one line of fixed widths: 12 for the day, 20 for the words and 16 for each
 * figure, which is set to the right as in print. An empty figure still takes its 16 places, so the
 * opening balance ends at place 64 like the balances below it. A longer day or text would not be
 * cut but would push the figures out of their columns; the longest words here have 15 letters.
 */
const asPrinted = (rows: readonly Row[]): readonly Row[] =>
  rows.map(([day, words = '', ...figures]) => [
    String(day).padEnd(12) + String(words).padEnd(20) + figures.map((each) => String(each).padStart(16)).join(''),
  ]);

// Both forms get the same rows and the same expectations, so a text alone must mean the same
// whether its place is known from cells or only from spaces. The sheet passes through unchanged.
test.each([
  ['a sheet', (rows: readonly Row[]) => rows],
  ['a printed text', asPrinted],
])(
  'a text alone in %s tells of the lines below it where the first one stands above all lines, else it is in doubt',
  (_, form) => {
    // The form is applied last, after a row may have been taken out, so the printed text has no
    // gap where that row stood. Every line gives three values, and an undefined among them says
    // that the line has no title or no doubt. Amounts are left out, as the cases above cover them.
    const read = (rows: readonly Row[]) =>
      readStatement(form(rows)).lines.map(({ title, narration, endInDoubt }) => [title, narration, endInDoubt]);
    // As a text already stands above the first line, the texts are read as titles: "MKUKI
    // CHALINZE" holds for both advances until "T 103 DNG" takes over. The texts give no lines of
    // their own, and neither does the opening balance, so six rows below the headings leave three
    // lines.
    expect(read(ADVANCES)).toEqual([
      ['MKUKI CHALINZE', 'advance', undefined],
      ['MKUKI CHALINZE', 'advance', undefined],
      ['T 103 DNG', 'posho', undefined],
    ]);
    // Without the first text nothing tells whether "T 103 DNG" ends the advance above it or heads
    // the posho below it. It is then added to the narration of the line above and given once more
    // as endInDoubt, so that a caller can tell which part is uncertain, and the line below gets no
    // title. toSpliced returns a copy, so ADVANCES is whole again when the second form runs.
    expect(read(ADVANCES.toSpliced(2, 1))).toEqual([
      [undefined, 'advance', undefined],
      [undefined, 'advance T 103 DNG', 'T 103 DNG'],
      [undefined, 'posho', undefined],
    ]);
  },
);

// Each entry tells where the words stand, then the text, then what is expected of each line as its
// amount and narration. The hard part is which neighbour a line of words belongs to, and balances
// can settle it: 1,763,500 - 250,000 = 1,513,500 fits the line of "TUMA PESA". A fee counts in the
// amount and also stays in the words, so 85,000 with 1,100 gives -86100 and "ada 1,100". Lines
// such as "Thank you for banking with us" must not end up in any narration.
test.each([
  [
    'beside the balance below its amount',
    `Salio la mwanzo  TSh 1,763,500
--- Jumatatu 19 Okt ---
TUMA PESA THOMAS KAPINGA                -250,000
   Kumb: posho T379DMG                  Salio 1,513,500
LIPA KWA SIMU BUGURUNI TYRE REPAIR       -45,000
   Kumb: pancha T671DXT                 Salio 1,468,500
ADA ZA MIAMALA YA SIKU                    -4,200
                                        Salio 1,464,300`,
    [
      '-250000 TUMA PESA THOMAS KAPINGA Kumb: posho T379DMG',
      '-45000 LIPA KWA SIMU BUGURUNI TYRE REPAIR Kumb: pancha T671DXT',
      '-4200 ADA ZA MIAMALA YA SIKU',
    ],
  ],
  [
    'above its amount, which has its balance beside it',
    `Last 3 transactions
Today, 20 October
10:55 Service fee
- TZS 2,360.00   bal. 104,410,140.00
10:54 Mizani deposit
- TZS 1,200,000.00   bal. 104,412,500.00
10:12 Tanganyika - HL-0370
+ TZS 2,700,000.00   bal. 105,612,500.00
Thank you for banking with us`,
    ['-2360 10:55 Service fee', '-1200000 10:54 Mizani deposit', '2700000 10:12 Tanganyika - HL-0370'],
  ],
  [
    'below its amount, which a lone letter marks',
    `OPENING 261018 C 36,896.00
01 18OCT C 1,700.00
   UMOJA RELIEF
02 19OCT D 15,000.00
   TO OPERATIONS
03 19OCT D 25.00
   SWIFT COPY
CLOSING 261019 C 23,571.00
SUM D 15,025.00 C 1,700.00`,
    ['1700 UMOJA RELIEF', '-15000 TO OPERATIONS', '-25 SWIFT COPY'],
  ],
  [
    'below its amount, which a word marks, and none of them is the title',
    `Account 06619236980
Oct 19  Debit   25,000.00   Balance 112,188,500.00
        SMS alerts September
Oct 20  Credit  1,350,000.00  Balance 113,538,500.00
        Kopa Ridge Mining QT-0378`,
    ['-25000 SMS alerts September', '1350000 Kopa Ridge Mining QT-0378'],
  ],
  [
    'between its time and its amount',
    `20 Oct 2026 10:55
Payment to Mizani
TZS 1,200,000.00 debited
20 Oct 2026 10:12
Payment from Tanganyika HL-0370
TZS 2,700,000.00 credited
Available balance TZS 104,410,140.00`,
    ['-1200000 Payment to Mizani', '2700000 Payment from Tanganyika HL-0370'],
  ],
  [
    'on both sides of the fee, and signs behind the amounts',
    `Salio: TSh 612,900
JUMANNE 20/10/2026
 11:52  Imetumwa: Omary Kessy                     85,000-
        posho T 103 DQC                           ada 1,100-
 10:07  Imepokelewa: HARBO LOGISTICS             500,000+
Salio la kuanzia: TSh 199,000`,
    ['-86100 11:52 Imetumwa: Omary Kessy posho T 103 DQC ada 1,100', '500000 10:07 Imepokelewa: HARBO LOGISTICS'],
  ],
  [
    'behind its amount and its day',
    `3,400.00 CR  19/10/2026  Jengo Cement HC-0368
15,000.00 DR  19/10/2026  To operations
Balance 47,709.00 CR`,
    ['3400 Jengo Cement HC-0368', '-15000 To operations'],
  ],
  [
    'behind its amount and its balance',
    `20/10/2026 105,612,500.00 +2,700,000.00 Tanganyika HL-0370
20/10/2026 104,412,500.00 -1,200,000.00 Mizani
20/10/2026 104,410,140.00 -2,360.00 Service fee`,
    ['2700000 Tanganyika HL-0370', '-1200000 Mizani', '-2360 Service fee'],
  ],
  [
    'behind the amount of a single line',
    `Opening balance 102,912,500.00
20/10/2026 2,700,000.00 Tanganyika HL-0370
Closing balance 105,612,500.00`,
    ['2700000 Tanganyika HL-0370'],
  ],
])('the words of a line stand %s', (_, text, told) => {
  // The texts keep their indents and line breaks on the way in, so a "Kumb:" line still starts
  // further right than the payment it belongs to.
  const { lines } = readStatement(printed(text));
  // Amount and words are joined into one string, so words that land on the neighbouring payment
  // fail even where both amounts are right. A movement that is not 'moved' prints as "false" and
  // can match none of the expected strings. Words taken for a title would be missing from the
  // narration and fail as well.
  expect(lines.map(({ movement, narration }) => `${movement.is === 'moved' && movement.amount} ${narration}`)).toEqual(
    told,
  );
});

test('balances that the lines contradict bear nothing out', () => {
  // The lines lead from 100,000 to 100,000 + 70,000 - 10,000 = 160,000, far from the 999,000
  // printed as closing balance. The headings "In" and "Out" tell the sides without any balance, so
  // the contradiction lies in the balances alone.
  const { proof } = readStatement([
    ['Opening balance', 100_000],
    ['Closing balance', 999_000],
    ['Date', 'Who', 'In', 'Out'],
    ['20/10/2026', 'Juma', 70_000, ''],
    ['21/10/2026', 'Ali', '', 10_000],
  ]);
  // Two balances are printed, yet the flag is false: it asks for balances that agree with the
  // lines, and not merely for balances in the text.
  expect(proof.hasBalances).toBe(false);
});

/**
 * Starts the cell with index n at place 18 * n, so an empty cell leaves a gap and the next one
 * keeps its column: the balance at index 4 starts at place 72. Unlike in asPrinted, the figures
 * begin at the left edge of their column. A cell of 18 letters or more would run into the next
 * one. The cells are split at semicolons because the amounts contain commas.
 */
const inColumns = (rows: readonly string[]) =>
  printed(rows.map((row) => row.split(';').reduce((line, cell, at) => line.padEnd(18 * at) + cell, '')).join('\n'));

// The two runs differ in two things at once: payments without a sign beside an empty fee, and
// payments with a minus beside a fee of 0. The gap of the first run is the harder one, as the line
// then has one figure fewer than its neighbours.
test.each([
  ['nothing', '', ''],
  ['a zero', '-', '0'],
])('a printed fee is told from its payment where another line has %s', (_, sign, none) => {
  // The balances hold only if the fees are taken off too: 800,000 - 120,000 - 1,500 = 678,500,
  // then 678,500 - 20,000 = 658,500, then 658,500 - 140,000 - 2,000 = 516,500. The line without a
  // fee stands between two that have one, so its balance could be mistaken for a fee if the
  // columns were only counted.
  const { lines } = readStatement(
    inColumns([
      'Tarehe;Muamala;Kiasi;Ada;Salio',
      '28/12/2026;Salio la kuanzia;;;800,000',
      `28/12/2026;Umetuma JUMA;${sign}120,000;1,500;678,500`,
      `29/12/2026;Umelipa maji;${sign}20,000;${none};658,500`,
      `29/12/2026;Umetuma ASHA;${sign}140,000;2,000;516,500`,
    ]),
  );
  // A fee that is absent and a fee of 0 count as the same here, so both runs can share one
  // expectation. The fee is positive even where the payment is printed with a minus, and the
  // opening balance gives no line.
  expect(lines.map(({ movement }) => movement.fee ?? 0)).toEqual([1500, 0, 2000]);
});
