import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { emptyAssistantSession } from '@/assistant/turn/session';
import { withLineAsked } from './lineAskedAbout';

const lines = ['INWARD TT REF 88213', 'JENGO CEMENT WORKS HC-0367'].map((narration, at) => ({
  ...{ id: narration, number: at + 1, date: '2026-12-29', narration, debit: 0, credit: 2900 + at },
}));
const bankReconDraft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: 'Benki ya Pwani', currency: 'USD', fileName: 'usd.pdf', readOn: '2026-12-29' },
  ...{ uploadedLines: lines, said: {}, awaitingConfirmation: true },
  findings: lines.map((bankLine) => ({ status: 'unmatched_bank', note: '', bankLine })),
};
const session = { ...emptyAssistantSession(), bankReconDraft, lineAsked: 1 };

// "Nyota wametuma hiyo" first turns into "ni ya Nyota", then gets its line. In "iache basi" the
// order takes in "basi", so nothing is left behind "iache".
test.each([
  ['nimewapigia simu, ni Nyota. invoice yao ya T742DZG', 'mstari 1 ni Nyota. invoice yao ya T742DZG'],
  ['ndo huyo. ila yake sio posho, ni parking', 'mstari 1 sio posho, ni parking'],
  ['they said it was Nyota', 'mstari 1 ni Nyota'],
  ['Nyota wametuma hiyo', 'mstari 1 ni ya Nyota'],
  ['iache basi', 'mstari 1 iache'],
  ['hiyo iache, sijaridhika nayo', 'mstari 1 iache, sijaridhika nayo'],
  // Another line is named, or nothing is told of this one.
  ['HC-0367 imeingia, ni ya Jengo', 'HC-0367 imeingia, ni ya Jengo'],
  ["leave out the one of Jengo, it's not done yet", "leave out the one of Jengo, it's not done yet"],
  ['ni sawa tu', 'ni sawa tu'],
  ['basi, ni hivyo', 'basi, ni hivyo'],
  ['ni ya nani?', 'ni ya nani?'],
])('below a question about line 1, "%s" says "%s"', (said, heard) => {
  expect(withLineAsked(said, session)).toBe(heard);
});
