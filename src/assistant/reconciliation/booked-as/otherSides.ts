import { dayNumber } from '@/assistant/money/booking/paymentsInBooks';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';
import { EXCHANGED } from './accountsMeant';

type Account = Pick<BankReconDraft, 'accountId' | 'currency' | 'uploadedLines'>;

/** "FX20-118", but no day, amount or account */
const REFERENCE = /\b(?=[a-z\d-]*[a-z])(?=[a-z\d-]*\d\d)[a-z\d-]{5,}\b/gi;
const referencesIn = ({ narration }: BankReconLine): readonly string[] =>
  narration.toUpperCase().match(REFERENCE) ?? [];
const amountOf = ({ debit, credit }: BankReconLine) => debit || credit;

/** "OWN TRF FROM 0348 USD 10,000 RATE 2600" */
const namesAmount = ({ narration }: BankReconLine, amount: number): boolean =>
  (narration.match(/\d[\d,]*(?:\.\d\d)?/g) ?? []).some((figure) => Number(figure.replaceAll(',', '')) === amount);

/** Is it the same money, which left one account and reached the other? */
function isSameMoney(line: BankReconLine, other: BankReconLine, isExchange: boolean): boolean {
  const isMoved = (line.debit > 0 && other.credit > 0) || (line.credit > 0 && other.debit > 0);
  const [less = 0, more = 0] = [amountOf(line), amountOf(other)].toSorted((a, b) => a - b);
  const isSame = isExchange ? mayBeRate(more / less) : less === more;
  if (!isMoved || !isSame || Math.abs(dayNumber(line.date) - dayNumber(other.date)) > 1) return false;
  const isExchanged =
    isExchange &&
    ([line, other].every(({ narration }) => EXCHANGED.test(narration)) ||
      namesAmount(line, amountOf(other)) ||
      namesAmount(other, amountOf(line)));
  return isExchanged || referencesIn(line).some((reference) => referencesIn(other).includes(reference));
}

/** A transfer between two accounts of one file stands on both, often without a name: each line then has the other account. */
export function withOtherSides<One extends Account>(accounts: readonly One[]): readonly One[] {
  return accounts.map((account) => {
    const uploadedLines = account.uploadedLines.map((line) => {
      const [other, another] = accounts
        .filter(({ accountId }) => accountId !== account.accountId)
        .flatMap((each) =>
          each.uploadedLines.flatMap((one) =>
            isSameMoney(line, one, account.currency !== each.currency)
              ? { accountId: each.accountId, amount: amountOf(one) }
              : [],
          ),
        );
      return other && !another ? { ...line, otherSide: other } : line;
    });
    return { ...account, uploadedLines };
  });
}
