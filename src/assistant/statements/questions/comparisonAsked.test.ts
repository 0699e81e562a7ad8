/*
 * Asks `tellComparison` many questions about one made-up statement and compares the invoice
 * numbers named in its answers. Two smaller tables check how a list's heading and the words sent
 * with it together settle its period and currency.
 */
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { tellComparison } from './comparisonAsked';
import { currencyOfList, periodOfList } from './heldAgainstBooks';

/** Their amount, what they say to have paid, and what the books have in all and still open. */
const rows = [
  ['HL-0347', 6300, 0, 6800, 6800],
  ['QT-0281', 1700, 1700, 1700, 1700],
  ['HL-0359', 4900, 2450, 4900, 2450],
  ['HC-0326', 3700, 0, 3700, 0],
] as const;
/**
 * Owed on the list are 6,300 + 0 + 2,450 + 3,700 = 12,450, the sum that a question below quotes.
 * The cast allows a draft with only some of its fields.
 */
const draft = {
  customerLabel: 'Twiga Tiles',
  customerQuery: 'twiga',
  lines: rows.map(([invoiceNumber, amountUsd, paid]) => ({
    ...{ invoiceNumber, amountUsd, date: '2026-12-12', owedOnList: amountUsd - paid },
    ...(paid > 0 && { paid }),
  })),
  result: {
    rows: rows.map(([query, , , totalUsd, unpaidUsd]) => ({
      ...{ query, status: 'posted' },
      matches: [
        { invoiceNumber: query, registrationName: 'HARBO', paid: unpaidUsd === 0, totalUsd, unpaidUsd, unpaidTzs: 0 },
      ],
    })),
  },
  notListed: [{ number: 'QT-0261', day: '2026-11-29', owed: 1450, currency: 'USD' }],
} as unknown as CustomerStatementDraft;

/**
 * HL-0359 is left out because both sides leave 2,450 open. The order matters, as `toEqual`
 * compares the numbers in sequence.
 */
const all = ['HL-0347', 'HC-0326', 'QT-0281', 'QT-0261'];

// Trucks are refused as a topic, except beside words for deductions, as in "wamekata ngapi na kwa
// gari gani?". That answer skips QT-0281, where 1,700 - 1,700 leaves nothing short.
test.each([
  ['Twiga sent their ledger, wapi tunatofautiana?', all],
  ['iko sawa na yetu?', all],
  ['do we agree with their 12,450?', all],
  ['mbona HL-0347 haifanani', ['HL-0347']],
  ['so which ones should I send them again?', ['QT-0261']],
  ['what have they not got?', ['QT-0261']],
  ['what would we lose if they pay only this list?', ['HL-0347', 'QT-0261']],
  ['je pesa imeingia?', ['QT-0281']],
  ['which of these payments do we not have yet?', ['QT-0281']],
  ['malipo gani hatujaingiza bado?', ['QT-0281']],
  ['wamekata ngapi na kwa gari gani?', ['HL-0359']],
  ['zipi hizo wamelipa, na jumla?', ['QT-0281', 'HL-0359']],
  // Of trucks, of somebody else, of what a word means, or no question at all
  ['which trucks have they not got?', null],
  ['do we agree with Kopa?', null],
  ['wht ni nini hapo?', null],
  ['tumekubaliana na Twiga', null],
])('"%s" is answered from what list and books say differently', (words, numbers) => {
  expect(tellComparison(words, draft)?.match(/[HQ][CLT]-\d+/g) ?? null).toEqual(numbers);
});

// A month in the message outranks the heading's date but takes its year from there; a month that
// is only a deadline for paying sets no period.
test.each([
  ['Open items as at 29.12.2026, invoices of December', '', '2026-12-01'],
  ['Open items as at 29.12.2026', 'kopa novemba, wamekosa ngapi?', '2026-11-01'],
  ['Creditors ageing · 0-30 31-60', 'they want to pay by the end of December', undefined],
])('"%s", with "%s" beside it, is about the time from %s', (head, words, from) => {
  expect(periodOfList(head, words)?.from).toBe(from);
});

// "Amount USD" as a column title settles nothing until the message speaks of dollars, too.
test.each([
  ['Kopa Ridge Mining · USD invoices only', '', 'USD'],
  ['Invoice · Amount USD', 'wametuma list ya dola', 'USD'],
  ['Invoice · Amount USD', '', undefined],
  ['USD account', 'za shilingi ziko wapi?', undefined],
])('"%s", with "%s" beside it, is about invoices in %s', (head, words, currency) => {
  expect(currencyOfList(head, words, draft)).toBe(currency);
});
