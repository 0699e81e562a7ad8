import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { kindsTold } from './kindsTold';

const LINES = [
  ['Sent to IBRAHIM T 105 DYL - gate fee', 12_000],
  ['Sent to MAGRETH T 636 DEX - offloading boys', 70_000],
  ['Sent to JOSEPH M.', 45_000],
  ['Parking boda T 103 DQC', 15_000],
  ['Sent - THOMAS KAPINGA', 110_000, 'T379DMG'],
  ['Sent - OMARY NGOWI', 90_000, 'T490DBT'],
] as const;
const uploadedLines = LINES.map(([narration, debit, driven], at) => ({
  ...{ id: narration, number: at + 1, date: '2026-03-02', narration, debit, credit: 0, driven },
}));
const findings = uploadedLines.map((bankLine) => ({ status: 'unmatched_bank', note: '', bankLine }));
const draft = { uploadedLines, findings, currency: 'TZS' } as unknown as BankReconDraft;

test.each([
  [
    'poa. gate fee weka kama parking, na offloading boys iwe posho',
    ['mstari 1 ni parking ya T105DYL', 'mstari 2 ni driver allowance ya T636DEX'],
  ],
  [
    'gate fee na offloading boys weka kama border clearance',
    ['mstari 1 ni border clearance ya T105DYL', 'mstari 2 ni border clearance ya T636DEX'],
  ],
  // Another line has the truck already.
  ['Joseph ni fundi, alitengeneza taa za T 103 DQC', ['mstari 3 ni alitengeneza taa za T 103 DQC']],
  [
    'Thomas na Omary ni posho za safari, gari zao unazijua',
    ['mstari 5 ni driver allowance ya T379DMG', 'mstari 6 ni driver allowance ya T490DBT'],
  ],
  // Each has its own name, and not that of the other one.
  [
    'spea za Joseph na parking ya boda ni za T 103 DQC',
    ['mstari 3 ni spea za Joseph, T 103 DQC', 'mstari 4 ni parking ya boda ni za T 103 DQC'],
  ],
  // "Parking", behind what names a line, means no other one.
  ['the 45,000 went to Joseph, parking for T 636 DEX', ['mstari 3 ni parking for T 636 DEX']],
  // Whoever got it drives a truck, and it was for none.
  [
    'Thomas hana safari, 110,000 ni ya kuosha gari yadi, weka matumizi ya ofisi tu',
    ['mstari 5 ni ya kuosha gari yadi ya ofisi'],
  ],
  // Nobody knows of which truck, and "parking" names no other line.
  ['Thomas pia posho, Joseph ilikuwa parking', ['mstari 5 ni driver allowance ya T379DMG', '3?']],
  ['boda walichelewa, nimechoka', null],
  ['gate fee weka kama parking, ila sio yote', null],
])('"%s" tells what lines were for: %j', (words, commands) => {
  const told = kindsTold(factsIn(words, [], [1, 2, 3, 4, 5, 6]), words, draft);
  const unheard = told?.unheard.map((line) => `${line}?`) ?? [];
  expect(told && [...told.commands, ...unheard]).toEqual(commands);
});
