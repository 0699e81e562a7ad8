/*
 * Checks that loose mentions of statement lines, in Swahili or English, become explicit line
 * numbers, while other figures stay as typed.
 */
import { withNumbersSaid } from './numbersSaid';
import type { BankReconDraft } from './reconciliationTypes';

/**
 * Five lines, numbered 1 to 5, let "hizo mbili za mwisho" resolve to 4 and 5, and leave 300
 * outside the numbering.
 */
const draft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: '', currency: 'TZS', fileName: '', readOn: '2026-03-02', said: {} },
  ...{ findings: [], awaitingConfirmation: true },
  uploadedLines: [1, 2, 3, 4, 5].map((number) => ({
    ...{ id: String(number), number, date: '2026-03-02' },
    ...{ narration: '', debit: 1, credit: 0 },
  })),
};

// A range is spelled out, so "2 mpaka 4" also names 3, but a month after it makes it dates and
// keeps it whole.
test.each([
  ['line no. 5 = bank charges', 'line 5 = bank charges'],
  ['namba 2 kodi ya ofisi, l4 puuza', 'mstari 2 kodi ya ofisi, mstari 4 puuza'],
  ['Na. 3, ile ya Dar, ni kodi', 'mstari 3, ile ya Dar, ni kodi'],
  ['post 1, 3 na 5 tu', 'post mstari 1, 3 na 5 tu'],
  ['mstari 2 mpaka 4 ni bank charge', 'mstari 2 na 3 na 4 ni bank charge'],
  ['2 na 3 puuza', 'mstari 2 na 3 puuza'],
  ['puuza 2 na 3', 'puuza mstari 2 na 3'],
  ['3 ni kodi ya ghala', 'mstari 3 ni kodi ya ghala'],
  ['hizo mbili za mwisho ni tozo', 'mstari 4 na 5 ni tozo'],
  ['leave out the first two lines', 'leave out mstari 1 na 2'],
  // Days and amounts are no lines.
  ['mstari 2 hadi 4 Okt', 'mstari 2 hadi 4 Okt'],
  ['300 ni ya chai', '300 ni ya chai'],
  ['2,500 ni ya chai', '2,500 ni ya chai'],
])('"%s" is "%s"', (said, words) => {
  expect(withNumbersSaid(said, draft)).toBe(words);
});
