import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { readOrderDaysWaitingForPayment } from '@/records/orders/orderAges';
import { isUnpaidOrder, readOrderRegistrationName, readOrderUnpaidTzs } from '@/records/orders/stockOrders';
import type { TypeaheadOption } from '@/ui/typeahead/types';

export const ORDER_TYPE_FILTERS = [
  { value: 'all', label: 'All types' },
  { value: 'stock', label: 'Stock' },
  { value: 'direct', label: 'Direct' },
  { value: 'indirect', label: 'Indirect' },
] as const;

export const ORDER_AGE_FILTERS = [
  { value: '0', label: 'All unpaid' },
  { value: '30', label: '30+ days' },
  { value: '60', label: '60+ days' },
  { value: '90', label: '90+ days' },
] as const;

export interface DueFilters {
  readonly supplierText: string;
  /** Empty while the user is only typing a name. */
  readonly supplierId: string;
  readonly registration: string;
  readonly type: (typeof ORDER_TYPE_FILTERS)[number]['value'];
  /** Minimum age of the orders, in days. */
  readonly age: (typeof ORDER_AGE_FILTERS)[number]['value'];
}

export const NO_DUE_FILTERS: DueFilters = { supplierText: '', supplierId: '', registration: '', type: 'all', age: '0' };

export interface SupplierOption extends TypeaheadOption {
  readonly id: string;
}

const UNNAMED = 'Supplier';
const SUPPLIER_NAME = fieldList('supplier.supplier_name', 'supplier_name');
const PLATE = fieldList('truck.registration_number', 'truck_registration_number');

export function supplierNameOf(order: JsonRecord): string {
  return firstFilledText(order, SUPPLIER_NAME) || UNNAMED;
}

/** An order without a supplier can't be paid. */
export function supplierIdOf(order: JsonRecord): string {
  return fieldText(order.supplier_id);
}

export function truckPlateOf(order: JsonRecord): string {
  return firstFilledText(order, PLATE);
}

export function sumUnpaid(orders: readonly JsonRecord[]): number {
  return orders.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0);
}

/** Suppliers with unpaid orders, and what they are owed. */
export function supplierOptions(orders: readonly JsonRecord[]): readonly SupplierOption[] {
  const owed = new Map<string, { readonly label: string; readonly orders: JsonRecord[] }>();
  for (const order of orders) {
    const label = supplierNameOf(order);
    if (label === UNNAMED || !isUnpaidOrder(order)) continue;
    const id = supplierIdOf(order) || label;
    const supplier = owed.get(id);
    if (supplier) supplier.orders.push(order);
    else owed.set(id, { label, orders: [order] });
  }
  return [...owed]
    .map(([id, { label, orders: own }]) => ({
      id,
      label,
      subtitle: `${own.length} unpaid · ${formatMoneyWhole(sumUnpaid(own))}`,
    }))
    .sort((a, b) => compareIgnoringCase(a.label, b.label));
}

export function filterDueOrders(orders: readonly JsonRecord[], filters: DueFilters): readonly JsonRecord[] {
  const { supplierId, supplierText, registration, type, age } = filters;
  const picked = supplierId ? supplierOptions(orders).find(({ id }) => id === supplierId) : undefined;
  const [supplier, name] = [supplierText, registration].map((text) => text.trim().toLowerCase());
  const isOfSupplier = (order: JsonRecord) => {
    if (picked) return supplierIdOf(order) ? supplierIdOf(order) === picked.id : supplierNameOf(order) === picked.label;
    return supplierNameOf(order)
      .toLowerCase()
      .includes(supplier ?? '');
  };
  return orders.filter(
    (order) =>
      isUnpaidOrder(order) &&
      (type === 'all' || fieldText(order.order_type).toLowerCase() === type) &&
      readOrderDaysWaitingForPayment(order) >= Number(age) &&
      isOfSupplier(order) &&
      readOrderRegistrationName(order)
        .toLowerCase()
        .includes(name ?? ''),
  );
}

export function joinSupplierNames(orders: readonly JsonRecord[]): string {
  const names = new Set(orders.map(supplierNameOf).filter((name) => name !== UNNAMED));
  return [...names].join(', ') || '—';
}
