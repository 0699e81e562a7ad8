import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { pickBestSupplier, supplierDisplayName, supplierMatchHints } from '@/records/matching/suppliers';

type Rows = readonly JsonRecord[];

/** A supplier, as a reply has named it. */
export interface NamedSupplier {
  readonly id: string;
  readonly label: string;
}

export function findSupplier(suppliers: Rows, name: string): NamedSupplier | null {
  const supplier = pickBestSupplier(suppliers, name);
  return supplier && { id: fieldText(supplier.id), label: supplierDisplayName(supplier) };
}

export function supplierNotFound(suppliers: Rows, name: string): string {
  return `Sikupata supplier "${name}". ${supplierMatchHints(suppliers)}`;
}

/** Names that can be tapped for an answer. */
export function supplierNames(suppliers: Rows): readonly string[] {
  return suppliers.map(supplierDisplayName).filter(Boolean).slice(0, 6);
}
