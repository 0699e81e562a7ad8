import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { readExpense } from './expenses/expense';
import { readInvoiceCustomerName } from './invoices/invoiceParties';
import { readOrderNumber } from './orders/stockOrders';
import { readTruckNumber } from './trucks/truckNumber';

interface NameableRecords {
  readonly label: string;
  readonly path: string;
  nameOf(record: JsonRecord): string;
}

const TRIP_NUMBER = fieldList('trip_number', 'trip_no');
const INVOICE_NUMBER = fieldList('invoice_number');

/** Records that users choose by name in forms, while the form sends their id. */
export const selectableRecordTypes = {
  trip: { label: 'Trip', path: '/trips', nameOf: (trip) => named(trip, firstFilledText(trip, TRIP_NUMBER)) },
  invoice: {
    label: 'Invoice',
    path: '/invoices',
    nameOf: (invoice) =>
      joinFilled([firstFilledText(invoice, INVOICE_NUMBER), readInvoiceCustomerName(invoice)], ' · '),
  },
  expense: { label: 'Expense', path: '/expenses', nameOf: nameOfCost },
  order: { label: 'Order', path: '/stock-orders', nameOf: readOrderNumber },
  payment: { label: 'Payment', path: '/expense-payments', nameOf: nameOfCost },
  truck: { label: 'Truck', path: '/trucks', nameOf: readTruckNumber },
} satisfies Readonly<Record<string, NameableRecords>>;

export type SelectableRecordType = keyof typeof selectableRecordTypes;

function named(record: JsonRecord, name: string): string {
  return joinFilled([name, readTruckNumber(record)], ' · ');
}

function nameOfCost(row: JsonRecord): string {
  const { day, total } = readExpense(row);
  return joinFilled([named(row, readExpenseRowTypeName(row)), day, total !== null && formatMoneyWhole(total)], ' · ');
}
