/*
 * Checks how words about a customer's payments change the statement draft: which are chosen, put
 * off, corrected or left unheard. The tests share one draft of three payments, one in shillings
 * and two in dollars, and mostly compare the invoice numbers that are still missing from the
 * books. Cases that need another shape copy the draft rather than change it. The tests of whole
 * messages also start a talk and issue a token, since the accounts are loaded before any clause is
 * read.
 */
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { accountWithRole } from '../../../../review-service/records/accounts';
import { issueToken } from '../../../../review-service/sessionTokens';
import { startTalk } from '../../../../test/talk';
import { missingPayments } from './paidByCustomer';
import { paymentsNamed } from './paymentsNamed';
import { lacksOneLeft, paymentsTold, withPaidLater, withPaymentsChosen } from './paymentsTold';

const paid = { 'HL-0382': { amount: 3_900_000 }, 'HC-0371': { amountUsd: 3900 }, 'QT-0369': { amountUsd: 2100 } };
/**
 * `paid` repeats the one sum of each entry, so every line says that its whole amount was sent.
 */
const lines = Object.entries(paid).map(([invoiceNumber, sums]) => ({
  ...{ invoiceNumber, ...sums, paid: Object.values(sums)[0] },
}));
const rows = lines.map(({ invoiceNumber: query, paid: sum }) => {
  // The sum tells the currency: only the shilling invoice has 3,900,000. Each invoice is still
  // owed in full, so all three payments count as missing.
  const owed = sum === 3_900_000 ? { totalTzs: sum, unpaidTzs: sum, unpaidUsd: 0 } : { totalUsd: sum, unpaidUsd: sum };
  return { query, status: 'posted', matches: [{ invoiceNumber: query, registrationName: 'HARBO', ...owed }] };
});
/**
 * The draft has only the fields that these tests need, hence the cast.
 */
const draft = { asks: 'payments', lines, result: { rows } } as unknown as CustomerStatementDraft;
const numbersOf = (statement: CustomerStatementDraft) => missingPayments(statement).map(({ number }) => number);

// The last three keep all payments: one orders all, one says where a payment went rather than to
// book only that, and in one "tu" belongs to an amount, 3,000 of 3,900, not to a choice.
test.each([
  ['only the shilling one has arrived, harbo operations', ['HL-0382']],
  ['weka za dola tu', ['HC-0371', 'QT-0369']],
  ['QT-0369 pekee ndiyo imeingia', ['QT-0369']],
  ['HL-0382 nimeiona operations, iweke', ['HL-0382']],
  ['zimeingia HARBO', ['HL-0382', 'HC-0371', 'QT-0369']],
  ['weka malipo yote. za QT ziliingia dola za QIM', ['HL-0382', 'HC-0371', 'QT-0369']],
  ['ya QT-0369 iweke dola za QIM', ['HL-0382', 'HC-0371', 'QT-0369']],
  ['HC-0371 imeingia 3,000 tu sio 3,900', ['HL-0382', 'HC-0371', 'QT-0369']],
])('"%s" books %s, and the others come back after that', (words, numbers) => {
  const chosen = withPaymentsChosen(words, draft);
  expect(numbersOf(chosen)).toEqual(numbers);
  // Payments put off return to their own places in the list, so the order is checked too.
  expect(numbersOf(withPaidLater(chosen))).toEqual(Object.keys(paid));
});

test.each([
  ['the first half, which the books have', undefined, []],
  ['the second half', true, ['QT-0210']],
])('a payment of half an invoice is %s', (_, isLaterPayment, missing) => {
  // Of 4,900, 2,450 was paid and 2,450 is still owed. These figures fit either half, and only
  // `isLaterPayment` tells that the books lack this one.
  const half = { invoiceNumber: 'QT-0210', amountUsd: 4900, paid: 2450, isLaterPayment };
  const matches = [{ invoiceNumber: 'QT-0210', registrationName: 'QIM', totalUsd: 4900, unpaidUsd: 2450 }];
  const result = { rows: [{ query: 'QT-0210', status: 'posted', matches }] };
  expect(numbersOf({ lines: [half], result } as unknown as CustomerStatementDraft)).toEqual(missing);
});

