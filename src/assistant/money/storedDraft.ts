import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

/** The texts of a draft as the session kept them, with the amount and the day that each draft has. */
export function readStoredDraft<Field extends string>(stored: JsonRecord, ...fields: readonly Field[]) {
  const texts: Partial<Record<Field, string>> = {};
  for (const field of fields) texts[field] = fieldText(stored[field]) || undefined;
  return { ...texts, amount: Number(stored.amount) || undefined, date: fieldText(stored.date) || businessDay() };
}
