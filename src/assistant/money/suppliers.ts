import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  pickBestSupplier,
  scoreSupplierMatch,
  supplierDisplayName,
  supplierMatchHints,
} from '@/records/matching/suppliers';
import { normalizeUserPhoneForForm } from '@/records/users/phoneNumbers';

import { createNameFinder } from './namesakes';

type Rows = readonly JsonRecord[];

/** A supplier, as a reply has named it. */
export interface NamedSupplier {
  readonly id: string;
  readonly label: string;
}

const finder = createNameFinder({
  kind: 'supplier',
  nameOf: supplierDisplayName,
  factsOf: ({ phone_number, location, address }) => [
    normalizeUserPhoneForForm(phone_number),
    fieldText(location) || fieldText(address),
  ],
  scoreOf: scoreSupplierMatch,
  pick: pickBestSupplier,
});

/** Nothing where another one is as like the name. */
export function findSupplier(suppliers: Rows, name: string): NamedSupplier | null {
  const found = finder.find(suppliers, name);
  return found && { id: fieldText(found.row.id), label: found.label };
}

/** The question for a name that several have; nothing else is said of it then. */
export function whichSupplier(suppliers: Rows, name: string): string | null {
  return finder.whichOne(suppliers, name);
}

export function supplierNotFound(suppliers: Rows, name: string): string {
  return whichSupplier(suppliers, name) ?? `Sikupata supplier "${name}". ${supplierMatchHints(suppliers)}`;
}

/** Names that can be tapped for an answer: of those that are like what was typed, else of all. */
export function supplierNames(suppliers: Rows, typed?: string): readonly string[] {
  return finder.names(suppliers, typed);
}
