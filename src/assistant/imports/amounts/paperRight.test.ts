import { withPaperRight } from './paperRight';

const rows = [{ onPaper: 53_000 }, {}];

test.each([
  ['samahani, 53,000 ni sawa. risiti nimeiona', 'mstari 1 jumla 53000'],
  ['hapana samahani, 53,000 ni sawa nimeona risiti', 'mstari 1 jumla 53000'],
  ['no sorry, it was 53,000 after all', 'mstari 1 jumla 53000'],
  ['35,000 ni sawa', '35,000 ni sawa'],
  ['53,000 ni sawa ila iache', '53,000 ni sawa ila iache'],
])('"%s" takes a correction back only where it names the amount of the paper', (words, heard) => {
  expect(withPaperRight(words, { rows })).toBe(heard);
});
