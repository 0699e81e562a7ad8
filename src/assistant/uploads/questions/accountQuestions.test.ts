/*
 * Checks tellOfLinesAsked against three small statements in shillings, built by statement() with
 * running balances. The first table pairs a question with a pattern for its reply; the second
 * lists questions that must give null, so that they aren't answered from these lines.
 */
import { tellOfLinesAsked } from './accountQuestions';
import type { DescribedLine } from './describedLines';

/** In the order of time, after 500,000. */
function statement(
  moved: readonly (readonly [day: string, name: string, amount: number, back?: 'isUndone' | 'isReturn'])[],
) {
  // Runs on from line to line, so what a day began with can be worked back from its first line:
  // balance less amount.
  let balance = 500_000;
  const lines = moved.map(([day, name, amount, back]): DescribedLine => {
    balance += amount;
    // Where back is undefined the spread adds nothing, and the line has neither mark.
    return { name, day: `2026-12-${day}`, amount, balance, currency: 'TZS', ...(back && { [back]: true }) };
  });
  return { title: 'statement', currency: 'TZS', isSpokenOf: true, lines };
}

/**
 * Balances after each line: 200,000, 198,000, 148,000, 188,000. Money out comes to 352,000, or
 * 312,000 once the 40,000 that came back is taken off.
 */
const salaries = statement([
  ['24', 'BULK SALARY', -300_000],
  ['24', 'BULK FEE', -2_000],
  ['28', 'PAYE DEC', -50_000],
  ['28', 'RETURNED SALARY P CHACHA', 40_000, 'isReturn'],
]);
/** It had gone out with those of all others. */
const resent = statement([
  ['28', 'BULK SALARY', -300_000],
  ['28', 'RETURNED P CHACHA', 40_000, 'isReturn'],
  ['29', 'SALARY P CHACHA', -40_000],
]);
/**
 * The second line takes the balance from 200,000 to -70,000. On the 28th the same 100,000 goes out
 * twice with its reversal between, so one payment stands; the two equal receipts of the 29th are
 * both real.
 */
const wallet = statement([
  ['22', 'NURU T123ABC 100 LTR', -300_000],
  ['22', 'MKUKI T124ABC 90 LTR', -270_000],
  ['23', 'TRF FROM OPERATIONS', 900_000],
  ['28', 'TT MPAKA CLEARING', -100_000, 'isUndone'],
  ['28', 'REVERSAL WRONG NUMBER', 100_000, 'isUndone'],
  ['28', 'TT MPAKA CLEARING', -100_000],
  ['29', 'JENGO QT-0373', 110_000],
  ['29', 'JENGO QT-0373', 110_000],
]);

test.each([
  [
    'jumla kimetoka kiasi gani bila ile iliyorudi?',
    salaries,
    /mistari 3, jumla TZS 352,000[\s\S]*iliyorudi: TZS 312,000/,
  ],
  ['ukiondoa PAYE, imetoka shilingi ngapi?', salaries, /mistari 2, jumla TZS 302,000/],
  ['what was left after the bulk fee?', salaries, /: TZS 198,000\./],
  ['ile iliyorudi ni ya nani?', salaries, /:\n• RETURNED SALARY P CHACHA.*$/],
  ['kwa nini tar 22 ilienda minus?', wallet, /TZS 500,000, .* TZS -70,000:\n.*NURU.*\n.*MKUKI.*$/],
  ['ilibaki ngapi baada ya mafuta ya T 123 ABC?', wallet, /: TZS 200,000\./],
  ['kwanini kuna laki moja mbili za tar 28?', wallet, /^Moja ilirudi, kwa hiyo iliyobaki ni moja/],
  ['Jengo is there twice, is that a mistake of the bank?', wallet, /^Ni miamala 2 tofauti/],
  ['hela ya Mpaka imetoka mara ngapi hapo? naona mara mbili', wallet, /^Mara 1, na nyingine ilirudi, .*\n.*\n.*$/],
  ['jumla iliyotoka kwenye akaunti ni ngapi?', salaries, /mistari 3, jumla TZS 352,000/],
  ['mbona Chacha yupo mara mbili?', resent, /^Moja ilirudi, kwa hiyo iliyobaki ni moja/],
  ['is there anything that bounced?', salaries, /:\n• RETURNED SALARY P CHACHA.*$/],
  ['why was the 100,000 returned?', wallet, /• REVERSAL WRONG NUMBER/],
  ['zilizotoka jumla ngapi bila zilizorudi?', wallet, /mistari 3, jumla TZS 670,000/],
])('"%s" is answered from the lines that it describes', (words, open, answer) => {
  expect(tellOfLinesAsked(words, open)).toMatch(answer);
});

// Some of these name words or amounts found in the wallet, yet need what it can't tell, such as a
// debt or another currency.
test.each([
  'Jengo wanadaiwa ngapi?',
  'mishahara ya mwezi uliopita jumla ngapi?',
  'how much did we pay Mpaka for the containers?',
  'kwanini hakuna malipo ya Kopa mara mbili?',
  'bila Kopa zimeingia ngapi?',
  'leo tumetumia ngapi kwa T 123 ABC?',
  'salio la Mpaka kwetu ni sh ngapi?',
  'how many dollars did we get for the 900,000?',
])('"%s" asks for more than the lines have', (words) => {
  expect(tellOfLinesAsked(words, wallet)).toBeNull();
});
