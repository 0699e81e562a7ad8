/*
 * Checks the commands that toldAtOnce makes of one message about several lines, with their order
 * and exact wording.
 */
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { toldAtOnce } from './toldAtOnce';

/**
 * Only the first two have a truck in the third place, which becomes "driven". That makes two
 * drivers' lines: "wawili" fits them, "watatu" finds none.
 */
const LINES = [
  ['Sent - THOMAS KAPINGA', 110_000, 'T379DMG'],
  ['Sent - OMARY NGOWI', 90_000, 'T490DBT'],
  ['Sent - E SANGA', 45_000],
  ['Buy airtime', 5000],
  ['Road toll T 202 DMV', 30_000],
] as const;
const uploadedLines = LINES.map(([narration, debit, driven], at) => ({
  ...{ id: narration, number: at + 1, date: '2026-03-02', narration, debit, credit: 0, driven },
}));
const findings = uploadedLines.map((bankLine) => ({ status: 'unmatched_bank', note: '', bankLine }));
const draft = {
  ...{ uploadedLines, findings, currency: 'TZS', accountLabel: 'Cash · Petty cash Tunduma', fileName: 'a.csv' },
} as unknown as BankReconDraft;

// Words that are left over come last, just as they were typed. Where only the letters of a plate
// are put right, its digits stay: T 202 DMV with DMW gives T 202 DMW. Amounts with mere orders to
// book or leave give no commands here.
test.each([
  [
    'hizi ni za T 928 DVC. 45000 fundi wa breki, elfu 30 ushuru',
    ['mstari 3 ni fundi wa breki ya T 928 DVC', 'mstari 5 ni ushuru ya T 928 DVC'],
  ],
  ['posho za madereva wawili. Vocha ni yangu', [...allowances(1, 2), 'Vocha ni yangu']],
  ['za madereva tu ndio za ofisi, ni posho', ['mstari 3 na 4 na 5 iache', ...allowances(1, 2)]],
  // There are only two.
  ['posho za madereva watatu', []],
  ['hiyo T 202 DMV ni DMW', ['mstari 5 ni Road toll ya T 202 DMW']],
  ['hiyo wameandika T 202 DMV, gari ni T 744 DBK', ['mstari 5 ni Road toll ya T 744 DBK']],
  ['45,000 iache, 30,000 weka', []],
])('"%s" tells of several lines at once', (words, commands) => {
  expect(toldAtOnce(words, draft)).toEqual(commands);
});

function allowances(...lines: readonly number[]) {
  return lines.map((line) => `mstari ${line} ni driver allowance`);
}
