/*
 * Checks how placed lines become text in reading order. The table gives positions straight to
 * linearizeOcrBlocks, while the tests after it first send broken cells through withWholeCells,
 * because reading by rows alone would leave the halves of a cell on different lines.
 */
import type { RecognisedLine } from '@/platform/textRecognition';

import { linearizeOcrBlocks } from './ocrLines';
import { withWholeCells } from './wrappedCells';

type Place = readonly [text: string, left: number, top: number, width: number, elements?: readonly Place[]];

/** Lines 20 pixels high. */
function line([text, left, top, width, elements = []]: Place): RecognisedLine {
  return { text, frame: { left, top, width, height: 20 }, elements: elements.map(line) };
}

// Positions decide here, not the order of the input: "500,000" at top 2 joins "Amount" at top 0.
// Two cases differ only in where the amount starts: 24 pixels lower and to the right it joins its
// label, but at the left edge below a sentence it keeps its own line. Between the two cards 100
// pixels are empty, which gives a form feed, while the 5 pixels within a card give a line break.
it.each<[string, readonly Place[], string]>([
  [
    'columns by rows',
    [
      ['Amount', 0, 0, 80],
      ['Date', 0, 30, 80],
      ['500,000', 200, 2, 80],
      ['04/03/2026', 200, 31, 80],
    ],
    'Amount 500,000\nDate 04/03/2026',
  ],
  [
    'the last letter of a plate, on a line of its own',
    [
      ['T123 AB', 0, 0, 100],
      ['C', 104, 22, 14],
      ['Next', 0, 60, 80],
    ],
    'T123 AB C\nNext',
  ],
  ['a letter that only its word has', [['T123 AB', 0, 0, 100, [['C', 104, 3, 14]]]], 'T123 AB C'],
  [
    'an amount below its label',
    [
      ['Total', 0, 0, 80],
      ['TZS 106,200', 200, 24, 80],
      ['Thank you', 0, 60, 80],
    ],
    'Total TZS 106,200\nThank you',
  ],
  [
    'two amounts to the row that names both',
    [
      ['Premium', 0, 0, 80],
      ['90,000 16,200', 200, 20, 90],
      ['Premium Tax & Levy', 0, 42, 80],
    ],
    'Premium\nPremium Tax & Levy 90,000 16,200',
  ],
  [
    'a message whose line breaks before an amount',
    [
      ['Levy TZS 600. Your balance is', 0, 0, 300],
      ['TZS 45,300.', 0, 24, 80],
    ],
    'Levy TZS 600. Your balance is\nTZS 45,300.',
  ],
  [
    'two cards on one photo',
    [
      ['Card A', 0, 0, 80],
      ['T 1', 0, 25, 80],
      ['Card B', 0, 145, 80],
      ['T 2', 0, 170, 80],
    ],
    'Card A\nT 1\fCard B\nT 2',
  ],
  [
    'each side of a form by itself',
    [
      ['From account / Mlipaji', 0, 0, 90],
      ['To account / Mlipwaji', 400, 0, 80],
      ['00128403536', 0, 26, 110],
      ['NBC 05945582490', 401, 26, 150],
      ['DIESEL CLINIC', 0, 52, 130],
      ['TRUCK SPARES', 400, 52, 120],
      ['Amount', 0, 90, 60],
      ['Reference', 400, 90, 80],
    ],
    'From account / Mlipaji\n00128403536\nDIESEL CLINIC\nTo account / Mlipwaji\nNBC 05945582490\nTRUCK SPARES\nAmount Reference',
  ],
  ['nothing placed', [], 'as read'],
])('reads %s', (_, places, text) => {
  // The second argument is the fallback, which comes back trimmed when nothing was placed.
  expect(linearizeOcrBlocks([{ lines: places.map(line) }], ' as read ')).toBe(text);
});

it('puts amounts together that narrow columns have broken', () => {
  // Halves share a left edge and are 28 pixels apart. Only the figures join: "BORDER" stays on a
  // line of its own.
  const cells: readonly Place[] = [
    ['RUSUMO', 0, 0, 80],
    ['12,400,', 200, 0, 80],
    ['1,180.', 400, 0, 60],
    ['BORDER', 0, 28, 80],
    ['000.00', 200, 28, 70],
    ['00', 400, 28, 20],
  ];
  expect(linearizeOcrBlocks(withWholeCells([{ lines: cells.map(line) }]))).toBe(
    'RUSUMO 12,400,000.00 1,180.00\nBORDER',
  );
});

it('puts the fields of a narrow screen together that it has broken anywhere', () => {
  const rows: readonly (readonly [top: number, label: string, value: string])[] = [
    [0, 'Benefi-', 'RUSUMO BOR'],
    [30, 'ciary', 'DER SERVIC'],
    [60, '', 'ES'],
    [100, 'Amount', 'TZS 3,250,'],
    [130, '', '000.00'],
    [170, 'Date', '2026-12-2'],
    [200, '', '8 16:22'],
  ];
  // Values end at 400 whatever their length, as at a right edge: "ES" starts at 376, "TZS 3,250,"
  // at 280.
  const lines = rows.flatMap(([top, label, value]): readonly Place[] => [
    ...(label ? [[label, 0, top, 80] as const] : []),
    [value, 400 - value.length * 12, top, value.length * 12],
  ]);
  expect(linearizeOcrBlocks(withWholeCells([{ lines: lines.map(line) }]))).toBe(
    'Beneficiary: RUSUMO BORDER SERVICES\nAmount: TZS 3,250,000.00\nDate: 2026-12-28 16:22',
  );
});

it("puts the cells of a bank's only payment together behind their headings", () => {
  // The column below "+" has no heading to use, so its text comes first without a label; "From A"
  // is completed to "From account".
  const rows = [
    ['Date', 'From A', '+', 'Amount', 'Purpose', 'Status'],
    ['28-12-', '0189162', 'RUSUMO', '12,400,', 'DEPOSIT', 'Done'],
    ['2026', '5371', 'BORDER', '000.00', 'JANUARY', ''],
  ];
  const cells = rows.flatMap((texts, row) =>
    texts.flatMap((text, column): readonly Place[] => {
      // Headings are at 0 and the two rows at 48 and 76, so the halves of a cell are closer to
      // each other than to their heading.
      const place = [text, column * 200, row === 0 ? 0 : 20 + row * 28, text.length * 12] as const;
      return text ? [[...place, [place]]] : [];
    }),
  );
  expect(linearizeOcrBlocks(withWholeCells([{ lines: cells.map(line) }]))).toBe(
    'RUSUMO BORDER\nDate: 28-12-2026\nFrom account: 01891625371\nAmount: 12,400,000.00\nPurpose: DEPOSIT JANUARY\nStatus: Done',
  );
});
