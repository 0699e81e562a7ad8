import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

/** Where "Toggle Status" leads. It books no payment. */
export function toggledStatus(record: JsonRecord): 'open' | 'paid' {
  return /paid|closed/i.test(fieldText(record.status)) ? 'open' : 'paid';
}
