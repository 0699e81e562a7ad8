import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { numericCell } from '@/reports/writers/recordSheet';
import type { ReportRow } from '@/reports/writers/reportModel';

const NAME = fieldList('supplier_name', 'name', 'full_name');
const LOCATION = fieldList('location', 'address', 'supplier_address');
const FUNDS = ['total_amount', 'used_amount', 'available_amount'];
const COLUMNS = [
  '#',
  'Supplier name',
  'Phone',
  'Email',
  'Location',
  'Type',
  'Status',
  'Total amount',
  'Used amount',
  'Available amount',
];

export function buildSupplierListSheet(suppliers: readonly JsonRecord[]): readonly ReportRow[] {
  const rows = suppliers.map((supplier, index) => [
    index + 1,
    firstFilledText(supplier, NAME),
    fieldText(supplier.phone_number),
    fieldText(supplier.email),
    firstFilledText(supplier, LOCATION),
    fieldText(supplier.supplier_type),
    fieldText(supplier.status),
    ...FUNDS.map((name) => numericCell(supplier[name])),
  ]);
  return [COLUMNS, ...rows];
}
