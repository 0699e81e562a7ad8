/*
 * Runs whole statements through readAccounts and compares the entries that come out, each written
 * as its day, signed amount and narration. Samples are rows of cells, or printed text cut into
 * rows of one cell. Where their amounts bear no sign, the step from one balance to the next shows
 * which way the money went, so a figure can't be changed without the balances behind it. A test of
 * its own covers balances that don't follow on.
 */
import { readAccounts } from '@/records/statements/statementAccounts';
import type { Row } from '@/records/statements/tableHeadings';

/**
 * Columns stay inside the one cell, with or without blanks between them, so the end of a figure
 * must be found in the text: "6,800.0041,351.00" is 6,800.00 and 41,351.00, as 34,551.00 +
 * 6,800.00 = 41,351.00.
 */
const printed = (text: string): readonly Row[] => text.split('\n').map((line) => [line]);

/**
 * Opening balances, sums of a day or month and the advert stand in the rows but must be missing
 * from the lines. Money out is negative even where only the balance tells it: 123,105 goes down to
 * 121,105, so the 2,000 between them is -2000.
 */
const CASES: readonly (readonly [form: string, rows: readonly Row[], lines: readonly string[]])[] = [
  [
    'days alone above their lines, and sums of each day',
    [
      ['Maelezo', 'Toleo', 'Amana', 'Salio'],
      ['Salio la kuanzia', '', '', 120_000],
      ['Ijumaa 16 Oktoba 2026', '', '', ''],
      ['Kopa QT-0294', '', 2000, 122_000],
      ['jumla ya siku', '', 2000, ''],
      ['Jumatatu 19 Oktoba 2026', '', '', ''],
      ['Ada ya akaunti', 500, '', 121_500],
    ],
    ['2026-10-16 2000 Kopa QT-0294', '2026-10-19 -500 Ada ya akaunti'],
  ],
  [
    'days without a year, and marks for "as above"',
    [
      ['', '', 'katoa', 'kaingiza', 'bakaa'],
      ['18/10', 'bakaa mbele', '', '', 9000],
      ['19/10', 'posho DNJ', '2,000/=', '', 7000],
      ['"', 'parking', 500, '', 6500],
      ['20.10', 'maji', 100, '', 6400],
    ],
    ['2026-10-19 -2000 posho DNJ', '2026-10-19 -500 parking', '2026-10-20 -100 maji'],
  ],
  [
    'bare days below their month, whose sums tell what went out',
    [
      ['', '', '', 'bakaa ya 25/9', 160_000_000],
      ['SEPTEMBA 2026', '', '', '', ''],
      [26, 'Mto QT-0178 na VAT', '', '4602000/=', ''],
      [27, 'Weekly share', '45000000/=', '', ''],
      ['', 'jumla Sept', 45_000_000, 4_602_000, 119_602_000],
      ['OKTOBA 2026', '', '', '', ''],
      [1, 'toka akaunti ya dola', '', '44200000/=', ''],
      ['', 'jumla Okt', '', 44_200_000, 163_802_000],
    ],
    [
      '2026-09-26 4602000 Mto QT-0178 na VAT',
      '2026-09-27 -45000000 Weekly share',
      '2026-10-01 44200000 toka akaunti ya dola',
    ],
  ],
  [
    'columns without blanks between them',
    printed(`TXN DATEVALUE DATEDETAILSDEBITCREDITBALANCE
14OCT2026OPENING BALANCE 34,551.00
15OCT202615OCT2026INW SWIFT JENGO QT-0330 6,800.0041,351.00
19OCT202619OCT2026MAINT FEE 12.0041,339.00`),
    ['2026-10-15 6800 INW SWIFT JENGO QT-0330', '2026-10-19 -12 MAINT FEE'],
  ],
  [
    'short days and sums that only words stand in front of',
    printed(`TareheMaelezoImetokaImeingiaSalio
01OCT26SALIO ANZIA123,983,500.00
01OCT26TRF FRM OWN USD A/C 44,200,000.00  168,183,500.00
04OCT26BULK FILE OWNERS SHARE -48,000,000.00 120,183,500.00
SALIO LA MWISHO120,183,500.00`),
    ['2026-10-01 44200000 TRF FRM OWN USD A/C', '2026-10-04 -48000000 BULK FILE OWNERS SHARE'],
  ],
  [
    'names above their amounts, invoices below them, and the day in the head',
    printed(`Statement for 20 October 2026
Ref  Money out  Money in  Balance
Opening 120,905.00
Kopa Ridge
K88120 -  1,350.00  122,255.00
QT-0378 half
Diesel Clinic
K88172 3,000.00  -  119,255.00
prepayment
Jengo Cement
K88133 -  1,100.00  120,355.00
QT-0373
Closing 120,355.00`),
    [
      '2026-10-20 1350 Kopa Ridge K88120 - QT-0378 half',
      '2026-10-20 -3000 Diesel Clinic K88172 - prepayment',
      '2026-10-20 1100 Jengo Cement K88133 - QT-0373',
    ],
  ],
  [
    'names above their amounts, below the day of each',
    printed(`Opening balance 120,905
16 Oktoba 2026
Kopa Ridge QT-0294
2,200 123,105
Petty cash Dar es Salaam
2,000 121,105
19 Oktoba 2026
Ada ya akaunti
1,500 119,605`),
    [
      '2026-10-16 2200 Kopa Ridge QT-0294',
      '2026-10-16 -2000 Petty cash Dar es Salaam',
      '2026-10-19 -1500 Ada ya akaunti',
    ],
  ],
  [
    'messages of several forms, and an advert between them',
    printed(`PWANI: TZS 1,350.00 imeingia A/C ***6980 tar 20/10/2026 saa 08:05. UMOJA HC-0353. Salio TZS 114,561.00
08:47 20/10 +1,350.00 ***6980 MTO HC-0335 salio 115,911.00
PWANI: Shinda TZS 1,000.00 ukilipa kwa kadi!
PWANI: A/C ***6980 credited TZS 2,301.00 20-OCT-26 09:29
SAFINA HC-0319 Bal TZS 118,212.00
09:50 20/10 -900.00 ***6980 LIPA NAMBA 5521 salio 117,312.00`),
    [
      '2026-10-20 1350 tar . UMOJA HC-0353',
      '2026-10-20 1350 MTO HC-0335',
      '2026-10-20 2301 SAFINA HC-0319',
      '2026-10-20 -900 LIPA NAMBA 5521',
    ],
  ],
  [
    'a number that goes on in the next line',
    printed(`Balance brought forward 90,000.00
17 Oct 2026 EFT TANGANYIKA INV HL- 2,700.00 92,700.00
   0370 DSM-MBEYA
18 Oct 2026 EFT JENGO 3,900.00 96,600.00
   HL-0263
19 Oct 2026 EFT PWANI 3,000.00 99,600.00
   HL-0376`),
    [
      '2026-10-17 2700 EFT TANGANYIKA INV HL-0370 DSM-MBEYA',
      '2026-10-18 3900 EFT JENGO HL-0263',
      '2026-10-19 3000 EFT PWANI HL-0376',
    ],
  ],
];

// The fee is 50 but the balance falls by 100, from 106,000 to 105,900, so no chain runs through
// it. Three entries lead up to that break and three lead on from it, as many as LEAST_ENTRIES asks
// for: either side could pass for an account by itself.
it('reads nothing of entries of which one would be lost', () => {
  const text = `Statement for 20 October 2026
Opening 100,000
Kopa
1,000 101,000
Jengo
2,000 103,000
Mto
3,000 106,000
Fee
50 105,900
Twiga
1,500 107,400
Nyota
1,600 109,000
Safina
1,700 110,700`;
  // The lines of all accounts are put together, so half a statement read from either side of the
  // break fails here.
  expect(readAccounts(printed(text)).flatMap(({ lines }) => lines)).toEqual([]);
});

it.each(CASES)('reads %s', (_, rows, lines) => {
  // Days such as 19/10 name no year and are expected in 2026, so the clock is held on the day of
  // the latest entries.
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
  // Each sample holds one account. If none is read, told is undefined, which can't equal the
  // lines.
  const [read] = readAccounts(rows);
  const told = read?.lines.map(
    ({ day, movement, narration }) => `${day} ${movement.is === 'moved' ? movement.amount : movement.is} ${narration}`,
  );
  expect(told).toEqual(lines);
});
