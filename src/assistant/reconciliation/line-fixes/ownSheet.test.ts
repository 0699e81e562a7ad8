/*
 * Checks when a remark may correct an amount on a sheet, using one parking line of 15,000 and one
 * mzani line of 40,000. Each case expects the debits of both lines and the text left over, or
 * undefined for both where withAmountCorrected returns null.
 */
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { withAmountCorrected } from './ownSheet';

const LINES = [
  ['Parking T 619 DKW', 15_000],
  ['Mzani T 726 DLK', 40_000],
] as const;
const uploadedLines = LINES.map(([narration, debit], at) => ({
  ...{ id: narration, number: at + 1, date: '2026-03-02', narration, debit, credit: 0 },
}));
const findings = uploadedLines.map((bankLine) => ({ status: 'unmatched_bank', note: '', bankLine }));
/**
 * The balance goes on both lines or on neither. A defined one marks the sheet as a bank's unless
 * the label is a till's, so the case with 900,000 corrects nothing.
 */
const draftOf = (accountLabel: string, balance?: number) =>
  ({
    ...{ findings, currency: 'TZS', accountLabel, fileName: 'a.csv' },
    uploadedLines: uploadedLines.map((line) => ({ ...line, balance })),
  }) as unknown as BankReconDraft;

// In "30,000 sio 40,000, 10,000 watapewa kesho" the denied 40,000 picks the line, and 30,000 +
// 10,000 make up its whole, so 30,000 becomes the debit.
test.each([
  ['mzani ni 45,000 sio 40,000', 'Cash · Petty cash Tunduma', [15_000, 45_000], '', undefined],
  [
    'T103 ni DQC. na mzani wa T726DLK ni 45,000',
    'Cash · Petty cash Tunduma',
    [15_000, 45_000],
    'T103 ni DQC',
    undefined,
  ],
  ['mzani ni 40,000', 'Cash · Petty cash Tunduma', undefined, undefined, undefined],
  // A bank mistypes nothing.
  ['mzani ni 45,000', 'Benki ya Pwani · HARBO operations', undefined, undefined, 900_000],
  ['mzani tumelipa 25,000 tu, sio yote', 'Benki ya Pwani · HARBO operations', [15_000, 25_000], '', undefined],
  // What comes to the rest of it isn't another amount.
  [
    'mzani imelipwa 30,000 sio 40,000, 10,000 watapewa kesho',
    'Benki ya Pwani · HARBO',
    [15_000, 30_000],
    '',
    undefined,
  ],
  ['they still owe 10,000 for mzani, paid 30,000', 'Benki ya Pwani · HARBO', [15_000, 30_000], '', undefined],
  ['parking imelipwa nusu tu', 'Benki ya Pwani · HARBO operations', [7500, 40_000], '', undefined],
])('"%s", said of the lines of %s, makes them %j', (words, account, amounts, rest, balance) => {
  const corrected = withAmountCorrected(words, draftOf(account, balance));
  expect([corrected?.draft.uploadedLines.map(({ debit }) => debit), corrected?.rest]).toEqual([amounts, rest]);
});
