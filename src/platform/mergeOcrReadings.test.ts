import { joinSplitAmounts, mergeOcrReadings, UNCERTAIN_AMOUNT_MARK } from './mergeOcrReadings';

function word(text: string, left: number, top: number, confidence = 90) {
  return { text, confidence, frame: { left, top, width: 10 * text.length, height: 20 } };
}

it('takes each word from the surest reading, and adds those that the first has passed over, marks amounts that no two see alike, and adds no noise', () => {
  const elements = [word('TOTAL', 0, 40), word('64,900', 100, 40, 80)];
  const [{ frame }] = [word('TOTAL 64,900', 0, 40)];
  const others = [
    ...[word('T0TAL', 2, 41, 70), word('64,000', 101, 40, 95), word('1,850,000', 200, 40, 90)],
    word('64,000', 100, 41, 85),
    ...[word('ee', 400, 40, 30), word('|', 190, 40)],
  ];
  const lines = mergeOcrReadings([{ text: 'TOTAL 64,900', frame, elements }], others);
  expect(lines.map(({ text }) => text)).toEqual(['TOTAL 64,000', `1,850,000${UNCERTAIN_AMOUNT_MARK}`]);
});

it('knows an amount again where one reading has a digit for the last letter of its currency', () => {
  const seen = word('TZ5290,000.00', 0, 0);
  const others = [word('TZS290,000.00', 0, 0, 88), word('TZ5290,000.00', 0, 0, 85)];
  const [line] = mergeOcrReadings([{ ...seen, elements: [seen] }], others);
  expect(line?.text).toBe('TZ5290,000.00');
});

it('puts amounts together that a reader has torn apart', () => {
  const words = joinSplitAmounts([word('3,900,', 0, 0, 90), word('000.00', 65, 0, 40), word('Ref', 200, 0)]);
  expect(words.map(({ text, confidence }) => [text, confidence])).toEqual([
    ['3,900,000.00', 40],
    ['Ref', 90],
  ]);
});

it('takes a whole day where the first reading has only its end', () => {
  const elements = [word('Date', 0, 40), word('26', 180, 40)];
  const [{ frame }] = [word('Date', 0, 40)];
  const lines = mergeOcrReadings([{ text: 'Date 26', frame, elements }], [word('19/10/2026', 100, 40)]);
  expect(lines.map(({ text }) => text)).toEqual(['Date 19/10/2026']);
});
