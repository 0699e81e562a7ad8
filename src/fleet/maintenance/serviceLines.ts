import { parseAmountInput } from '@/core/money/amountTyping';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

export const FLEET_SERVICE_TYPES = [
  { id: 'engine_oil', label: 'Engine oil' },
  { id: 'gearbox_oil', label: 'Gearbox oil' },
  { id: 'differential_oil', label: 'Differential oil' },
  { id: 'oil_filter', label: 'Oil filter' },
  { id: 'fuel_filter', label: 'Fuel filter' },
  { id: 'air_filter', label: 'Air filter' },
  { id: 'grease', label: 'Grease' },
  { id: 'coolant', label: 'Coolant' },
  { id: 'brakes', label: 'Brakes' },
  { id: 'electrical', label: 'Electrical' },
  { id: 'suspension', label: 'Suspension' },
  { id: 'general_repair', label: 'General repair' },
  { id: 'other', label: 'Other' },
] as const;

export const SERVICE_LINE_SOURCES = [
  { id: 'purchase', label: 'New purchase/service' },
  { id: 'order', label: 'Existing order' },
  { id: 'stock', label: 'Yard stock' },
] as const;

export type ServiceLineSource = (typeof SERVICE_LINE_SOURCES)[number]['id'];

/** An item in the service form. Items without a description are ignored. */
export interface ServiceLineDraft {
  /** Identifies the item within the form. */
  readonly key: number;
  readonly item: string;
  readonly serviceType: string;
  readonly specification: string;
  readonly quantity: string;
  readonly unit: string;
  readonly unitPrice: string;
  readonly source: ServiceLineSource;
  readonly supplier: ListChoice;
  /** The chosen order line or yard stock item. */
  readonly sourceRef: ListChoice;
  /** How much of the order line or stock item is available. */
  readonly available: string;
}

export const EMPTY_SERVICE_CHOICE: ListChoice = { id: '', label: '' };

let lines = 0;

export function emptyLine(serviceType = 'engine_oil'): ServiceLineDraft {
  lines += 1;
  return {
    key: lines,
    item: '',
    serviceType,
    specification: '',
    quantity: '1',
    unit: '',
    unitPrice: '',
    source: 'purchase',
    supplier: EMPTY_SERVICE_CHOICE,
    sourceRef: EMPTY_SERVICE_CHOICE,
    available: '',
  };
}

/** A new source clears the chosen order line or stock item. */
export function changeServiceLineSource(line: ServiceLineDraft, source: ServiceLineSource): ServiceLineDraft {
  return source === line.source ? line : { ...line, source, sourceRef: EMPTY_SERVICE_CHOICE, available: '' };
}

export function removeEmptyServiceLines(all: readonly ServiceLineDraft[]): readonly ServiceLineDraft[] {
  return all.filter(({ item }) => item.trim() !== '');
}

export function lineTotal({ quantity, unitPrice }: ServiceLineDraft): number {
  return Math.round(parseAmountInput(quantity) * parseAmountInput(unitPrice)) || 0;
}

export interface ServiceTotals {
  readonly purchased: number;
  readonly stock: number;
  readonly labour: number;
  readonly other: number;
  readonly grand: number;
  /** In the order of the items. */
  readonly suppliers: readonly { readonly name: string; readonly amount: number }[];
}

export function calculateServiceTotals(
  all: readonly ServiceLineDraft[],
  labourText: string,
  otherText: string,
): ServiceTotals {
  const counted = removeEmptyServiceLines(all);
  const sum = (rows: readonly ServiceLineDraft[]) => rows.reduce((total, line) => total + lineTotal(line), 0);
  const stock = sum(counted.filter(({ source }) => source === 'stock'));
  const purchased = sum(counted) - stock;
  const [labour, other] = [parseAmountInput(labourText) || 0, parseAmountInput(otherText) || 0];
  const groups = new Map<string, { name: string; amount: number }>();
  for (const line of counted) {
    const key = line.supplier.id || line.supplier.label;
    const group = groups.get(key) ?? { name: line.supplier.label || 'No supplier', amount: 0 };
    groups.set(key, { ...group, amount: group.amount + lineTotal(line) });
  }
  return {
    purchased,
    stock,
    labour,
    other,
    grand: purchased + stock + labour + other,
    suppliers: [...groups.values()],
  };
}

/** Before approval, purchased items and labour need a supplier. Returns null if none is missing. */
export function missingExternalSupplierMessage(
  all: readonly ServiceLineDraft[],
  labourText: string,
  otherText: string,
  labourSupplierId: string,
): string | null {
  const hasCharges = [labourText, otherText].some((text) => parseAmountInput(text) > 0);
  const missing = [
    ...(hasCharges && !labourSupplierId ? ['Labour / other charges'] : []),
    ...removeEmptyServiceLines(all)
      .filter(
        ({ source, supplier, unitPrice }) => source === 'purchase' && !supplier.id && parseAmountInput(unitPrice) > 0,
      )
      .map(({ item }) => item.trim()),
  ];
  if (missing.length === 0) return null;
  return `Select a supplier on: ${missing.join('; ')}. Drafts can still be saved. Nothing was sent for approval.`;
}
