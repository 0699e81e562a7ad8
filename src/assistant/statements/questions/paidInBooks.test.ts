/*
 * Checks tellPaidInBooks on a statement of two posted invoices, one paid and one with USD 6,800
 * open. The first table asks for the paid ones as a group, the second for a single line by its
 * truck.
 */
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { tellPaidInBooks } from './paidInBooks';

const rows = [
  ['HL-0347', false, 'T 133 DPA'],
  ['HC-0326', true, 'T 381 DZB'],
] as const;
/**
 * The cast hides that only some fields are here: code that starts to read another one gets
 * undefined, with no type error.
 */
const draft = {
  customerLabel: 'Twiga Tiles',
  lines: rows.map(([invoiceNumber, , truckHint]) => ({ invoiceNumber, truckHint, date: '2026-12-21' })),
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
  // The open invoice must be absent in every case, also where the question is answered.
  const told = tellPaidInBooks(draft, words);
  expect([told?.includes('HC-0326') ?? false, told?.includes('HL-0347') ?? false]).toEqual([isAsked, false]);
});

test.each([
  ['hiyo ya T 133 DPA wameshalipa?', 'HL-0347'],
  ['has T 381 DZB been paid?', 'HC-0326'],
  // Of somebody else, of a month, or of what the truck does
  ['Baobab wamelipa T 133 DPA?', undefined],
  ['T 133 DPA wamelipa mwezi huu?', undefined],
  ['T 133 DPA iko wapi?', undefined],
])('"%s" is answered with the invoice of that line: %s', (words, number) => {
  // HL-0347 is expected although it is open: a line named by its truck is answered whether paid or
  // not.
  expect(tellPaidInBooks(draft, words)?.match(/H[CL]-\d+/)?.[0]).toBe(number);
});
