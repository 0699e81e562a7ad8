import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { withEqualsNumbered } from './equalAmounts';

const line = (number: number, debit: number): BankReconLine => ({
  ...{ id: `line ${number}`, number, date: '2026-12-29', narration: 'Tuma', debit, credit: 0 },
});
const draft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: '', currency: 'TZS', fileName: '', readOn: '2026-12-30', said: {} },
  ...{ uploadedLines: [line(1, 60_000), line(3, 60_000), line(4, 38_000)], findings: [], awaitingConfirmation: true },
};

test.each([
  ['ile 60,000 ya kwanza ni posho, ya pili ni ya fundi', 'mstari 1 ni posho, mstari 3 ni ya fundi'],
  ['the second 60,000 is parking', 'mstari 3 is parking'],
  ['60,000 ya pili ni mafuta', 'mstari 3 ni mafuta'],
  // A single line has no order, and "the third" isn't there.
  ['38,000 ya kwanza ni hose', '38,000 ya kwanza ni hose'],
  ['60,000 ya tatu ni hose', '60,000 ya tatu ni hose'],
  ['ya pili ni hose', 'ya pili ni hose'],
])('lines of one amount are told apart by their order: %s', (said, expected) => {
  expect(withEqualsNumbered(said, draft)).toBe(expected);
});

test('what is said of one that came back is left out', () => {
  const said = 'ile 60,000 ya kwanza nilikosea namba ikarudi. ya pili ndo ya fundi';
  expect(withEqualsNumbered(said, { ...draft, undone: ['line 1'] })).toBe('mstari 3 ndo ya fundi');
});
