import type { DocumentIntake } from '@/records/documents/documentIntake';
import type { ownMoneyOn } from '@/records/documents/own-accounts/ownMoney';
import { paperIs } from '@/records/documents/payment-proof/paperState';
import type { SlipHints } from '@/records/documents/slipHints';
import { costKindIn } from '@/records/expenses/costKind';

const CREDIT = /\bcredit (?:note|memo)\b/i;

/** A bank also prints a transaction's receipt for what was sent. */
function cameIn({ transactionKind, isReceived }: SlipHints): boolean {
  return transactionKind === 'deposit' || isReceived === true;
}

/** Money sent for a truck, such as "T 575 DRU repair balance" */
const isForTruck = ({ truckPlate, narration = '' }: SlipHints) =>
  truckPlate !== undefined && costKindIn(narration) !== null;

/** What the user should know of a paper that the forms here may not be for; empty for any other. */
export function placeNote(
  { kind, truckPlate, toLabel = '' }: DocumentIntake,
  hints: SlipHints,
  own?: ReturnType<typeof ownMoneyOn>,
): string {
  const { rawText = '' } = hints;
  const title = paperIs(rawText);
  if (title === 'offer' && CREDIT.test(rawText)) return 'This is a credit note: the supplier gives money back.';
  if (kind === 'uncertain' && title === 'goods') return 'This paper is about goods. It proves no payment.';
  if (kind === 'uncertain' && title === 'offer') return 'This is an order or an offer. Nothing was paid yet.';
  if (own === 'moved') return 'This moved money between the company’s own accounts. Record it under Cash Transfers.';
  if (kind === 'transaction_receipt' && (own === 'in' || cameIn(hints))) {
    return 'If this came into the company’s own account, record it on the customer’s invoice.';
  }
  // "Umelipa IRINGA ROADSIDE GARAGE" names no truck.
  const isCost =
    (kind === 'personal_expense' && (truckPlate || costKindIn(toLabel))) ||
    (kind === 'balance_transfer' && isForTruck(hints));
  return isCost
    ? 'A cost of a truck is recorded under Expenses. If it stands there unpaid, pay that one: a new one would count twice.'
    : '';
}
