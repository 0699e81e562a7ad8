import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';

import type { ReportRow, ReportSection } from '../writers/reportModel';

/** The server's record that the provider has confirmed a payout. Nothing else proves that the money arrived. */
export interface SelcomPaymentProof {
  readonly id: string;
  readonly title: string;
  /** The server's explanation of what this document proves. */
  readonly disclaimer: string;
  readonly recipient: string;
  readonly destinationMasked: string;
  readonly institutionName: string;
  readonly principal: ProofAmount;
  readonly fees: ProofAmount;
  readonly feePayer: string;
  readonly totalDebit: ProofAmount;
  /** The account that the money was taken from. */
  readonly fundingAccount: string;
  readonly paidAt: string;
  readonly providerReceipt: string;
  readonly transactionId: string;
  /** Set if one transfer paid several requests. */
  readonly combined: CombinedTransfer | null;
}

interface CombinedTransfer {
  readonly total: ProofAmount;
  readonly allocations: readonly ProofAllocation[];
}

interface ProofAllocation {
  readonly kind: string;
  readonly requestId: string;
  readonly amount: ProofAmount;
}

/** In shillings. Null if unknown. */
type ProofAmount = number | null;

export const PAYMENT_PROOF_TITLE = 'HARBO payment confirmation — Selcom transaction details';

/** Whether a request, queue row or notification may have a payment confirmation. */
export function canShowSelcomProof(row: JsonRecord | null | undefined): boolean {
  const receipts = [row?.provider_receipt, row?.receipt, row?.providerRef];
  // A receipt number of only spaces means that there is no receipt.
  return row?.money_delivered === true || fieldText(receipts.find(Boolean)) !== '';
}

/** Null unless the money has certainly arrived. */
export function unwrapProof(reply: unknown): SelcomPaymentProof | null {
  const outer = isJsonRecord(reply) ? reply : {};
  const proof = isJsonRecord(outer.proof) ? outer.proof : outer;
  const text = (name: string) => fieldText(proof[name]);
  if (proof.money_sent !== true || text('provider_receipt') === '') return null;
  return {
    id: text('id'),
    title: text('title') || PAYMENT_PROOF_TITLE,
    disclaimer: text('disclaimer'),
    recipient: text('recipient'),
    destinationMasked: text('destination_masked'),
    institutionName: text('institution_name'),
    principal: readAmount(proof.principal),
    fees: readAmount(proof.fees),
    feePayer: text('fee_payer'),
    totalDebit: readAmount(proof.total_debit),
    fundingAccount: text('funding_account'),
    paidAt: text('paid_at'),
    providerReceipt: text('provider_receipt'),
    transactionId: text('trans_id'),
    combined:
      proof.combined === true
        ? { total: readAmount(proof.transfer_total), allocations: readRecords(proof.allocations).map(readAllocation) }
        : null,
  };
}

function readAllocation({ kind, request_id, amount }: JsonRecord): ProofAllocation {
  return { kind: fieldText(kind), requestId: fieldText(request_id), amount: readAmount(amount) };
}

function readAmount(value: unknown): ProofAmount {
  const text = fieldText(value);
  const amount = text === '' ? Number.NaN : amountValue(text);
  return Number.isFinite(amount) ? amount : null;
}

/** Shows an unknown amount as "—", never as 0. */
export function formatProofAmount(amount: ProofAmount): string {
  return amount === null ? '—' : formatMoneyWhole(amount);
}

/** Such as "TZS 250,000 + fee 1,500 = 251,500". */
export function formatProofCalculation({ principal, fees, totalDebit }: SelcomPaymentProof): string {
  const figure = (amount: ProofAmount) => (amount === null ? '—' : formatWhole(amount));
  return `TZS ${figure(principal)} + fee ${figure(fees)} = ${figure(totalDebit)}`;
}

export function receiptViewLines(proof: SelcomPaymentProof, dateText: string): string {
  return [
    `Recipient: ${proof.recipient}`,
    `Amount: ${formatProofAmount(proof.principal)}`,
    `Fees: ${formatProofAmount(proof.fees)}`,
    `Total debit: ${formatProofAmount(proof.totalDebit)}`,
    `Payment date: ${dateText || proof.paidAt}`,
    `Provider receipt: ${proof.providerReceipt}`,
    `Transaction: ${proof.transactionId}`,
  ].join('\n');
}

export function paymentProofPdfSections(proof: SelcomPaymentProof): readonly ReportSection[] {
  const { combined } = proof;
  const shares: readonly ReportRow[] = combined
    ? [
        ['Combined transfer total', formatProofAmount(combined.total)],
        ...combined.allocations.map(({ kind, requestId, amount }) => [
          `Allocated to ${kind} ${requestId}`,
          formatProofAmount(amount),
        ]),
      ]
    : [];
  const rows: readonly ReportRow[] = [
    ['Field', 'Value'],
    ['Document', proof.title],
    ['Notice', proof.disclaimer],
    ['Recipient', proof.recipient],
    ['Destination', proof.destinationMasked],
    ['Institution', proof.institutionName],
    ['Principal', formatProofAmount(proof.principal)],
    ['Actual fees', formatProofAmount(proof.fees)],
    ['Fee payer', proof.feePayer],
    ['Total debit', formatProofAmount(proof.totalDebit)],
    ['Funding account', proof.fundingAccount],
    ['Payment time', proof.paidAt],
    ['Provider receipt', proof.providerReceipt],
    ['Transaction ID', proof.transactionId],
    ...shares,
    ['Export action', 'View / download / share only. This file does not pay or retry Selcom.'],
  ];
  return [{ heading: proof.title, rows }];
}

export function proofFileBase({ providerReceipt, id }: SelcomPaymentProof): string {
  return `harbo-selcom-confirmation-${(providerReceipt || id).replace(/[^\w-]+/g, '-')}`;
}
