import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { joinFilled } from '@/core/json/recordFields';
import { formatWholeAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { BillToPay } from '@/records/payroll/billPayment';
import { convertObligationToBill, type PayrollObligation } from '@/records/payroll/obligations';

export const PAID_FILTER_OPTIONS = [
  { value: 'all', label: 'All' },
  { value: 'unpaid', label: 'Unpaid' },
  { value: 'paid', label: 'Paid' },
] as const;

export interface ObligationFilter {
  readonly status: (typeof PAID_FILTER_OPTIONS)[number]['value'];
  readonly search: string;
}

/** Names of truck owners and trucks by their ids. */
export type OwnerAndTruckNames = ReadonlyMap<string, string>;

export function filterObligations(
  rows: readonly PayrollObligation[],
  { status, search }: ObligationFilter,
  names: OwnerAndTruckNames,
): readonly PayrollObligation[] {
  const wanted = search.trim().toLowerCase();
  return rows.filter((row) => {
    const { kind, isPaid, beneficiary, classification, expenseDate, ownerId, truckId } = row;
    const about = [expenseDate, ownerId, truckId, names.get(ownerId), names.get(truckId)];
    const texts = [beneficiary, classification, ...(kind === 'rent' ? [] : about)];
    return (status === 'all' || isPaid === (status === 'paid')) && texts.join(' ').toLowerCase().includes(wanted);
  });
}

/** Amounts that the user has typed, by the id of the expense. */
export type TypedObligationAmounts = Readonly<Record<string, string>>;

/** Keeps a typed minus visible. A negative amount counts as 0. */
export function formatObligationAmountTyping(text: string): string {
  return text.trim().startsWith('-') ? text : formatWholeAmountTyping(text);
}

export function formatObligationAmount({ id, outstanding }: PayrollObligation, typed: TypedObligationAmounts): string {
  return typed[id] ?? formatWhole(outstanding);
}

/** NaN if the typed text isn't a number. The field then shows an error, and nothing is paid. */
export function parseObligationAmount({ id, outstanding }: PayrollObligation, typed: TypedObligationAmounts): number {
  const text = typed[id];
  return text === undefined ? outstanding : Math.max(0, parseWholeAmountInput(text));
}

export function findObligationsToPay(
  inView: readonly PayrollObligation[],
  selected: ReadonlySet<string>,
  typed: TypedObligationAmounts,
): readonly BillToPay[] {
  return inView
    .filter(({ id, outstanding }) => outstanding > 0 && selected.has(id))
    .map((row) => convertObligationToBill(row, parseObligationAmount(row, typed)));
}

/** Drops typed amounts that exceed the balance after a part payment: they were meant for the full balance before it. */
export function removeOutdatedTypedAmounts(
  typed: TypedObligationAmounts,
  before: readonly PayrollObligation[],
  now: readonly PayrollObligation[],
): TypedObligationAmounts {
  const owed = new Map(before.map(({ id, outstanding }) => [id, outstanding]));
  const outdated = now
    .filter((row) => row.outstanding < (owed.get(row.id) ?? 0) && parseObligationAmount(row, typed) > row.outstanding)
    .map(({ id }) => id);
  return removeTypedAmounts(typed, outdated);
}

export function removeTypedAmounts(typed: TypedObligationAmounts, ids: readonly string[]): TypedObligationAmounts {
  if (!ids.some((id) => id in typed)) return typed;
  return Object.fromEntries(Object.entries(typed).filter(([id]) => !ids.includes(id)));
}

export function obligationTitle({ kind, beneficiary, outstanding }: PayrollObligation, isSelected: boolean): string {
  const state = outstanding <= 0 ? 'Paid' : isSelected ? 'Selected' : 'Not selected';
  return `${state} · ${kind === 'rent' ? 'Rent' : 'Personal expense'} · ${beneficiary}`;
}

export function obligationLines(row: PayrollObligation, names: OwnerAndTruckNames): readonly string[] {
  const { classification, expenseDate, amount, paid, outstanding, ownerId, truckId } = row;
  const sums = `total ${formatMoneyWhole(amount)} · paid ${formatMoneyWhole(paid)} · outstanding ${formatMoneyWhole(outstanding)}`;
  const nameOf = (id: string) => names.get(id) ?? (looksLikeUuid(id) ? '—' : id);
  return [
    joinFilled([classification, expenseDate, sums], ' · '),
    ...(ownerId ? [`Owner ${nameOf(ownerId)}`] : []),
    ...(truckId ? [`Truck ${nameOf(truckId)}`] : []),
  ];
}
