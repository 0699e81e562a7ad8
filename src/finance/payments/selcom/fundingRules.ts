import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero, amountValue, roundToCents } from '@/core/money/amounts';
import { formatDecimalAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { RoleNames } from '@/core/roles/roles';
import { roleNameList } from '@/navigation/roles/roleText';

/** A bank account or a supplier's funds from which the company's account at Selcom can be filled. */
export interface SelcomFundingSourceRow {
  readonly id: string;
  readonly name: string;
  readonly number: string;
  readonly kind: string;
  /** True for test records. */
  readonly qa: boolean;
  /** The available balance in `currency`. NaN if it can't be read. */
  readonly available: number;
  readonly currency: string;
  /** What the company owes this source. It can't be used for transfers. */
  readonly payableDebt: number;
  /** Why the source can't be used, in the server's words. May be empty. */
  readonly blockedReason: string;
}

export const SELCOM_FUND_HEADLINE = 'Record money already transferred to Selcom.';
export const SELCOM_FUND_VISIBLE_SOURCES = 8;
/** In narrower windows, the buttons are below each other. */
export const PHONE_FUND_WIDTH = 520;

export function readFundingSource(row: JsonRecord): SelcomFundingSourceRow {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    number: fieldText(row.number),
    kind: fieldText(row.kind),
    qa: Boolean(row.qa),
    available: amountValue(row.available),
    currency: fieldText(row.currency) || 'TZS',
    payableDebt: amountOrZero(row.payable_debt),
    blockedReason: fieldText(row.blocked_reason),
  };
}

/**
 * Whole shillings, or "—" if the amount can't be read. Drivers' cards have their own `moneyTzs`, which shows "TZS —".
 */
export function moneyTzs(value: unknown): string {
  return formatMoneyInCurrency('TZS', value);
}

/** Shillings are rounded. Other currencies keep their cents. */
export function formatMoneyInCurrency(currency: string, value: unknown): string {
  const amount = amountValue(value);
  if (!Number.isFinite(amount)) return '—';
  if (currency === 'TZS' || Number.isInteger(roundToCents(amount))) return formatMoneyWhole(amount, currency);
  return `${currency} ${formatDecimalAmountTyping(amount.toFixed(2))}`;
}

export function canRecordSelcomFunding(roles: RoleNames): boolean {
  return roleNameList(roles).some(
    (role) => ['finance', 'ceo'].includes(role) || ['admin', 'accountant', 'clerk'].some((word) => role.includes(word)),
  );
}

export function fundingPickerOpen(sourceId: string, isChanging: boolean): boolean {
  return sourceId === '' || isChanging;
}

/** Finds account numbers even if their digits are grouped differently. */
export function matchesFundingSource({ name, number, kind, qa }: SelcomFundingSourceRow, search: string): boolean {
  const wanted = search.trim().toLowerCase();
  const searched = joinFilled([name, number, kind, qa && 'disposable qa'], ' ').toLowerCase();
  const digits = wanted.replace(/\D/g, '');
  return searched.includes(wanted) || (digits.length >= 4 && searched.replace(/\D/g, '').includes(digits));
}

export function visibleFundingSources(
  sources: readonly SelcomFundingSourceRow[],
  search: string,
  limit = SELCOM_FUND_VISIBLE_SOURCES,
): readonly SelcomFundingSourceRow[] {
  return sources.filter((source) => matchesFundingSource(source, search)).slice(0, limit);
}

export interface FundingSummary {
  readonly title: string;
  readonly available: string;
  /** This field and the next may be empty. */
  readonly payable: string;
  readonly restriction: string;
}

export function compactFundingSummary(source: SelcomFundingSourceRow): FundingSummary {
  const { name, qa, available, currency, payableDebt, blockedReason } = source;
  const money = `Available ${formatMoneyInCurrency(currency, available)}`;
  return {
    title: qa ? `${name} · disposable` : name,
    // For shillings, users are used to seeing the currency before and after the amount.
    available: currency === 'TZS' ? `${money} TZS` : money,
    payable:
      Math.round(payableDebt) > 0 ? `Payable debt ${formatMoneyInCurrency(currency, payableDebt)} is not funding.` : '',
    restriction: blockedReason,
  };
}

const NO_AMOUNT = 'Enter an amount greater than zero.';

/** What is wrong with the typed amount. Empty if the amount is correct or the field is empty. */
export function fundingAmountIssue(typed: string, { available, currency }: SelcomFundingSourceRow): string {
  if (!typed.trim()) return '';
  const amount = parseWholeAmountInput(typed);
  if (!(amount > 0)) return NO_AMOUNT;
  const limit = amountOrZero(available);
  return amount > Math.round(limit)
    ? `Not enough available funds. Available ${formatMoneyInCurrency(currency, limit)}.`
    : '';
}

export function fundingReferenceIssue(typed: string): string {
  const reference = typed.trim();
  if (!reference) return 'Enter the bank or supplier transfer reference.';
  if (reference.toLowerCase().includes('opening reclass')) return 'Do not use the opening reclass for a new deposit.';
  return reference.length < 3 ? 'Reference is too short.' : '';
}

interface FundingEntry {
  readonly amount: string;
  readonly date: string;
  readonly reference: string;
}

/** Why a transfer can't be reviewed yet. Empty if it can be. */
export function fundingReviewReady(entry: FundingEntry, source: SelcomFundingSourceRow | null): string {
  if (!source) return 'Choose a source.';
  if (!/^\d{4}-\d\d-\d\d$/.test(entry.date)) return 'Enter the transfer date.';
  if (!entry.amount.trim()) return NO_AMOUNT;
  return fundingAmountIssue(entry.amount, source) || fundingReferenceIssue(entry.reference);
}

export function reviewDisabledReason(reason: string): string {
  return reason.trim() && `Review transfer is disabled: ${reason.trim()}`;
}

/** Note above the review's buttons. May be empty. */
export function fundingReviewNote(mayRecord: boolean, proof: string): string {
  if (!mayRecord) return 'You can review this transfer. Recording needs a pay role.';
  return proof.trim() ? '' : 'Proof is optional. Confirm received still posts books for a transfer already made.';
}
