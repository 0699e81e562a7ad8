import { fieldText, isJsonRecord, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';

export const MILEAGE_STATUSES = ['requested', 'approved', 'rejected', 'paid'] as const;
export type MileageStatus = (typeof MILEAGE_STATUSES)[number];

/** A driver's request for the allowance of one stage. */
export interface MileageRequest {
  readonly id: string;
  readonly status: string;
  readonly stageName: string;
  readonly amount: number | null;
  /** Driver, truck, trip, location and GPS, as far as they are recorded. */
  readonly facts: readonly string[];
}

export interface MileagePaymentPreview {
  readonly facts: readonly string[];
  /** The full allowance for the stage. */
  readonly amount: number | null;
  readonly isPaid: boolean;
  /** Why the request can't be paid. Empty if it can. */
  readonly blockReason: string;
}

export interface RecordedMileagePayment {
  readonly isDuplicate: boolean;
  readonly amount: number | null;
  readonly outstanding: number;
  readonly reference: string;
}

export function readMileageStatus(status: string): MileageStatus | null {
  return MILEAGE_STATUSES.find((each) => each === status) ?? null;
}

export function readMileageRequest(row: JsonRecord): MileageRequest {
  const evidence = nestedRecord(row, 'evidence') ?? {};
  const reason = fieldText(evidence.reason);
  return {
    id: fieldText(row.id),
    status: fieldText(row.status),
    stageName: fieldText(row.stage_name),
    amount: amountOrNull(row.amount),
    facts: [
      `Driver ${fieldText(evidence.driver) || fieldText(row.driver_employee_id)}`,
      `Truck ${fieldText(evidence.truck) || fieldText(row.registration_number)}`,
      `Trip ${fieldText(evidence.trip) || fieldText(row.trip_id)}`,
      `Location ${fieldText(evidence.location) || 'Not recorded'}`,
      `GPS ${joinFilled([fieldText(evidence.freshness) || 'Not recorded', fieldText(evidence.recordedAt)], ' · ')}`,
      ...(reason ? [`Override reason: ${reason} · by ${fieldText(evidence.authorizedBy)}`] : []),
    ],
  };
}

export function readMileagePreview(reply: unknown): MileagePaymentPreview {
  const row = isJsonRecord(reply) ? reply : {};
  const amount = amountOrNull(row.amount);
  const status = fieldText(row.paymentStatus);
  const evidence = fieldText(row.evidenceLabel);
  return {
    amount,
    facts: [
      `Driver ${fieldText(row.driverId)}`,
      `Truck ${fieldText(row.truckPlate)}`,
      `Trip ${fieldText(row.tripId)}`,
      `Route ${fieldText(row.routeLabel) || fieldText(row.routeId)}`,
      `Stage ${fieldText(row.stageName)} · entitlement ${formatWholeShillings(amount)}`,
      `Supplier ${fieldText(row.supplierId)}`,
      `Expense type ${fieldText(row.expenseTypeName) || 'Not configured'}`,
      ...(evidence ? [evidence] : []),
      `Status ${status}`,
    ],
    isPaid: status === 'paid',
    blockReason: isYesValue(row.blocked) ? fieldText(row.blockReason) || 'This request cannot be paid now.' : '',
  };
}

export function readRecordedMileagePayment(answer: unknown): RecordedMileagePayment {
  const row = isJsonRecord(answer) ? answer : {};
  return {
    isDuplicate: isYesValue(row.duplicate),
    amount: amountOrNull(row.amount),
    outstanding: amountOrNull(row.outstanding) ?? 0,
    reference: fieldText(row.reference),
  };
}

/**
 * Whether a payment matches the typed amount. `asked` is null if the user left the field empty to pay the full balance.
 */
export function isRequestedAmountPaid({ amount, outstanding }: RecordedMileagePayment, asked: number | null): boolean {
  return asked === null ? outstanding <= 0 : amount === null || amount === asked;
}

export function mileagePaymentMessage(payment: RecordedMileagePayment, entitlement: number | null): string {
  if (payment.isDuplicate) return 'Already paid. The same payment was returned.';
  const paid = `Paid ${formatWholeShillings(payment.amount ?? entitlement)} · outstanding ${formatWholeShillings(payment.outstanding)}`;
  return joinFilled([paid, payment.reference], ' · ');
}

/** Shown if an earlier, unconfirmed payment with another amount turned out to be in the books. */
export function earlierMileagePaymentMessage({ amount, outstanding }: RecordedMileagePayment): string {
  return `Your earlier payment of ${formatWholeShillings(amount)} was recorded. Nothing more was paid now. Outstanding ${formatWholeShillings(outstanding)}.`;
}
