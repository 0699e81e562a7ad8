import { withCommonWordsSpelt } from './commonWords';

test.each([
  ['gharama za mweiz uliopta', 'gharama za mwezi uliopita'],
  ['unpaid invoices but not thsi mnoth', 'unpaid invoices but not this month'],
  ['invoices above 3 mllion, kabla ya jaan', 'invoices above 3 million, kabla ya jana'],
  // Each of these is a word, a name or a number of its own.
  ['were tanks weak in packing, benk mmoja mwakani', 'were tanks weak in packing, benk mmoja mwakani'],
  ['wamelipwa na julia kwa mlima@harbo.example', 'wamelipwa na julia kwa mlima@harbo.example'],
])('"%s"', (typed, meant) => {
  expect(withCommonWordsSpelt(typed)).toBe(meant);
});
