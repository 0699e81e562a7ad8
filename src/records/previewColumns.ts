import type { JsonRecord } from '@/core/json/jsonRecord';

const LOOKED_AT = 30;
const MOST_COLUMNS = 12;

/** Ids mean nothing to users. */
export function isTechnicalPreviewColumn(key: string): boolean {
  return /^(.*_)?(id|uuid)$/i.test(key);
}

/** As many columns as a report's preview has room for. */
export function previewColumns(rows: readonly JsonRecord[]): readonly string[] {
  const keys = new Set(rows.slice(0, LOOKED_AT).flatMap((row) => Object.keys(row)));
  const told = [...keys].filter((key) => !key.startsWith('_') && !isTechnicalPreviewColumn(key));
  // Always shown: without overpaid amounts, the others don't seem to add up.
  return told.filter((key, place) => place < MOST_COLUMNS || key === 'overpaid_amount');
}
