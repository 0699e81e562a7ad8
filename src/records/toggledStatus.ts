import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

/** The status after a press on "Toggle Status". This records no payment. */
export function toggledStatus(record: JsonRecord): 'open' | 'paid' {
  return /paid|closed/i.test(fieldText(record.status)) ? 'open' : 'paid';
}
