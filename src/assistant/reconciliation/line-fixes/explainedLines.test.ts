/*
 * Runs two tables of Swahili and English phrases through the rules for remarks on a statement
 * line. The first checks how an earlier "about" wording and a newer one merge into a single ref.
 * The second checks which remarks leave the finding of an invoice payment untouched, with and
 * without the invoice's number in the bank's narration.
 */
import { staysPayment, withEarlier } from './explainedLines';

const saying = (ref: string) => ({ lineIndex: 2, kind: 'about' as const, ref });

test.each([
  ['T 105 DYL', 'na float yenyewe', 'T 105 DYL na float yenyewe'],
  ['posho ya T 816 DQV', 'ya T 202 DMW', 'posho ya T 202 DMW'],
  ['posho ya T 816 DQV', 'parking', 'T 816 DQV parking'],
  ['parking', 'ya T 103 DNG', 'parking ya T 103 DNG'],
  ['posho ya T 816 DQV', 'matumizi ya ofisi', 'matumizi ya ofisi'],
  ['ya fundi Juma', 'ya mlinzi', 'ya mlinzi'],
])('of a line that was "%s", "%s" makes "%s"', (before, ref, whole) => {
  expect(withEarlier(saying(before), saying(ref)).ref).toBe(whole);
});

const ziwa = {
  id: '1',
  number: 'QT-0204',
  party: 'Ziwa Grain Millers',
  amount: 2_200_000,
  received: 2_200_000,
  owed: 2_200_000,
};
const line = { id: '1', number: 3, date: '2026-12-28', narration: 'ZIWA GRAIN /QT-0204', debit: 0, credit: 2_200_000 };
const named = { status: 'unmatched_bank', note: '', bankLine: line, invoices: [ziwa] } as const;
/**
 * Without QT-0204 in the narration the bank no longer names the invoice, so the payment stays only
 * where the said words tell a story, as "walituma mara mbili" does.
 */
const guessed = { ...named, bankLine: { ...line, narration: 'ZIWA GRAIN' } };

test.each([
  ['wateja wazuri', 'ni wateja wazuri', named, true],
  ['kwa makosa', 'walituma mara mbili kwa makosa', guessed, true],
  ['mauzo ya chuma', 'ni mauzo ya chuma', guessed, false],
  ['mauzo ya chuma', 'sio ya invoice, ni mauzo ya chuma', named, false],
  ['mkopo', 'ni loan ya benki', guessed, false],
])('"%s", said as "%s", may leave a payment of an invoice as it is', (ref, said, finding, isSo) => {
  expect(staysPayment(finding, { ...saying(ref), said })).toBe(isSo);
});