test('dollars that were paid on an invoice in shillings are never booked as shillings', () => {
  const [first, ...others] = lines;
  // The line now says 1,500 dollars while its row stays in shillings, so that payment drops out
  // and the dollar ones remain.
  const inDollars = { ...draft, lines: [{ ...first, amount: undefined, amountUsd: 1500, paid: 1500 }, ...others] };
  expect(numbersOf(inDollars as unknown as CustomerStatementDraft)).toEqual(['HC-0371', 'QT-0369']);
});

test.each([
  ['hiyo moja nitawauliza, zingine post', true, 'nobody knows which one waits'],
  ['post the rest', true, 'nobody knows which one waits'],
  ['post zote', false, 'all are meant'],
])('"%s", where all lines of a list are payments: %s, %s', (words, isLacking) => {
  expect(lacksOneLeft(words, draft)).toBe(isLacking);
  const paidOff = { invoiceNumber: 'HL-0357', amountUsd: 4900 };
  // The added line has no `paid`, so four lines stand against three missing payments: "the rest"
  // can then mean something beside them.
  expect(lacksOneLeft(words, { ...draft, lines: [...draft.lines, paidOff] } as CustomerStatementDraft)).toBe(false);
});

// The bank may have kept a little: 3,880 and 2,080 are each 20 below 3,900 and 2,100. A total
// works as well, as 6,000 is 3,900 and 2,100 together.
test.each([
  ['PV 8811 iache kwanza', ['HC-0371']],
  // Whatever it is called, the amount that was wrong is that of one payment.
  ['PV 9 ilikuwa 2,200 si 2,100', ['QT-0369']],
  ['TT 40021 ilikuwa 2,200 si 2,100', ['QT-0369']],
  ['3,880 na 2,080 zimeingia', ['HC-0371', 'QT-0369']],
  ['usd 6,000 iko HARBO', ['HC-0371', 'QT-0369']],
  ['mbili za kwanza', ['HL-0382', 'HC-0371']],
  ['the ones marked 30/12', ['HC-0371']],
])('"%s" names %j by what its customer calls it, by what the bank shows, or by its place', (words, numbers) => {
  // Only HC-0371 gets a reference and words of its own. "PV 9" and "TT 40021" therefore match no
  // line, and the payment is found by its 2,100.
  const own = draft.lines.map((line) =>
    line.invoiceNumber === 'HC-0371' ? { ...line, paidAs: 'PV 8811 part', words: 'Pay run 30/12' } : line,
  );
  expect(paymentsNamed(words, { ...draft, lines: own })?.payments.map(({ number }) => number)).toEqual(numbers);
});

// Once QT-0369 is left out, a later clause on the same company is taken to mean that payment and
// is skipped. One that names another company is returned as unheard.
test.each([
  ['HARBO', undefined],
  ['QIM', 'QIM nitaiangalia kwenye statement'],
])('"QT-0369 iache, %s nitaiangalia", of one that HARBO has invoiced, leaves unheard %s', async (company, unheard) => {
  const { side } = startTalk('Accountant');
  const token = issueToken(accountWithRole(side.records.accounts, 'Accountant'), 'live', 'payments');
  const told = await paymentsTold(`QT-0369 iache, ${company} nitaiangalia kwenye statement`, draft, token);
  expect(told?.unheard).toBe(unheard);
});

// Of 3,900, 2,400 came, so 1,500 is what remains. The first message gives that figure and the
// second only speaks of the rest as still to come; neither may change another payment.
test.each([
  "HC-0371 only 2,400 came in, they'll pay the other 1,500 in january",
  'HC-0371 wamelipa 2,400 tu, iliyobaki watalipa baadaye',
])('"%s" tells what is still owed, and of no other payment', async (said) => {
  const { side } = startTalk('Accountant');
  const token = issueToken(accountWithRole(side.records.accounts, 'Accountant'), 'live', 'payments');
  const told = await paymentsTold(said, draft, token);
  // If nothing was understood, the unchanged draft is read, and its 3,900 makes the test fail.
  const amounts = missingPayments(told?.draft ?? draft).map(({ amount }) => amount);
  expect([told?.unheard, amounts]).toEqual([undefined, [3_900_000, 2400, 2100]]);
});
