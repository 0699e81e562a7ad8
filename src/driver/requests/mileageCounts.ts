import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

/** The driver's mileage requests, counted by status. */
export interface MileageRequestSummary {
  readonly pending: number;
  readonly approved: number;
  readonly paid: number;
  readonly rejected: number;
}

const WORDS: Readonly<Record<keyof MileageRequestSummary, readonly string[]>> = {
  pending: ['requested', 'pending', 'submitted'],
  approved: ['approved', 'authorised', 'authorized'],
  paid: ['paid', 'issued', 'recorded'],
  rejected: ['rejected', 'declined', 'refused'],
};

/** `snapshot` is the answer of "/mileage/mine". */
export function countMileageRequests(snapshot: unknown): MileageRequestSummary {
  return summarizeMileageRows(readRecords(isJsonRecord(snapshot) ? snapshot.requests : []));
}

function summarizeMileageRows(rows: readonly JsonRecord[]): MileageRequestSummary {
  const words = rows.map((row) => (fieldText(row.status) || fieldText(row.requestStatus)).toLowerCase());
  const count = (name: keyof MileageRequestSummary) => words.filter((word) => WORDS[name].includes(word)).length;
  return { pending: count('pending'), approved: count('approved'), paid: count('paid'), rejected: count('rejected') };
}
