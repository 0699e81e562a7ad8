/*
 * Rates how well a typed name fits the accounts and the suppliers, on one scale, so that
 * `nameSource` can subtract one level from the other. It only rates; the record itself is found
 * elsewhere.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readBankAccountSearchHaystack } from '@/records/matching/bankAccounts';
import { readSupplierHaystack, supplierDisplayName } from '@/records/matching/suppliers';

import { readAccountAliases } from '../accounts';

type Rows = readonly JsonRecord[];

/**
 * How well a name fits a list: 2 if a record has exactly this name, 1 if a record contains all its words, otherwise 0.
 */
type Nearness = 2 | 1 | 0;

function nearest(
  rows: Rows,
  name: string,
  namesOf: (row: JsonRecord) => readonly string[],
  textOf: (row: JsonRecord) => string,
): Nearness {
  const asked = normalizeAssistantText(name);
  if (rows.some((row) => namesOf(row).some((each) => normalizeAssistantText(each) === asked))) return 2;
  // Words may be in any order and may be parts of longer words. An empty name would fit any
  // record, so callers have to exclude it.
  const words = asked.split(' ');
  const isNamed = (text: string) => words.every((word) => text.includes(word));
  return rows.some((row) => isNamed(textOf(row))) ? 1 : 0;
}

export function accountMatchLevel(accounts: Rows, name: string): Nearness {
  // "benk NMB" is compared as "NMB", since the first word only tells the kind.
  return nearest(accounts, name.replace(/^(?:benki?|bank)\s+/i, ''), readAccountAliases, readBankAccountSearchHaystack);
}

export function supplierMatchLevel(suppliers: Rows, name: string): Nearness {
  return nearest(suppliers, name, (row) => [supplierDisplayName(row)], readSupplierHaystack);
}
