/*
 * Checks when a line number is believed and when its user is asked which line he meant. A null
 * result means that the number fits what is said beside it; otherwise the message lists the
 * numbered lines first and then those that the words point to. The cases share one statement of
 * six lines, three of them still open.
 */
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { askMeantLine } from './askMeantLine';

const uploadedLines = [
  ['TRUCK OWNERS', -29_000_000],
  ['CHQ MSHUMAA', 2_500_000],
  ['KOPA RIDGE QT-0378', 1_593_000],
  ['CHQ MSHUMAA RETURNED', -2_500_000],
  ['TELEX', -25_000],
  ['SLIP 5512', -400_000],
].map(([narration, amount], at) => ({
  ...{ id: String(narration), number: at + 1, date: '2026-03-02', narration: String(narration) },
  ...{ debit: Math.max(0, -Number(amount)), credit: Math.max(0, Number(amount)) },
}));
/** Only the third, fifth and sixth line wait. */
const draft: BankReconDraft = {
  ...{ accountId: 'a', accountLabel: '', currency: 'TZS', fileName: '', readOn: '2026-03-02', said: {} },
  ...{ uploadedLines, awaitingConfirmation: true, undone: ['CHQ MSHUMAA', 'CHQ MSHUMAA RETURNED'] },
  findings: [2, 4, 5].map((at) => ({ status: 'unmatched_bank', bankLine: uploadedLines[at], note: '' })),
};

test.each([
  'mstari 3 puuza',
  'mstari 5 ni bank charge',
  'mstari 6 cash 400,000 ni ya petty cash',
  'mstari 3 ile 1,593,000 iache, mstari 5 ile 25,000 ni telex',
  'mstari 2 na 4 puuza, ni cheque ya Mshumaa',
  'mstari 3 ni QT-0378',
  'mstari 6 ilienda kwa truck owners',
  // Whatever else is said, its amount names it.
  'mstari 6 (400,000) ni QT-0378',
])('"%s" fits the lines with these numbers', (said) => {
  expect(askMeantLine(said, draft)).toBeNull();
});

test('money for an invoice that the bank names is no cost', () => {
  const [, , line] = uploadedLines;
  const invoice = { id: 'i', number: 'QT-0378', party: 'Kopa', amount: 1, received: 1, owed: 1 };
  const named: BankReconDraft = {
    ...draft,
    findings: [{ status: 'unmatched_bank', note: '', bankLine: line, invoices: [invoice] }],
  };
  expect(askMeantLine('mstari 3 ni mafuta ya generator', named)?.message).toMatch(/^3\. /m);
  expect(askMeantLine('mstari 3 (1,593,000) ni mafuta ya generator', named)).toBeNull();
  // The line that pays the invoice already is held back only by what changes it.
  expect(askMeantLine('mstari 1 ni QT-0378', named)?.lines).toEqual([]);
  expect(askMeantLine('mstari 1 ya QT-0378 ilikuwa tarehe 4', named)?.lines).toEqual([3]);
});

test.each([
  ['mstari 2 ile 400,000 puuza', /2 \(CHQ MSHUMAA.*unafutana[\s\S]*^6\. /m],
  ['mstari 1 ni QT-0378', /1 \(TRUCK OWNERS.*kwenye vitabu[\s\S]*^3\. /m],
  ['mstari 5 puuza, ni cheque ya Mshumaa', /^5\. [\s\S]*2 \(CHQ MSHUMAA/m],
])('"%s" names another line than its number, and its user is asked', (said, lines) => {
  expect(askMeantLine(said, draft)?.message).toMatch(lines);
});
