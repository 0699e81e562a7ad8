import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { ServiceLineDraft } from './serviceLines';

/** An open order line or yard stock item that a service can use. */
export interface ServiceSourceOption extends TypeaheadOption {
  readonly id: string;
  readonly item: string;
  readonly supplierId: string;
  readonly supplierName: string;
  readonly quantity: string;
  readonly unitPrice: string;
  readonly available: string;
}

const SUPPLIER_NAME = fieldList('supplier_name', 'name');
const SOURCE_LABEL = fieldList('label', 'item');
const WORKSHOP_ID = fieldList('supplierId', 'id');

/** Workshops come first. A supplier that is also a workshop is listed only once. */
export function supplierOptions(
  workshops: readonly JsonRecord[],
  suppliers: readonly JsonRecord[],
): readonly TypeaheadOption[] {
  const options = [
    ...workshops.map((row) => ({
      id: firstFilledText(row, WORKSHOP_ID),
      label: fieldText(row.name) || 'Workshop',
      subtitle: 'Workshop',
    })),
    ...suppliers.map((row) => ({
      id: fieldText(row.id),
      label: firstFilledText(row, SUPPLIER_NAME) || 'Supplier',
      subtitle: fieldText(row.phone_number) || 'Supplier',
    })),
  ];
  const byId = new Map<string, TypeaheadOption>();
  for (const option of options) if (option.id && !byId.has(option.id)) byId.set(option.id, option);
  return [...byId.values()];
}

export function readServiceSourceOptions(reply: unknown): {
  readonly orders: readonly ServiceSourceOption[];
  readonly stock: readonly ServiceSourceOption[];
} {
  const { orders, stock } = isJsonRecord(reply) ? reply : {};
  const read = (row: JsonRecord, unnamed: string): ServiceSourceOption => ({
    id: fieldText(row.id),
    label: firstFilledText(row, SOURCE_LABEL) || unnamed,
    item: fieldText(row.item),
    supplierId: fieldText(row.supplierId),
    supplierName: fieldText(row.supplierName),
    quantity: fieldText(row.quantity),
    unitPrice: fieldText(row.unitPrice),
    available: fieldText(row.available) || fieldText(row.quantity),
  });
  return {
    orders: readRecords(orders).map((row) => {
      const option = read(row, 'Order line');
      return { ...option, subtitle: option.supplierName };
    }),
    stock: readRecords(stock).map((row) => {
      const option = read(row, 'Yard stock');
      return { ...option, subtitle: `${option.available || '0'} available` };
    }),
  };
}

/**
 * Fills an item from the chosen order line or stock item. A typed description stays, but not that of another line or
 * item in `offered`, which was chosen before.
 */
export function fillServiceLineFromSource(
  line: ServiceLineDraft,
  option: ServiceSourceOption,
  offered: readonly ServiceSourceOption[],
): ServiceLineDraft {
  const describe = ({ item, label }: ServiceSourceOption) => item || label;
  const isTyped = line.item.trim() !== '' && !offered.some((other) => describe(other) === line.item);
  const next = {
    ...line,
    sourceRef: { id: option.id, label: option.label },
    item: isTyped ? line.item : describe(option),
    available: option.available || line.available,
  };
  if (line.source === 'stock') return next;
  return {
    ...next,
    quantity: option.quantity || line.quantity,
    unitPrice: option.unitPrice || line.unitPrice,
    supplier: option.supplierId ? { id: option.supplierId, label: option.supplierName } : line.supplier,
  };
}
