/*
 * Builds a diesel document from one record: a title, a base for the file name and one section of
 * label and value pairs. Facts that may be in several fields are looked up through the field
 * lists, and the status picks the sentence on what the document stands for. How a missing fact
 * looks depends on its row: a dash, a 0 or words such as "Not approved".
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';

export const DIESEL_REQUEST_DOCUMENT_TYPE = 'Diesel request — not an approved quantity and not proof of fuel received.';
const DIESEL_ISSUE_DOCUMENT_TYPE = 'Diesel issue record — litres issued. This is not a payment receipt.';

// Drivers' requests and the office's records name these fields differently.
const TRUCK = fieldList('truckPlate', 'truck');
/**
 * The title can fall back to the reference or id, unlike the heading, which uses `TRUCK` alone.
 */
const TITLE = fieldList('truckPlate', 'truck', 'reference', 'id');
const REFERENCE = fieldList('reference', 'id');
const DRIVER = fieldList('driverName', 'requester_name');
const ROUTE = fieldList('routeLabel', 'route');
const CREATED = fieldList('createdAt', 'created_at');
const SUGGESTED = fieldList('suggestedLitres', 'requested_amount');
const APPROVED = fieldList('approvedLitres', 'approved_amount');
const ISSUED = fieldList('issuedLitres', 'paid_amount');
const REMAINING = fieldList('remainingLitres', 'outstanding_amount');
const REASON = fieldList('reason', 'purpose');

export interface DieselDocument {
  readonly title: string;
  readonly fileBase: string;
  readonly sections: readonly [{ readonly heading: string; readonly rows: readonly (readonly [string, string])[] }];
}

/** A diesel request to share with people outside the app. It never claims more than the record says. */
export function dieselSharePayload(request: JsonRecord): DieselDocument {
  const filled = (fields: typeof TRUCK) => firstFilledText(request, fields) || '—';
  // Text that isn't a number becomes NaN, which the last `|| 0` turns into 0, so "abc" shows as
  // "0".
  const litres = (fields: typeof TRUCK) => String(Number(firstPresent(request, fields) ?? 0) || 0);
  const status = fieldText(request.status);
  const reference = firstFilledText(request, REFERENCE);
  // Only the exact status "fulfilled" makes this an issue record. Any other status, or none, keeps
  // the wording of a request. Without a reference, the file base is "diesel-request-draft".
  return {
    title: `Diesel request / Omba diesel · ${firstFilledText(request, TITLE)}`,
    fileBase: `diesel-request-${reference || 'draft'}`,
    sections: [
      {
        heading: `Diesel request / Omba diesel · ${firstFilledText(request, TRUCK)}`,
        rows: [
          ['Field', 'Value'],
          ['Document type', status === 'fulfilled' ? DIESEL_ISSUE_DOCUMENT_TYPE : DIESEL_REQUEST_DOCUMENT_TYPE],
          ['Truck', filled(TRUCK)],
          ['Driver', filled(DRIVER)],
          ['Trip', fieldText(request.tripNumber) || '—'],
          ['Route', filled(ROUTE)],
          ['Request reference', reference],
          ['Date', firstFilledText(request, CREATED).slice(0, 10) || '—'],
          ['Status', status || 'requested'],
          ['Suggested litres (request only)', litres(SUGGESTED)],
          ['Approved litres', firstPresentText(request, APPROVED) || 'Not approved'],
          ['Issued litres', litres(ISSUED)],
          ['Remaining approved litres', litres(REMAINING)],
          ['Reason / destination', filled(REASON)],
        ],
      },
    ],
  };
}
