import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import type { BillPaidAmount, BillToPay } from './billPayment';
import { moneyInt } from './payrollAmounts';

export const OBLIGATIONS_PATH = '/hr/payroll/unified-obligations';

export async function fetchObligations(token: string): Promise<readonly PayrollObligation[]> {
  return readObligations(await fetchAuthedResource(`${OBLIGATIONS_PATH}?include_paid=1`, token));
}

/** A personal expense or a recorded rent. Both can be paid in parts. */
export interface PayrollObligation {
  readonly id: string;
  readonly kind: 'personal_expense' | 'rent';
  readonly beneficiary: string;
  readonly classification: string;
  readonly expenseDate: string;
  readonly amount: number;
  readonly paid: number;
  readonly outstanding: number;
  readonly isPaid: boolean;
  readonly ownerId: string;
  readonly truckId: string;
}

/** Personal expenses come first. */
function readObligations(reply: unknown): readonly PayrollObligation[] {
  const lists = isJsonRecord(reply) ? reply : {};
  return [
    ...readRecords(lists.personal_expenses).map((row) => readObligation(row, 'personal_expense')),
    ...readRecords(lists.rent).map((row) => readObligation(row, 'rent')),
  ];
}

function readObligation(row: JsonRecord, kind: PayrollObligation['kind']): PayrollObligation {
  const outstanding = moneyInt(amountOrNull(row.outstanding));
  return {
    id: fieldText(row.id),
    kind,
    beneficiary: fieldText(row.beneficiary),
    classification: fieldText(row.classification),
    expenseDate: fieldText(row.expenseDate),
    amount: moneyInt(amountOrNull(row.amount) ?? outstanding),
    paid: moneyInt(amountOrNull(row.paidAmount)),
    outstanding,
    isPaid: isYesValue(row.alreadyPaid) || outstanding <= 0,
    ownerId: fieldText(row.ownerId),
    truckId: fieldText(row.truckId),
  };
}

/**
 * Not every row has the paid amount, so this uses the outstanding amount as a negative number. It rises with each
 * payment too.
 */
export function readObligationPaidAmount({ id, outstanding }: PayrollObligation): BillPaidAmount {
  return { id, paid: -outstanding };
}

export function convertObligationToBill(row: PayrollObligation, amount = row.outstanding): BillToPay {
  const { kind, id, outstanding, beneficiary, classification } = row;
  return {
    row: readObligationPaidAmount(row),
    part: { kind, id, amount, expected_outstanding: outstanding, beneficiary, classification },
  };
}
