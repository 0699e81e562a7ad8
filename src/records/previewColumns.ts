import type { JsonRecord } from '@/core/json/jsonRecord';

const LOOKED_AT = 30;
const MOST_COLUMNS = 12;

/** Ids are for servers. */
export function isTechnicalPreviewColumn(key: string): boolean {
  return /^(.*_)?(id|uuid)$/i.test(key);
}

/** What a report says of its records, as far as a table has room for it. */
export function previewColumns(rows: readonly JsonRecord[]): readonly string[] {
  const keys = new Set(rows.slice(0, LOOKED_AT).flatMap((row) => Object.keys(row)));
  const told = [...keys].filter((key) => !key.startsWith('_') && !isTechnicalPreviewColumn(key));
  // Without what was paid too much, nobody sees why the other amounts don't add up.
  return told.filter((key, place) => place < MOST_COLUMNS || key === 'overpaid_amount');
}
