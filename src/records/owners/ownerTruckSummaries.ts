/*
 * Joins an owner's trucks with their unpaid invoices, to give one summary line per truck row. The
 * link between the two is the plate, evened out by `normalizeTruckRegKey` on both sides. The debts
 * are added up by plate first, so that each truck needs a single lookup.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { compareTexts } from '@/core/text/compareTexts';

import { tripStatusLabel } from './ownerReportLabels';
import { invoiceTruckDisplay, type OwnerUnpaidInvoice, ownerUnpaidInvoiceLineAmounts } from './ownerUnpaidInvoices';
import { pickNumber } from './reportFields';

export interface OwnerTruckSummary {
  readonly truckId: string;
  readonly registrationNumber: string;
  readonly registrationName: string;
  readonly brandName: string;
  readonly trailerReg: string;
  readonly onTrip: 'ON TRIP' | 'NOT ON TRIP';
  readonly income: number;
  readonly directExpenses: number;
  readonly indirectExpenses: number;
  readonly netProfit: number;
  /**
   * In shillings only; what is owed in dollars isn't part of it.
   */
  readonly unpaidAmount: number;
  readonly unpaidCount: number;
  readonly outstandingEmployeeLoans: number;
}

interface TruckDebt {
  readonly amount: number;
  readonly count: number;
}

const PLATE = fieldList('registration_number', 'registrationNumber', 'truck_reg_number');
const ID = fieldList('id', 'truck_id', 'truckId');
const NAME = fieldList('registration_name', 'registrationName');
const BRAND = fieldList('brand_name', 'brandName');
const TRAILER = fieldList('trailer_registration_number', 'trailerRegistrationNumber');
const ON_TRIP = fieldList('isOnTrip', 'is_on_trip');

/** "ab 12  cd" and "AB 12 CD" are the same plate. */
export function normalizeTruckRegKey(plate: string): string {
  // Only case and spaces are evened out. Other characters stay, so "AB-12" and "AB 12" are
  // different plates.
  return plate.trim().toUpperCase().replace(/\s+/g, ' ');
}

/**
 * Adds up what is unpaid and counts the invoices for each plate. Its keys are normalized, so a
 * lookup needs a normalized plate as well.
 */
export function unpaidByTruckKey(invoices: readonly OwnerUnpaidInvoice[]): ReadonlyMap<string, TruckDebt> {
  const debts = new Map<string, TruckDebt>();
  for (const invoice of invoices) {
    const key = normalizeTruckRegKey(invoiceTruckDisplay(invoice));
    // Invoices without a plate are shown with a dash. Under that key, their debts would go to
    // trucks that have no plate either.
    if (key === '—' || key === '-') continue;
    // The first invoice of a plate starts from zero. Unpaid amounts of 300 and 200 end as an
    // amount of 500 and a count of 2.
    const { amount, count } = debts.get(key) ?? { amount: 0, count: 0 };
    debts.set(key, { amount: amount + ownerUnpaidInvoiceLineAmounts(invoice).unpaidTzs, count: count + 1 });
  }
  return debts;
}

/** One line for each truck, sorted by plate. */
export function buildTruckOwnerPerTruckSummaries(
  trucks: readonly JsonRecord[],
  unpaidInvoices: readonly OwnerUnpaidInvoice[],
): readonly OwnerTruckSummary[] {
  const debts = unpaidByTruckKey(unpaidInvoices);
  // `map` makes a new array, so the sorting below doesn't reorder the caller's trucks.
  return trucks
    .map((truck): OwnerTruckSummary => {
      // A truck without a plate gets the dash, which `unpaidByTruckKey` never stores, so it has no
      // debt.
      const registrationNumber = firstFilledText(truck, PLATE) || '—';
      const debt = debts.get(normalizeTruckRegKey(registrationNumber));
      const income = pickNumber(truck, ['total_truck_invoice', 'totalTruckInvoice', 'income']);
      const direct = pickNumber(truck, ['total_truck_expenses', 'totalTruckExpenses', 'direct_expenses']);
      const indirect = pickNumber(truck, [
        'total_truck_monthly_indirect',
        'totalTruckMonthlyIndirect',
        'indirect_expenses',
      ]);
      // With a profit of 0, the line below calculates it: 900 − 500 − 100 = 300. A loss is not 0,
      // so it stays as stated.
      const profit = pickNumber(truck, ['total_truck_net_profit', 'totalTruckNetProfit', 'net_profit', 'profit']);
      return {
        truckId: firstFilledText(truck, ID),
        registrationNumber,
        registrationName: firstFilledText(truck, NAME) || '—',
        brandName: firstFilledText(truck, BRAND) || '—',
        trailerReg: firstFilledText(truck, TRAILER) || '—',
        onTrip: tripStatusLabel(firstPresent(truck, ON_TRIP)),
        income,
        directExpenses: direct,
        indirectExpenses: indirect,
        // Some servers send 0 until they have calculated the profit.
        netProfit: profit || income - direct - indirect,
        unpaidAmount: debt?.amount ?? 0,
        unpaidCount: debt?.count ?? 0,
        outstandingEmployeeLoans: pickNumber(truck, ['outstanding_employee_loans_tzs', 'outstandingEmployeeLoans']),
      };
    })
    .sort((a, b) => compareTexts(a.registrationNumber, b.registrationNumber));
}
