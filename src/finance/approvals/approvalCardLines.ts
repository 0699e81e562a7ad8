import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatRequestAmount } from '@/records/requests/requestSummary';

import type { ApprovalItem } from './approvalItem';
import { approvalRowStatusLine, financialStateLabel } from './statusBuckets';

const AVAILABILITY = [
  ['Available', 'availableToRequest'],
  ['ledger', 'ledgerCash'],
  ['reserved', 'reservedPending'],
  ['approved unpaid', 'approvedUnpaid'],
  ['unpaid invoices excluded', 'unpaidInvoicesExcluded'],
] as const;

export function formatApprovalStatusLine(item: ApprovalItem): string {
  return `Status: ${joinFilled([...new Set([approvalRowStatusLine(item), financialStateLabel(item)])], ' · ')}`;
}

export function approvalCardWarnings(item: ApprovalItem): readonly string[] {
  const { isDelivered, recordedInLedger, sent, settlementFunding, recipientKind, lacksPayoutDetails, currency } = item;
  const ledger = `Ledger recorded ${formatRequestAmount(recordedInLedger, currency)} · Money sent ${formatRequestAmount(sent, currency)}`;
  return [
    isDelivered === false &&
      recordedInLedger !== 0 &&
      joinFilled([ledger, settlementFunding && `Channel ${settlementFunding}`], ' · '),
    recipientKind === 'requester' && 'Pay to requester (reimbursement)',
    !['', 'supplier', 'requester'].includes(recipientKind) && 'Pay to another recipient',
    lacksPayoutDetails && 'Payout details required',
  ].flatMap((line) => line || []);
}

export function approvalCardFacts(item: ApprovalItem): readonly string[] {
  const { expenseType, classification, payee, truck, trailer, route } = item;
  const { payoutDestination, verification, ownerAvailable, ownerReserved } = item;
  const hasTruck = [truck, trailer, route].some(Boolean);
  return [
    (expenseType || classification) && `Expense type: ${joinFilled([expenseType || '—', classification], ' · ')}`,
    `Supplier / payee: ${payee || '—'}`,
    hasTruck && `Truck: ${truck || '—'} · Trailer: ${trailer || '—'} · Route/trip: ${route || '—'}`,
    payoutDestination && `Payout destination: ${payoutDestination}`,
    verification && `Verification: ${verification}`,
    ownerAvailable !== null &&
      `Owner available ${formatRequestAmount(ownerAvailable)} · reserved ${formatRequestAmount(ownerReserved)}`,
  ].flatMap((line) => line || []);
}

/** The lines under "Help / Details". */
export function approvalCardDetails(item: ApprovalItem): readonly string[] {
  const { attachment, linkedExpense, fundingSource, fees, totalDebit, availability, history, feePayer } = item;
  const owned = AVAILABILITY.map(([label, name]) => `${label} ${fieldText(availability?.[name]) || '—'}`);
  return [
    attachment && `Attachment: ${attachment}`,
    linkedExpense,
    fundingSource && `Funding: ${fundingSource}`,
    fees !== null && `Fees ${formatRequestAmount(fees)} · Total debit ${formatRequestAmount(totalDebit)}`,
    availability && owned.join(' · '),
    history.length > 0 && `History: ${history.join(' · ')}`,
    item.postingEffect,
    feePayer && `${feePayer}. Shown to requester and approver. An accepted Owner charge is not increased silently.`,
  ].flatMap((line) => line || []);
}
