/*
 * Checks when a question about a list's total is answered, and with what. The lines come to
 * 840,000; of the 900,000 received, 50,000 went back, which leaves the 10,000 of the first answer.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellWhetherAddsUp } from './addsUp';

const CREDITS = ['2026-12-20 Advance received TZS 900,000', '2026-12-29 Balance returned to office TZS 50,000'];
const listOf = (stated: number) =>
  ({
    rows: [{ file: { total: 500_000 } }, { file: { total: 340_000 } }],
    totals: [{ stated, read: 840_000 }],
    credits: CREDITS,
  }) as unknown as ExpenseImportSession;

test.each([
  ['does her total add up?', 840_000, /^Ndiyo.*\n.*10,000 bado haijarudi/],
  ['hesabu yake iko sawa?', 850_000, /^Hapana: faili inasema jumla TZS 850,000, mistari yake ni TZS 840,000/],
  ['amejumlisha vizuri?', 840_000, /^Ndiyo/],
  // Of the books, or no question
  ['is the total right in our books?', 840_000, /^null$/],
  ['jumla iko sawa, post zote', 840_000, /^null$/],
])('"%s", of a list that says %s', (words, stated, answer) => {
  // A null becomes the text "null", so that silence can be matched by a pattern too.
  expect(String(tellWhetherAddsUp(words, listOf(stated)))).toMatch(answer);
});
