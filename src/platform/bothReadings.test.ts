import { unseenWords } from './bothReadings';

function word(text: string, left: number, top: number, confidence = 90) {
  return { text, confidence, frame: { left, top, width: 10 * text.length, height: 20 } };
}

it('adds the words that the first reading has passed over, and no noise', () => {
  const total = word('TOTAL', 0, 40);
  const first = [{ ...total, elements: [total] }];
  const others = [word('T0TAL', 2, 41), word('1,850,000', 100, 40), word('ee', 300, 40, 30), word('|', 90, 40)];
  expect(unseenWords(first, others).map(({ text }) => text)).toEqual(['1,850,000']);
});
