/*
 * Checks the rules for new loan terms, the choice of the loan to pay out, and the wording of
 * account and loan lines. Accounts are built by passing raw replies through readLoanAccount, so
 * reading the server's fields is tested along with each rule.
 */
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';

import { findLoanToDisburse } from './additionalLoanViewModel';
import { buildLoanAccountLines, type EmployeeLoanAccount, formatLoanDetails, readLoanAccount } from './loanAccount';
import { EMPTY_LOAN_TERMS, type LoanTerms, validateLoanTerms } from './loanTerms';

const account = (reply: object = {}) => readLoanAccount(reply);
/**
 * An account with a running deduction, which a new loan may therefore keep.
 */
const repaying = ready(account({ outstanding: 300_000, monthlyDeduction: 50_000 }));
/**
 * The numeric id and the amount given as text are deliberate: the cases below expect '1' and TZS
 * 40,000 from them.
 */
const loan = { id: 1, datedOn: '2026-11-02', principal: 400_000, installmentAmount: '40000', status: 'approved' };

// In the first case the typed 7 is ignored, because changesDeduction is off, and null stands for
// keeping the 50,000. In the second the switch is on, so 0 counts as a real deduction.
it.each<[string, Partial<LoanTerms>, Loaded<EmployeeLoanAccount>, object]>([
  ['keeps the deduction', { principal: '90,000', deduction: '7' }, repaying, { principal: 90_000, deduction: null }],
  [
    'changes it',
    { principal: '90,000', changesDeduction: true, deduction: '0' },
    repaying,
    { principal: 90_000, deduction: 0 },
  ],
  ['needs one where there is none', { principal: '5' }, ready(account()), { installment_amount: expect.any(String) }],
  [
    'needs one while the present one is unknown',
    { principal: '5' },
    failed(repaying, 'No network.'),
    { installment_amount: expect.any(String) },
  ],
  ['needs an amount', {}, repaying, { principal: 'Enter the amount of the loan.' }],
])('a new loan %s', (_case, typed, known, checked) => {
  expect(validateLoanTerms({ ...EMPTY_LOAN_TERMS, ...typed }, known)).toEqual(checked);
});

it('offers what was approved and not paid out, but never an earlier loan in place of the new one', () => {
  // This loan is only requested and the next one already has a payout date, so of the three just
  // loan 1 is waiting.
  const asked = { ...loan, id: 2, datedOn: '2026-12-01', status: 'requested' };
  const paid = { ...loan, id: 3, disbursedOn: '2026-12-02' };
  const known = ready(account({ loans: [asked, paid, loan] }));
  expect(findLoanToDisburse({ account: known, payableId: '' })?.id).toBe('1');
  // Loan 1 is waiting here too, but an unlisted id must not fall back to it, or the wrong loan
  // would be paid.
  expect(findLoanToDisburse({ account: known, payableId: 'new' })).toBeUndefined();
  expect(findLoanToDisburse({ account: LOADING, payableId: '' })).toBeUndefined();
});

it('reads a loan account as HR knows it', () => {
  // The third line is what remains after the next deduction: 100,000 less 150,000 stops at 0 and
  // doesn't turn negative.
  const [, , remaining] = buildLoanAccountLines(account({ outstanding: 100_000, monthlyDeduction: 150_000 }));
  expect(remaining?.text).toBe('TZS 0');
  // The zero balance must be printed and not dropped as empty. No repayment method is given, and
  // the line is expected to say Payroll.
  const [line] = account({ loans: [{ ...loan, loanBalance: 0, loanReference: 'LN-7' }] }).loans.map(formatLoanDetails);
  expect(line).toBe(
    '2026-11-02 · principal TZS 400,000 · Payroll TZS 40,000 · approved · balance TZS 0 · not disbursed · ref LN-7',
  );
});
