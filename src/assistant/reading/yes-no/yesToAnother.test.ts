import { isYesToAnother } from './yesToAnother';

test.each([
  ['ndio, ya kwanza ilishaandikwa hii ni nyingine', true],
  ['yes the first one was booked already, this is new', true],
  ['ndio ni mengine', true],
  // Something else may be wanted, or nothing was agreed to.
  ['ndio, ya kwanza ilikuwa ya HL-0347', false],
  ['ni nyingine', false],
  ['ndio lakini ni 2,000 tu', false],
])('"%s" is a yes to another payment like one in the books: %s', (words, isSo) => {
  expect(isYesToAnother(words)).toBe(isSo);
});
