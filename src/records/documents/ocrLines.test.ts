/*
 * Lays out pieces of text by pixels and checks the text that `linearizeOcrBlocks` makes of them:
 * its rows, the last letters of plates, amounts beside labels, and breaks between documents.
 */
import type { RecognisedLine } from '@/platform/textRecognition';

import { linearizeOcrBlocks } from './ocrLines';

type Place = readonly [text: string, left: number, top: number, width: number, elements?: readonly Place[]];

/** A line of text, 20 pixels high. */
function line([text, left, top, width, elements = []]: Place): RecognisedLine {
  // Nested places become the elements of their line, made by this same function.
  return { text, frame: { left, top, width, height: 20 }, elements: elements.map(line) };
}

// Distances are chosen to fall on one side of a limit. The two amounts are 20 pixels from
// "Premium" and 22 from "Premium Tax & Levy", yet go to the latter, which has two labels. The
// cards lie 100 pixels apart, where rows of this height break above 56.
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
  ['nothing placed', [], 'as read'],
])('reads %s', (_, places, text) => {
  // The blanks around the fallback must be gone from the result.
  expect(linearizeOcrBlocks([{ lines: places.map(line) }], ' as read ')).toBe(text);
});
