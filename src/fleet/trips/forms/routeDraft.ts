/*
 * Turns a route record from the server into form text, checks that text and builds the record to
 * send from it. A stored route enters through `buildRouteDraft`, while a new one starts from
 * `EMPTY_ROUTE_DRAFT`. `validateRouteDraft` then gives errors by field name, and
 * `routeValidationMessage` condenses them into one sentence. The functions share no state, and
 * `buildRouteBody` checks nothing itself, so validate the draft first.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import type { NamesById } from '../finding/tripSummaries';

/** The fields in the form for a route, mostly with the names that the server uses. */
export interface RouteDraft {
  /**
   * The id is what gets validated and sent. The label is just for display.
   */
  readonly customer: ListChoice;
  readonly initial_location: string;
  readonly final_location: string;
  readonly start_date: string;
  readonly end_date: string;
  readonly route_type: string;
  readonly route_description: string;
}

/**
 * A field without an error has no key here, so an empty object means that the draft is valid.
 */
export type FieldErrors = Readonly<Record<string, string>>;

export const NO_CHOICE: ListChoice = { id: '', label: '' };
export const EMPTY_ROUTE_DRAFT: RouteDraft = {
  customer: NO_CHOICE,
  initial_location: '',
  final_location: '',
  start_date: '',
  end_date: '',
  route_type: 'going',
  route_description: '',
};

const CUSTOMER_ID = fieldList('customer_id', 'customer.id');
const CUSTOMER_NAME = fieldList('customer_name', 'customer.customer_name');
const START = fieldList('initial_location', 'current_position');
const TYPE = fieldList('route_type', 'trip_type');
const DESCRIPTION = fieldList('route_description', 'description');

export function buildRouteDraft(route: JsonRecord, customerNames: NamesById): RouteDraft {
  // The id also looks up the name in `customerNames`. The name in the record itself is the
  // fallback if that lookup finds nothing.
  const id = firstPresentText(route, CUSTOMER_ID);
  // Dates keep their first ten characters: '2024-05-01T08:00:00Z' becomes '2024-05-01'.
  return {
    customer: { id, label: customerNames.get(id) || firstPresentText(route, CUSTOMER_NAME) },
    initial_location: firstPresentText(route, START),
    final_location: fieldText(route.final_location),
    start_date: fieldText(route.start_date).slice(0, 10),
    end_date: fieldText(route.end_date).slice(0, 10),
    route_type: firstPresentText(route, TYPE) || 'going',
    route_description: firstPresentText(route, DESCRIPTION),
  };
}

/**
 * `routeValidationMessage` recognises this error by its text, so both places must use this
 * constant.
 */
const ENDS_TOO_EARLY = 'The end date is before the start date.';

export function validateRouteDraft(draft: RouteDraft): FieldErrors {
  const { start_date, end_date } = draft;
  // This compares text, which matches date order as long as both are written year-month-day:
  // '2024-05-09' is before '2024-05-10'. Equal dates pass. An empty end date is left to the
  // required check.
  const endsTooEarly = end_date.trim() !== '' && end_date.trim() < start_date.trim();
  return {
    ...(endsTooEarly && { end_date: ENDS_TOO_EARLY }),
    ...validateRequiredFields({
      customer: [draft.customer.id, 'Customer is required.'],
      initial_location: [draft.initial_location, 'Initial location is required.'],
      final_location: [draft.final_location, 'Final location is required.'],
      start_date: [draft.start_date, 'Start date is required.'],
      end_date: [draft.end_date, 'End date is required.'],
    }),
  };
}

/** The message for the user when a route can't be saved yet. */
export function routeValidationMessage(errors: FieldErrors): string {
  // One missing field is enough to get the general sentence. Call this only if there are errors,
  // because `every` is also true for an empty object.
  const isComplete = Object.values(errors).every((error) => error === ENDS_TOO_EARLY);
  return isComplete ? ENDS_TOO_EARLY : 'Customer, locations, start date and end date are required.';
}

/** An error for each field that is still empty. */
export function validateRequiredFields(
  fields: Readonly<Record<string, readonly [text: string, message: string]>>,
): FieldErrors {
  // Text made up of spaces counts as empty.
  const missing = Object.entries(fields).filter(([, [text]]) => !text.trim());
  return Object.fromEntries(missing.map(([field, [, message]]) => [field, message]));
}

export function buildRouteBody(tripId: string, draft: RouteDraft): JsonRecord {
  // A blank type is left out of the body, whereas a blank description is sent as an empty string.
  const type = draft.route_type.trim();
  return {
    trip_id: tripId.trim(),
    customer_id: draft.customer.id.trim(),
    initial_location: draft.initial_location.trim(),
    final_location: draft.final_location.trim(),
    start_date: draft.start_date.trim(),
    end_date: draft.end_date.trim(),
    ...(type && { route_type: type }),
    route_description: draft.route_description.trim(),
  };
}
