/*
 * Asks answerFromFile about one small open file and checks the figures and lines in its replies,
 * then checks that questions for the books or other lists get null.
 */
import { answerFromFile } from './fileQuestions';

/**
 * Sums ignore the sign, so the TZS lines give 700 + 200 = 900. What came in leaves out NF-73,
 * which is negative: TZS 700 + USD 50.
 */
const file = {
  title: 'statement ya Jengo Cement Works',
  closing: 'TZS 900',
  notListed: [{ name: 'NF-75', amount: 60, currency: 'USD' }],
  entries: [
    {
      name: 'NF-72',
      isNumber: true,
      truck: 'T 123 ABC',
      day: '2026-10-02',
      amount: 700,
      currency: 'TZS',
      isInBooks: true,
    },
    { name: 'NF-73', isNumber: true, truck: 'T 124 ABC', amount: -200, currency: 'TZS', isInBooks: false },
    { name: 'NF-74', isNumber: true, amount: 50, currency: 'USD', isInBooks: false },
  ],
};

// The comparison counts 3: NF-73 and NF-74, which the books lack, and NF-75 from notListed. What
// "they" lack is NF-75 alone.
test.each([
  ['NF-72 ni ya lori gani?', /NF-72 · TZS 700 · T 123 ABC/],
  ['jumla ya statement ni ngapi?', /mistari 3, jumla TZS 900 \+ USD 50/],
  ['ni zipi hazijapost?', /mistari 2 ambazo hazipo[\s\S]*NF-73[\s\S]*NF-74/],
  ['zimeingia ngapi kwenye faili?', /mistari 2 zilizoingia, jumla TZS 700 \+ USD 50/],
  ['T124ABC ipo kwenye statement?', /NF-73/],
  ['T999ZZZ ipo kwenye statement?', /haipo kwenye statement/],
  ['does their list agree with ours?', /: 3\.\n[\s\S]*NF-73[\s\S]*NF-74[\s\S]*NF-75/],
  ['so which one do they not have?', /: 1\.\n• NF-75/],
  ['salio la mwisho la statement ni ngapi?', /: TZS 900\.$/],
])('"%s" is answered from the file', (words, answer) => {
  expect(answerFromFile(words, file)).toMatch(answer);
});

// "NF-72 imelipwa?" names a line of the file, but "imelipwa" leaves it to the books.
test.each([
  'NF-72 imelipwa?',
  'kuna invoice ngapi hazijalipwa?',
  'statement ya KOPEL iko wapi?',
  'orodha ya wateja ni ngapi?',
  'nani anadaiwa zaidi?',
  'post zisizokuwa',
])('"%s" is for others', (words) => {
  expect(answerFromFile(words, file)).toBeNull();
});
