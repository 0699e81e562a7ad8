import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  pickBestSupplier,
  scoreSupplierMatch,
  supplierDisplayName,
  supplierMatchHints,
} from '@/records/matching/suppliers';
import { normalizeUserPhoneForForm } from '@/records/users/readPhoneNumbers';

import { createNameFinder } from './nameFinder';

type Rows = readonly JsonRecord[];

/** A supplier, found by a name in a reply. */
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

/** Null if several suppliers fit the name. */
export function findSupplier(suppliers: Rows, name: string): NamedSupplier | null {
  const found = finder.find(suppliers, name);
  return found && { id: fieldText(found.row.id), label: found.label };
}

/** The question to ask if several suppliers fit the name. Otherwise null. */
export function supplierClarificationMessage(suppliers: Rows, name: string): string | null {
  return finder.whichOne(suppliers, name);
}

export function supplierNotFoundMessage(suppliers: Rows, name: string): string {
  return (
    supplierClarificationMessage(suppliers, name) ?? `Sikupata supplier "${name}". ${supplierMatchHints(suppliers)}`
  );
}

/** Names to suggest as answers. If any of them resemble `typed`, only those. */
export function supplierNameSuggestions(suppliers: Rows, typed?: string): readonly string[] {
  return finder.names(suppliers, typed);
}
