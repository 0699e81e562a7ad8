import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  pickBestSupplier,
  scoreSupplierMatch,
  supplierDisplayName,
  supplierMatchHints,
} from '@/records/matching/suppliers';

import { hasNoEqual } from './onlyMatch';

type Rows = readonly JsonRecord[];

/** A supplier, as a reply has named it. */
export interface NamedSupplier {
  readonly id: string;
  readonly label: string;
}

/** Nothing where another one is as like the name: money never goes to the first of them. */
export function findSupplier(suppliers: Rows, name: string): NamedSupplier | null {
  const supplier = pickBestSupplier(suppliers, name);
  const isAlone =
    supplier && hasNoEqual(suppliers, supplier, (row) => scoreSupplierMatch(row, name), supplierDisplayName);
  return isAlone ? { id: fieldText(supplier.id), label: supplierDisplayName(supplier) } : null;
}

export function supplierNotFound(suppliers: Rows, name: string): string {
  return `Sikupata supplier "${name}". ${supplierMatchHints(suppliers)}`;
}

/** Names that can be tapped for an answer. */
export function supplierNames(suppliers: Rows): readonly string[] {
  return suppliers.map(supplierDisplayName).filter(Boolean).slice(0, 6);
}
