/*
 * Checks that a question about which listed invoices are paid names the paid one, and that other
 * words don't.
 */
import { tellPaidInBooks } from './paidInBooks';
import type { CustomerStatementDraft } from './statementDraft';

/**
 * The unpaid one owes dollars but no shillings, so its shilling balance alone would make it look
 * paid.
 */
const rows = [
  ['HL-0347', false],
  ['HC-0326', true],
] as const;
const draft = {
  customerLabel: 'Twiga Tiles',
  result: {
    rows: rows.map(([query, paid]) => ({
      ...{ query, status: 'posted' },
      matches: [{ invoiceNumber: query, registrationName: 'HARBO', paid, unpaidTzs: 0, unpaidUsd: paid ? 0 : 6800 }],
    })),
  },
} as unknown as CustomerStatementDraft;

test.each([
  ['ipi imeshalipwa?', true],
  ['twiga wanasema wanadaiwa zote, kwetu ipi haina deni tena', true],
  ['which invoice on this list do they no longer owe us?', true],
  ['onyesha invoice iliyolipwa', true],
  // Of others, of a day, or no question at all
  ['kopa wamelipa invoice zipi?', false],
  ['invoice zipi zimelipwa leo?', false],
  ['wamelipa hizi invoice zote', false],
])('"%s" asks which invoices of the list are paid: %s', (words, isAsked) => {
  // No reply counts as naming neither. The unpaid invoice may not be named in any case.
  const told = tellPaidInBooks(draft, words);
  expect([told?.includes('HC-0326') ?? false, told?.includes('HL-0347') ?? false]).toEqual([isAsked, false]);
});
