/*
 * Runs each chat request through the whole chain: whether it asks for bank details, in which
 * format, which words name the account, and how many points each account gets. The pick is checked
 * against those same points.
 */
import { pickBestBankAccount, scoreBankAccountMatch } from './bankAccounts';
import {
  bankExportFormatFromText,
  bankQueryTokens,
  extractBankQueryFromText,
  isBankExportRequest,
} from './bankRequest';

const NMB = { bank_name: 'NMB Bank', account_name: 'Main Ops', branch_name: 'Mlimani' };
const accounts = [
  { ...NMB, currency: 'TZS' },
  { ...NMB, currency: 'USD' },
  { bank_name: 'CRDB', account_name: 'Fuel float', branch_name: 'Kariakoo', currency: 'TZS' },
];

// In the first row, "nmb" and "tzs" remain as search words. The TZS account gets 77 points, the
// USD one 40 for the bank's name alone, and CRDB none.
it.each([
  // request, asks for bank details, format, words that name the account, score of each account
  ['Export bank details PDF ya NMB TZS', true, 'pdf', 'details pdf ya nmb tzs', [77, 40, 0]],
  ['Nipe maelezo ya benk CRDB USD', true, 'pdf', 'benk crdb usd', [0, 0, 40]],
  ['send picha ya akaunti NMB', true, 'picture', 'nmb', [65, 65, 0]],
  ['Please give me NMB USD details as a picture', false, 'picture', 'nmb usd details as', [40, 77, 0]],
  ['Share photos of CRDB', false, 'picture', 'crdb', [0, 0, 65]],
  ['account details for kariakoo\nthanks', true, 'pdf', 'kariakoo', [0, 0, 45]],
  ['malipo kwa mteja', true, 'pdf', 'mteja', [1, 1, 1]],
  ['usd', false, 'pdf', 'usd', [0, 37, 0]],
  ['zzz usd', false, 'pdf', 'zzz usd', [0, 0, 0]],
  ['', false, 'pdf', '', [1, 1, 1]],
])('reads %j', (text, asks, form, query, scores) => {
  expect({
    asks: isBankExportRequest(text),
    form: bankExportFormatFromText(text),
    query: extractBankQueryFromText(text),
    scores: accounts.map((account) => scoreBankAccountMatch(account, text)),
  }).toEqual({ asks, form, query, scores });
  const best = Math.max(...scores);
  // Several accounts can share the best score, and `indexOf` then gives the first, as the pick
  // must.
  expect(pickBestBankAccount(accounts, text)).toBe(best > 0 ? accounts[scores.indexOf(best)] : null);
});

// No name follows the line breaks, so the patterns must fail without trying each way to divide the
// run.
it('does not choke on a long run of line breaks', () => {
  expect(bankQueryTokens(`share${'\n'.repeat(2000)}`)).toEqual([]);
});
