import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { findBestMatch } from '../matching/bestMatch';

const LABEL = fieldList('name', 'company', 'registration_name');

/** The company under whose name trucks are registered. */
export function registrationNameLabel(row: JsonRecord): string {
  return firstPresentText(row, LABEL);
}

export function pickRegistrationName<Row extends JsonRecord>(rows: readonly Row[], query: string): Row | null {
  const wanted = query.trim().toLowerCase().replace(/\s+/g, ' ');
  if (!wanted) return null;
  const match = findBestMatch(rows, (row) => {
    const label = registrationNameLabel(row).toLowerCase();
    if (label === wanted) return 100;
    if (!label || !(label.includes(wanted) || wanted.includes(label))) return 0;
    return 60 + Math.min(label.length, wanted.length);
  });
  return match?.row ?? null;
}
