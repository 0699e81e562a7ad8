/*
 * Checks how the line numbers in a user's message are turned into those of the report. Six
 * uploaded lines, three of them with findings, give a waiting line two numbers: SLIP 5512 is the
 * sixth of the statement and the third of the report. The table runs single messages against one
 * draft, while the last test hands the returned draft on, because the open question and the
 * remembered count live there.
 */
import { inOurCount } from './lineCounts';
import type { BankReconDraft } from './reconciliationTypes';

/**
 * A negative amount becomes a debit: -25,000 gives debit 25,000 and credit 0. The narration is
 * also the id, so no two lines may share one.
 */
const uploadedLines = [
  ['TRUCK OWNERS', -29_000_000],
  ['CHQ MSHUMAA', 2_500_000],
  ['KOPA RIDGE QT-0378', 1_593_000],
  ['CHQ MSHUMAA RETURNED', -2_500_000],
  ['TELEX', -25_000],
  ['SLIP 5512', -400_000],
].map(([narration, amount]) => ({
  ...{ id: String(narration), date: '2026-03-02', narration: String(narration) },
  ...{ debit: Math.max(0, -Number(amount)), credit: Math.max(0, Number(amount)) },
}));
/** Its report has only the third, fifth and sixth line. */
const draft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: '', currency: 'TZS', fileName: '', readOn: '2026-03-02', said: {} },
  ...{ uploadedLines, awaitingConfirmation: true },
  findings: [2, 4, 5].map((at) => ({ status: 'unmatched_bank', bankLine: uploadedLines[at], note: '' })),
};

test.each([
  // As the report counts.
  ['mstari 3 puuza', 'mstari 3 puuza'],
  ['mstari 2 ni bank charge', 'mstari 2 ni bank charge'],
  ['mstari 1 na 3 ni ya Kopa', 'mstari 1 na 3 ni ya Kopa'],
  ['mstari 3 (400,000) puuza', 'mstari 3 puuza'],
  // As the statement does: what is said beside the number tells.
  ['mstari 6 cash 400,000 ni ya petty cash', 'mstari 3 cash 400,000 ni ya petty cash'],
  [
    'mstari 3 ile 1,593,000 iache, mstari 5 ile 25,000 ni telex',
    'mstari 1 ile 1,593,000 iache, mstari 2 ile 25,000 ni telex',
  ],
  ['mstari 2 na 4 puuza, ni cheque ya Mshumaa', /^Hiyo haisubiri[\s\S]*CHQ MSHUMAA RETURNED/],
  ['mstari 6 na mstari 5 ni telex', 'mstari 3 na 2 ni telex'],
  ['mstari 3 ni KOPA', 'mstari 3 ni KOPA'],
  // Nobody but their user knows.
  ['mstari 2 puuza, ni cheque ya Mshumaa', /namba za orodha[\s\S]*2\. [\s\S]*2: .*CHQ MSHUMAA/],
  ['mstari 2 ile 400,000 puuza', /namba za orodha/],
  ['mstari 3 ni QT-0378', /namba za orodha/],
  ['mstari 6 puuza', /6: .*SLIP 5512.*hapa ni mstari 3/],
])('"%s" is %s', (said, meant) => {
  // A question or notice takes precedence over the words, which are only partly rewritten then.
  const { words, told } = inOurCount(said, draft);
  expect(told?.message ?? words).toEqual(typeof meant === 'string' ? meant : expect.stringMatching(meant));
});

test('whoever is asked by which numbers he counts may answer just that, and a number alone is asked about from then on', () => {
  const { draft: asked } = inOurCount('mstari 3 ile 25,000 puuza', draft);
  expect(inOurCount('orodha hii', asked).words).toBe('mstari 3 ile 25,000 puuza');
  const { words, draft: next } = inOurCount('za statement', asked);
  expect(words).toBe('mstari 1 ile 25,000 puuza');
  // Counting by the statement is remembered by now, so a bare 2, which fits both counts, no longer
  // passes as the report's.
  expect(inOurCount('mstari 2 puuza', next).told?.message).toMatch(/namba za orodha/);
});
