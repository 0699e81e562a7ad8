/*
 * Holds splitTold and withLineSplit against one small statement: the first reads from a message
 * what a payment was made of, the second puts those parts in the place of the line. The cases
 * compare only the lines that the split has changed or added.
 */
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { splitTold, withLineSplit } from './splitLine';

/**
 * A positive amount is money out, a negative one money in. The numbers run from 1 to 5, so the
 * second part of any split line gets number 6.
 */
const lines = [
  ['TRANSFER TUNDUMA OFFICE', 4_400_000],
  ['AGENT', 250_000],
  ['GATE', 100_000],
  ['CANTEEN', 150_000],
  ['DEPOSIT', -6_000_000],
].map(([narration, moved], at) => ({
  ...{ id: `l${at}`, number: at + 1, date: '2026-03-02', narration },
  ...{ debit: Math.max(0, Number(moved)), credit: Math.max(0, -Number(moved)) },
}));
const draft = {
  ...{ accountId: 'a', accountLabel: 'Bank · Operations', currency: 'TZS', fileName: 'a.xlsx', readOn: '2026-03-03' },
  ...{ uploadedLines: lines, said: {}, awaitingConfirmation: true },
  findings: lines.map((bankLine) => ({ status: 'unmatched_bank', bankLine, note: '' })),
} as unknown as BankReconDraft;

// Each part is written as number, amount and words. An empty text means that nothing is split, and
// "waits" that a split was told whose parts don't come to the line: 200,000 and 20,000 are not
// 250,000. Short amounts take their size from the line, so 200 and 50 of the agent's 250,000 are
// 200,000 and 50,000.
test.each([
  [
    'hiyo ya Tunduma 4.4m igawe. 4m ni petty cash tunduma, 400,000 ni posho ya dereva wa T 810 DVD',
    '1: 4000000 petty cash tunduma, 6: 400000 posho ya dereva wa T 810 DVD',
  ],
  ['petty cash Tunduma 3,900,000, parking 500,000', '1: 3900000 petty cash Tunduma, 6: 500000 parking'],
  ['of the 4.4m, 400k was rent and the rest petty cash Tunduma', '1: 400000 rent, 6: 4000000 petty cash Tunduma'],
  ['4.4m: 1.5 iliingia petty ya dar, iliyobaki ni zawadi', '1: 1500000 petty ya dar, 6: 2900000 zawadi'],
  ['split the 250,000: 200,000 food, 20,000 water', 'waits: 2'],
  ['the 6m is half Kopel and half Zira', '5: 3000000 Kopel, 6: 3000000 Zira'],
  ['Agent: 200 allowance, 50 was for a puncture', '2: 200000 allowance, 6: 50000 a puncture'],
  ['ya agent sio 250 yote posho, 220 posho na 30 ni parking', '2: 220000 posho, 6: 30000 parking'],
  ['posho ya agent ilikuwa 220,000 na 30,000 ni parking', '2: 220000 posho ya agent, 6: 30000 parking'],
  // What a part leaves stays as it is.
  ['the gate charged 100,000 but 40,000 of it was for T 742 DZG', '3: 60000 , 6: 40000 T 742 DZG'],
  ['kwenye ile 250,000, 50,000 ilikuwa parking', '2: 200000 , 6: 50000 parking'],
  ['ya agent ilikuwa 40,000 si 250,000', ''],
  ['ya agent ni 220 posho na 20 parking', 'waits: 2'],
  ['ya agent ni posho ya siku 5 na parking', ''],
  // They are lines of their own.
  ['100,000 ni posho na 150,000 ni parking', ''],
  ['4m ni petty cash na 400,000 ni nini?', ''],
])('"%s" makes "%s" of the lines', (words, parts) => {
  const told = splitTold(words, draft);
  // The first part keeps the id of its line, so the id alone wouldn't show it as new. With the
  // amount it does: "l0 4400000" was there before, "l0 400000" was not.
  const before = new Set(lines.map(({ id, debit, credit }) => `${id} ${debit || credit}`));
  const split = told ? withLineSplit(draft, told).uploadedLines : [];
  const news = split.filter(({ id, debit, credit }) => !before.has(`${id} ${debit || credit}`));
  // Parts and new lines pair up by position, as the split keeps the order in which the parts were
  // told.
  const said = news.map(({ number, debit, credit }, at) => `${number}: ${debit || credit} ${told?.parts[at]?.said}`);
  expect(told && told.parts.length === 0 ? `waits: ${told.line.number}` : said.join(', ')).toBe(parts);
});

test('a part knows its truck before it is held against the books', () => {
  const told = splitTold('the gate charged 100,000 but 40,000 of it was for T 742 DZG', draft);
  const split = told ? withLineSplit(draft, told).uploadedLines : [];
  // The inner array keeps truck and amount together, since flatMap takes away one level. The
  // 60,000 that stays with the gate has no truck and drops out.
  expect(split.flatMap(({ truck, debit }) => (truck ? [[truck, debit]] : []))).toEqual([['T742DZG', 40_000]]);
});
