import type { RecognisedText, TextFrame } from '@/platform/textRecognition';

import { linearizeOcrBlocks } from './ocrLines';
import { rotateTextUpright } from './rotateTextUpright';
import { isSlipText } from './splitIntoSlips';
import { splitSideBySideDocuments } from './splitSideBySideDocuments';

/** Returns text as OCR does for two documents side by side: each line runs over the whole picture. */
function blocksOf(lines: readonly string[], place = (frame: TextFrame) => frame): RecognisedText['blocks'] {
  const read = lines.map((text, row) => {
    const elements = [...text.matchAll(/\S+/g)].map(({ 0: word, index }) => ({
      text: word,
      frame: place({ left: index * 10, top: row * 30, width: word.length * 10, height: 20 }),
    }));
    const frame = place({ left: 0, top: row * 30, width: text.length * 10, height: 20 });
    return { text: text.replace(/\s+/g, ' '), frame, elements };
  });
  return [{ lines: read }];
}

const read = (lines: readonly string[]) =>
  splitSideBySideDocuments(blocksOf(lines), (side) => isSlipText(linearizeOcrBlocks(side))).map((side) =>
    linearizeOcrBlocks(side),
  );

it('reads two slips that lie beside each other one after the other, and a slip in two columns as one', () => {
  expect(
    read([
      'NMB BANK                 CRDB BANK',
      'Date 04/03/2026          Date 05/03/2026',
      'Amount      TZS 5,000    Total  TZS 70,000',
    ]),
  ).toEqual(['NMB BANK\nDate 04/03/2026\nAmount TZS 5,000', 'CRDB BANK\nDate 05/03/2026\nTotal TZS 70,000']);
  const columns = ['Date        04/03/2026', 'Amount      TZS 5,000', 'Ref No      7788112'];
  expect(read(columns)).toEqual(['Date 04/03/2026\nAmount TZS 5,000\nRef No 7788112']);
  const withFigures = [
    'Deposit by JUMA ALLY      04/03/2026',
    'Ref 7788112 cash TZS      90,000',
    '9 notes of TZS 10,000',
  ];
  expect(read(withFigures)).toHaveLength(1);
});

it.each<[string, (frame: TextFrame) => TextFrame]>([
  [
    'to the right',
    ({ left, top, width, height }) => ({ left: 900 - top - height, top: left, width: height, height: width }),
  ],
  [
    'to the left',
    ({ left, top, width, height }) => ({ left: top, top: 900 - left - width, width: height, height: width }),
  ],
  [
    'upside down',
    ({ left, top, ...size }) => ({ left: 900 - left - size.width, top: 900 - top - size.height, ...size }),
  ],
])('reads a photo that was turned %s from its first line to its last', (_, place) => {
  const lines = ['NMB BANK PLC', 'Date 04/03/2026', 'Amount TZS 5,000'];
  expect(linearizeOcrBlocks(rotateTextUpright(blocksOf(lines, place)))).toBe(lines.join('\n'));
});
