import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

/** Reads a draft's texts from the stored session, with its amount and date. */
export function readStoredDraft<Field extends string>(stored: JsonRecord, ...fields: readonly Field[]) {
  const texts: Partial<Record<Field, string>> = {};
  for (const field of fields) texts[field] = fieldText(stored[field]) || undefined;
  return { ...texts, amount: Number(stored.amount) || undefined, date: fieldText(stored.date) || businessDay() };
}
