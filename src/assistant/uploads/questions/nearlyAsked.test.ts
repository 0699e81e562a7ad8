/*
 * Runs questions in Swahili and English through `tellNearly` against one small wallet file, and
 * checks either the wording of the answer or that it declines with null.
 */
import { tellNearly } from './nearlyAsked';

const line = (name: string, amount: number, kind = '') => ({ name, amount, kind, currency: 'TZS' });
/**
 * Two lines share the name "Fee", so "fees" must sum both: 3,000 + 800 = 3,800, and all three give
 * 78,800.
 */
const file = {
  title: 'wallet.csv',
  entries: [line('Péage route', -75_000, 'Road toll'), line('Fee', -3000), line('Fee', -800)],
  balances: { closing: 'TZS 243,000' },
};

test.each([
  ['peage ndio nini?', /^"peage" ni Road toll:\n• Péage route · TZS 75,000/],
  ['how much did we lose in fees?', /mistari 2, .*3,800/],
  ['hiyo 75,000 ilikuwa ya nini?', /^Kwenye wallet.csv:\n• Péage/],
  ['nipe jumla mpya ya zote', /mistari 3, .*78,800/],
  ['imebaki shilingi ngapi kwa simu', /TZS 243,000/],
  // Any of these may be asked of something else.
  ['tumebakisha kiasi gani bajeti yetu?', null],
  ['jumla ya wateja zote ngapi?', null],
  ['lini wataleta?', null],
])('"%s" is answered from the file, if from anywhere', (asked, told) => {
  const message = tellNearly(asked, file);
  // A null row expects no answer at all, which `toMatch` can't check.
  if (told) expect(message).toMatch(told);
  else expect(message).toBeNull();
});
