/*
 * Turns the choices for an owner's payout into request bodies, labels and a notice, and the reply
 * to a preview into lines of text. The settlement body is built on top of the preview body, so
 * both name the same funding, supplier and account. The view model also compares preview bodies to
 * decide whether a shown preview still fits the form, so a field added there makes older previews
 * out of date as soon as it changes.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import type { FundingChannel } from '@/records/funding/fundingSources';
import { formatRequestAmount } from '@/records/requests/requestSummary';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

/** Where the money of an owner's payout comes from. */
export type PayoutFunding = Extract<
  FundingChannel,
  'owner_ledger' | 'supplier_available_funds' | 'cash_bank' | 'selcom_disbursement'
>;

export interface PayoutSettlementForm {
  readonly funding: PayoutFunding;
  /** The user has confirmed that the owner's account receives nothing. */
  readonly isLedgerConfirmed: boolean;
  readonly supplier: PickerChoice;
  readonly account: PickerChoice;
}

export function payoutFundingOptions(): readonly (readonly [PayoutFunding, label: string])[] {
  return [
    ['owner_ledger', 'Owner ledger record'],
    ['supplier_available_funds', 'Supplier funds'],
    ['cash_bank', 'Bank / Cash record'],
    ['selcom_disbursement', joinFilled(['Selcom', selcomDisbursementAccountNumber()], ' ')],
  ];
}

/** What a preview depends on. After another choice, the preview is out of date. */
export function buildPayoutPreviewBody({ funding, supplier, account }: PayoutSettlementForm): JsonRecord {
  // A choice that wasn't made has an empty id and is sent as null. The ledger confirmation is left
  // out, so ticking it keeps the preview valid.
  return { funding_kind: funding, supplier_id: supplier.id || null, account_id: account.id || null };
}

export function buildPayoutSettlementBody(form: PayoutSettlementForm, paymentDate: string): JsonRecord {
  const { funding, isLedgerConfirmed } = form;
  // A tick left over from `owner_ledger` isn't passed on: with `cash_bank` and the tick set,
  // `confirm_ledger_only` is false.
  return {
    payment_date: paymentDate,
    ...buildPayoutPreviewBody(form),
    confirm_ledger_only: funding === 'owner_ledger' && isLedgerConfirmed,
  };
}

/** Why the main button only shows a preview. Empty if it settles the payout. */
export function previewOnlyNotice(
  { funding, isLedgerConfirmed }: PayoutSettlementForm,
  hasDestination: boolean,
): string {
  // No other choice gets past this branch, so with this funding `settle` in the view model only
  // previews.
  if (funding === 'selcom_disbursement') {
    return 'Live Selcom send stays off until a specific payment is authorised separately. Preview only. This does not record the owner ledger as paid.';
  }
  return funding === 'owner_ledger' && hasDestination && !isLedgerConfirmed
    ? 'This destination is Bank/Mobile Money. Recording the owner ledger will not pay the recipient. Tick confirm ledger-only, choose cash/bank/supplier, or wait for authorised Selcom send.'
    : '';
}

export function settlementButtonLabel(funding: PayoutFunding): string {
  if (funding === 'selcom_disbursement') return 'Selcom send is off — preview';
  return funding === 'owner_ledger' ? 'Record ledger only' : 'Confirm settlement';
}

export interface PayoutPreview {
  readonly lines: readonly string[];
  /** Why the payout can't be settled this way. May be empty. */
  readonly blocked: string;
}

export function readPayoutPreview(reply: unknown): PayoutPreview {
  const preview = isJsonRecord(reply) ? reply : {};
  const text = (name: string) => fieldText(preview[name]);
  // An amount counts only if the reply marks it with `known: true`. For example, `{ known: false,
  // amount: 0 }` gives `otherwise`, so an unknown fee isn't shown as zero.
  const quoted = (name: string, label: string, otherwise: string) => {
    const value = preview[name];
    return isJsonRecord(value) && value.known === true ? `${label} ${formatRequestAmount(value.amount)}` : otherwise;
  };
  // Null and missing are treated alike for these two, while 0 is a real value and gets formatted.
  const { live_available_balance: available, shortfall } = preview;
  return {
    lines: [
      `Recipient ${text('verified_recipient') || text('destination') || '—'}`,
      `Principal ${formatRequestAmount(preview.principal)}`,
      quoted('fees', 'Fees', 'Fees not quoted'),
      quoted('total_debit', 'Total debit', 'Total debit unknown until lookup'),
      (available ?? null) === null ? 'Live available not quoted' : `Live available ${formatRequestAmount(available)}`,
      `Shortfall ${(shortfall ?? null) === null ? '—' : formatRequestAmount(shortfall)}`,
    ],
    blocked: text('blocked'),
  };
}
