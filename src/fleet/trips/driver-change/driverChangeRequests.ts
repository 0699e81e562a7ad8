/*
 * Sends driver changes and transfers to the server, and reads the answers that the change form
 * depends on. Both ways of sending build their own body and go through one helper, which hands the
 * request to `submitOnce` under the key of the draft. When the server refuses a change because the
 * driver is busy, the conflict read from that error supplies the other trip for a transfer.
 */
import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { isNotFoundError } from '@/core/http/errorTests';
import { type SubmissionOutcome, submitOnce } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';

import type { ChangeDriverDraft, DriverBusyConflict } from './changeDriverSession';

/** Older servers don't have this address, but they can change drivers all the same. */
export function isDriverHandoverReady(token: string): Promise<boolean> {
  // The second handler turns a failed request into an answer: true for an address that isn't
  // found, false for other errors. The promise therefore doesn't reject when the request fails.
  return fetchAuthedResource('/trips/driver-handover-status', token).then(
    (answer) => isJsonRecord(answer) && answer.ready === true,
    isNotFoundError,
  );
}

/** Loads the drivers for screens that don't have a list of them. */
export async function fetchActiveDrivers(token: string): Promise<readonly JsonRecord[]> {
  const employees = readRecords(await fetchAuthedResource('/employees', token));
  const isActiveDriver = ({ designation_name, status }: JsonRecord) =>
    /driver/i.test(fieldText(designation_name)) && fieldText(status).toLowerCase() === 'active';
  // The name is built from its filled parts, and the stored `name` is used only if all three are
  // blank.
  return employees.filter(isActiveDriver).map(({ id, name, first_name, middle_name, last_name }) => ({
    id,
    first_name,
    last_name,
    name: joinFilled([first_name, middle_name, last_name].map(fieldText), ' ') || name,
  }));
}

export function sendDriverChange(token: string, tripId: string, draft: ChangeDriverDraft): Promise<SubmissionOutcome> {
  return sendOnce(token, apiPath`/trips/change-driver/${tripId}/${draft.driver.id}`, draft, {
    effective_at: draft.when.trim(),
    reason: draft.reason.trim() || null,
    handover_location: draft.location.trim() || null,
  });
}

/** Takes the driver from the other open trip. Uses the key of the change that the server refused. */
export function sendDriverTransfer(
  token: string,
  tripId: string,
  draft: ChangeDriverDraft,
  { otherTripId }: DriverBusyConflict,
): Promise<SubmissionOutcome> {
  // The same draft goes in as for the refused change, so the transfer keeps its key though the
  // path and the content differ.
  return sendOnce(token, '/trips/transfer-driver', draft, {
    from_trip_id: otherTripId,
    to_trip_id: tripId,
    driver_id: draft.driver.id,
    effective_at: draft.when.trim(),
    reason: draft.reason.trim(),
    handover_location: draft.location.trim() || null,
    confirm_both_trips: true,
  });
}

function sendOnce(
  token: string,
  path: string,
  draft: ChangeDriverDraft,
  content: JsonRecord,
): Promise<SubmissionOutcome> {
  return submitOnce(token, {
    path,
    content,
    title: `Driver ${draft.driver.label}`,
    form: draft.key,
    newKey: draft.key,
    // The body carries the key that `submitOnce` passes in, which is not necessarily `draft.key`.
    // Don't put the draft's key here directly.
    send: ({ idempotencyKey }) =>
      mutateAuthedResource('PUT', path, token, { ...content, idempotency_key: idempotencyKey }),
  });
}

/** Null unless the server refused the change because the driver is on another open trip. */
export function readDriverBusyConflict(error: unknown, message: string): DriverBusyConflict | null {
  // A 409 alone isn't enough: the details must also say `blocked: true`. Other conflicts give null
  // and stay ordinary errors.
  if (!(error instanceof ApiRequestError) || error.status !== 409) return null;
  const body = error.response?.data;
  const details = isJsonRecord(body) ? body.details : null;
  if (!isJsonRecord(details) || details.blocked !== true) return null;
  return {
    message,
    otherTripId: fieldText(details.other_trip_id),
    otherTripNumber: fieldText(details.other_trip_number),
    otherPlate: fieldText(details.other_truck_plate),
  };
}
