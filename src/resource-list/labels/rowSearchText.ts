import { hasSameEntries } from '@/core/json/hasSameEntries';
import { type FieldList, fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';
import { readInvoiceCustomerName } from '@/records/invoices/invoiceParties';
import {
  readTrackingCurrentLocationDefault,
  readTrackingCustomerName,
  readTrackingRouteStageName,
} from '@/records/tracking/trackingFacts';
import { trackingSummarySearchBlob } from '@/records/tracking/trackingSummary';
import { readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import type { Row } from '@/resource-list/contract/row';

import { readStockInventoryItemName } from './stockLabels';

/**
 * A search ignores spaces, so it also finds neighbouring fields together: "John Doe", or a name with its phone number.
 * Keep the order, the repeated fields, and the "-" that keeps some fields apart.
 */
const SOURCES: readonly (FieldList | ((row: Row) => string))[] = [
  fieldList(
    'name',
    'payment_name',
    'first_name',
    'middle_name',
    'last_name',
    'full_name',
    'owner_name',
    'supplier_name',
    'customer_name',
  ),
  (row) => readTrackingCustomerName(row) || '-',
  fieldList('registration_number', 'registration_name', 'owner_display_name'),
  readTruckOwnerDisplay,
  fieldList(
    'brand_name',
    'plate_number',
    'trip_name',
    'trip_code',
    'route_name',
    'invoice_number',
    'phone_number',
    'email',
    'location',
    'address',
    'supplier_type',
    'contact_person_name',
    'contact_person_phone',
    'status',
    'current_stage',
  ),
  (row) => readTrackingRouteStageName(row) || '—',
  readTrackingCurrentLocationDefault,
  fieldList(
    'route_type',
    'designation_name',
    'designation_description',
    'brand_name',
    'brand_type',
    'brand_description',
  ),
  (row) => formatPhoneDisplay(row.phone_number),
  fieldList(
    'company',
    'address',
    'tin',
    'vrn',
    'slug',
    'stage',
    'from',
    'to',
    'notes',
    'description',
    'narration',
    'expense_name',
    'revenue_name',
    'reference',
    'reference_id',
    'order_number',
    'order_no',
    'order.order_number',
    'order_person_name',
    'orderPerson.name',
    'order_person.name',
    'truck_registration_number',
    'first_name',
    'middle_name',
    'last_name',
    'role_name',
    'supplier.supplier_name',
    'customer.customer_name',
  ),
  readInvoiceCustomerName,
  fieldList(
    'truck.registration_number',
    'trip.trip_name',
    'trip.trip_code',
    'trip.customer_name',
    'route.customer_name',
    'invoice.customer_name',
    'account.account_name',
    'account.bank_name',
    'bank_name',
    'account_name',
    'account_number',
    'branch_name',
    'branch_code',
    'swift_bic',
    'iban',
    'currency',
  ),
  readBankAccountLabelFromRecord,
  fieldList(
    'from_supplier.supplier_name',
    'from_supplier.name',
    'to_supplier.supplier_name',
    'to_supplier.name',
    'from_supplier_id',
    'to_supplier_id',
    'method',
    'amount',
    'item_name',
  ),
  readStockInventoryItemName,
  fieldList(
    'item_id',
    'in_stock',
    'quantity',
    'total_used',
    'stock_item.item_name',
    'item.item_name',
    'type_name',
    'trip_number',
  ),
  readTruckNumber,
  trackingSummarySearchBlob,
];

/** Rows of one list mostly have the same few fields, so we work out only once which sources to read. */
let present = { names: [] as readonly string[], sources: SOURCES };

function sourcesIn(row: Row): typeof SOURCES {
  const names = Object.keys(row);
  if (!hasSameEntries(names, present.names)) {
    const known = new Set(names);
    const sources = SOURCES.map((source) =>
      typeof source === 'function' ? source : source.filter(([name = '']) => known.has(name)),
    );
    present = { names, sources };
  }
  return present.sources;
}

/** All texts that a row can be found by, in lower case. */
export function rowSearchText(row: Row): string {
  const texts = sourcesIn(row).map((source) =>
    typeof source === 'function' ? source(row) : joinFilled(fieldTexts(row, source), ' '),
  );
  return joinFilled(texts, ' ').toLowerCase();
}
