import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import {
  type FieldList,
  fieldList,
  fieldTexts,
  firstFilledText,
  joinFilled,
  nestedRecord,
  prefixFields,
} from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import type { ReportCell } from '@/reports/writers/reportModel';

const TYPE_NAME = fieldList(
  'expenseType.type_name',
  'expense_type.type_name',
  'expense_type_label',
  'expense_name',
  'expense_type_name',
  'type_name',
  'expense_type',
  'expense_category',
);
const DESCRIPTION = fieldList('description');
const QUANTITY = ['item_number', 'quantity'];
const UNIT_PRICE = ['item_price', 'unit_price', 'amount'];
const AMOUNT = ['total_amount', 'amount', 'paid_amount'];
const TRUCK = fieldList(
  'truck_registration_number',
  'truck_number',
  'registration_number',
  'plate_number',
  'truck_reg_number',
  ...prefixFields('truck', ['registration_number', 'registrationNumber', 'truck_registration_number']),
  ...prefixFields('route.trip.truck', ['registration_number', 'registrationNumber']),
);
const ROUTE_ENDS = {
  from: fieldList('route.initial_location', 'route.from'),
  to: fieldList('route.final_location', 'route.to'),
};
const OWN_ENDS = { from: fieldList('initial_location', 'from'), to: fieldList('final_location', 'to') };
const ROUTE_TRIP = fieldList('route.trip.trip_number', 'route.trip.trip_name');
const ROUTE_NUMBER = fieldList('route.route_number', 'route.route_name', 'route.name');
const ROUTE_TYPE = fieldList('route.route_type');
const OWN_ROUTE = fieldList('trip_number', 'route_number', 'route_type');
const INVOICE = fieldList('invoice_number');
const INVOICES = fieldList('route_invoice_numbers');
const ROUTE_INVOICE = fieldList('route.invoice_number', 'route.invoice.invoice_number');
const STATUS = fieldList('status');
const SUPPLIER = fieldList('supplier_name', 'supplier.supplier_name', 'supplier.name', 'supplier');
const NARRATION = fieldList('narration', 'description', 'expense_description', 'details', 'remarks', 'note');

/** Longer descriptions aren't used as the name of an expense type. */
const LONGEST_TYPE_NAME = 120;

export const FINANCIAL_ZIP_DETAIL_HEADERS = [
  'Expense type',
  'Date',
  'Quantity',
  'Unit price (TZS)',
  'Total amount (TZS)',
  'Truck number',
  'Route',
  'Route invoice #',
  'From',
  'To',
  'Status',
  'Supplier',
  'Narration / details',
] as const;

/** Name of the cost's expense type. Some records have an id in the name field, which is skipped. */
export function readFinancialExportExpenseTypeName(cost: JsonRecord): string {
  const name = firstFilledText(cost, TYPE_NAME, looksLikeUuid);
  if (name) return name;
  const description = firstFilledText(cost, DESCRIPTION, looksLikeUuid);
  return description && description.length <= LONGEST_TYPE_NAME ? description : 'Expense';
}

/** Null if the cost has no amount. It then adds nothing to a total. */
export function readExportAmount(cost: JsonRecord): number | null {
  return firstNumber(cost, AMOUNT);
}

/** The cells of one cost, in the order of `FINANCIAL_ZIP_DETAIL_HEADERS`. */
export function exportedCostCells(cost: JsonRecord, typeName: string, date: string): readonly ReportCell[] {
  const { from, to } = endsOf(cost);
  const supplier = firstFilledText(cost, SUPPLIER);
  return [
    typeName,
    date,
    firstNumber(cost, QUANTITY) ?? '',
    firstNumber(cost, UNIT_PRICE) ?? '',
    readExportAmount(cost) ?? '',
    // Some records have a trip's name, such as "Trip 12", in the truck field.
    firstFilledText(cost, TRUCK, (text) => /^trip\s+\d/i.test(text)),
    routeLabel(cost),
    invoiceNumber(cost),
    from,
    to,
    firstFilledText(cost, STATUS),
    supplier,
    narration(cost, [typeName, supplier]),
  ];
}

function firstNumber(cost: JsonRecord, names: readonly string[]): number | null {
  for (const name of names) {
    const value = cost[name];
    const amount = value === undefined || value === null || value === '' ? Number.NaN : amountValue(value);
    if (Number.isFinite(amount)) return amount;
  }
  return null;
}

function endsOf(cost: JsonRecord): { readonly from: string; readonly to: string } {
  const read = ({ from, to }: { readonly from: FieldList; readonly to: FieldList }) => ({
    from: firstFilledText(cost, from),
    to: firstFilledText(cost, to),
  });
  const ofRoute = read(ROUTE_ENDS);
  return ofRoute.from || ofRoute.to ? ofRoute : read(OWN_ENDS);
}

/** For example "Trip 12 · Route 3 (going)". */
function routeLabel(cost: JsonRecord): string {
  const ofRoute =
    nestedRecord(cost, 'route') &&
    labelled([ROUTE_TRIP, ROUTE_NUMBER, ROUTE_TYPE].map((fields) => firstFilledText(cost, fields)));
  return ofRoute || labelled(fieldTexts(cost, OWN_ROUTE));
}

function labelled([trip, route, type]: readonly string[]): string {
  const places = joinFilled([trip && `Trip ${trip}`, route && `Route ${route}`], ' · ');
  return places && type ? `${places} (${type})` : places || type || '';
}

function invoiceNumber(cost: JsonRecord): string {
  const [firstOfRoute = ''] = firstFilledText(cost, INVOICES).split(',');
  return firstFilledText(cost, INVOICE) || firstOfRoute.trim() || firstFilledText(cost, ROUTE_INVOICE);
}

/** The first text that doesn't repeat the expense type or the supplier. */
function narration(cost: JsonRecord, said: readonly string[]): string {
  const known = said.map((text) => text.toLowerCase());
  return firstFilledText(cost, NARRATION, (text) => known.includes(text.toLowerCase()));
}
