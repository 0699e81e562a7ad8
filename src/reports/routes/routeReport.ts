/*
 * Reads a route report from the server's reply, and prepares what the export form needs around it.
 * `readRouteReport` turns loose JSON into plain texts, so that later steps needn't check types.
 * `mergedReport` then lays the user's corrections over the facts, and its result can go to the
 * preview, the file name and the printed page alike. In the other direction, the form's options
 * become the query for a report, after `hasInvalidReportAmount` has checked the typed amounts.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { parseAmountInput } from '@/core/money/amountTyping';

export type RouteReportDocumentKind = 'delivery_note' | 'daily_tracking' | 'delay_report';

export const ROUTE_REPORT_TITLES: Readonly<Record<RouteReportDocumentKind, string>> = {
  delivery_note: 'Delivery Note',
  daily_tracking: 'Daily Route Tracking',
  delay_report: 'Route & Delay Report',
};

/** A field of the delivery note that users can correct on one copy. */
export type CorrectableField = (typeof CORRECTABLE_FIELDS)[number][0];

/**
 * The first text of each pair must be the name of a fact, because corrections overwrite facts by
 * that name. `as const` keeps the names as literal types, from which `CorrectableField` is
 * derived. Without it, any string would pass as a field.
 */
export const CORRECTABLE_FIELDS = [
  ['consignee', 'Customer / consignee'],
  ['customerAddress', 'Customer address'],
  ['consigneeAddress', 'Consignee address'],
  ['truck', 'Truck'],
  ['trailer', 'Trailer'],
  ['driverName', 'Driver'],
  ['cargo', 'Cargo'],
  ['quantity', 'Quantity'],
  ['quantityUnit', 'Unit'],
  ['origin', 'Origin'],
  ['destination', 'Destination'],
  ['references', 'References'],
] as const;

export type DeliveryNoteCorrections = Readonly<Partial<Record<CorrectableField, string>>>;

export interface DelayStop {
  readonly place: string;
  readonly start: string;
  readonly end: string;
  readonly hours: string;
  readonly days: string;
  readonly evidence: string;
}

export interface TrackedDay {
  readonly date: string;
  readonly activity: string;
  readonly hours: string;
  readonly days: string;
}

/** A route's report from the server, ready to print. Missing texts are empty. */
export interface RouteReport {
  /** Details by field name, including `driverName`. */
  readonly facts: Readonly<Record<string, string>>;
  /**
   * One text for each driver, such as "Asha (2026-03-01 → current)".
   */
  readonly driverPeriods: readonly string[];
  /**
   * True only if the reply says "internal" exactly, so a reply without an audience is treated as
   * one for customers.
   */
  readonly isInternal: boolean;
  /**
   * "hours" and "days" limit the time columns to one. Any other text shows both.
   */
  readonly unit: string;
  readonly generatedLabel: string;
  readonly missingFields: readonly string[];
  readonly arrival: string;
  readonly offloading: readonly string[];
  readonly daily: readonly TrackedDay[];
  readonly dailyNote: string;
  readonly stops: readonly DelayStop[];
  readonly totals: string;
  readonly customerClaim: string;
  readonly gaps: readonly string[];
  readonly borders: readonly string[];
  readonly billingPreview: readonly string[];
  readonly factsNote: string;
}

const NO_DRIVER = 'Driver name was not stored';

/**
 * Anything but a list gives an empty list, and entries without text are dropped.
 */
function texts(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.map(fieldText).filter(Boolean) : [];
}

export function readRouteReport(reply: JsonRecord): RouteReport {
  const text = (name: string) => fieldText(reply[name]);
  const header = isJsonRecord(reply.header) ? reply.header : {};
  // Keeps whatever fields the header has, without a fixed list. A name that the server doesn't
  // send is therefore undefined in `facts`, and readers need a fallback to "".
  const facts = Object.fromEntries(Object.entries(header).map(([name, value]) => [name, fieldText(value)]));
  // `driverName` comes last, so the reply's own field replaces one of the same name in the header,
  // even if it is empty.
  return {
    facts: { ...facts, driverName: text('driverName') },
    driverPeriods: readRecords(reply.driverPeriods).map(({ driverName, from, to }) => {
      // An open start or end gets words instead: without both dates the period reads "trip start →
      // current".
      const period = `${fieldText(from) || 'trip start'} → ${fieldText(to) || 'current'}`;
      return `${fieldText(driverName) || NO_DRIVER} (${period})`;
    }),
    isInternal: reply.audience === 'internal',
    unit: text('unit') || 'both',
    generatedLabel: text('generatedLabel'),
    missingFields: texts(reply.missingFields),
    arrival: text('arrival'),
    offloading: texts(reply.offloading),
    daily: readRecords(reply.daily).map(({ date, activity, hoursLabel, daysLabel }) => ({
      date: fieldText(date),
      activity: fieldText(activity),
      hours: fieldText(hoursLabel),
      days: fieldText(daysLabel),
    })),
    dailyNote: text('dailyNote'),
    stops: readRecords(reply.stops).map(readStop),
    totals: joinFilled([text('totalHoursLabel'), text('totalDaysLabel')], ' · '),
    customerClaim: text('customerClaim'),
    gaps: texts(reply.gaps),
    borders: texts(reply.borders),
    billingPreview: texts(reply.billingPreview),
    factsNote: text('factsNote'),
  };
}

function readStop(stop: JsonRecord): DelayStop {
  const text = (name: string) => fieldText(stop[name]);
  // The joined texts leave out what is missing, so a stop with only coordinates has no stray dot.
  const place = joinFilled([text('location'), text('coordinates')], ' · ');
  return {
    place: stop.multiDay ? `${place} More than one day.` : place,
    start: text('startLabel'),
    end: text('endLabel'),
    hours: text('hoursLabel'),
    days: text('daysLabel'),
    evidence: joinFilled([text('verification'), text('source')], ' · '),
  };
}

/** Applies the user's corrections to this copy only. Blank corrections change nothing. */
export function mergedReport(report: RouteReport, corrections: DeliveryNoteCorrections): RouteReport {
  // Blank texts are dropped before the merge, since they would otherwise erase the stored fact.
  // Hence a correction can replace a fact but not clear it: " Juma " becomes "Juma", and " " keeps
  // the old name.
  const typed = Object.entries(corrections).flatMap(([field, text]) => (text.trim() ? [[field, text.trim()]] : []));
  return { ...report, facts: { ...report.facts, ...Object.fromEntries(typed) } };
}

/** Why a delivery note can't be issued. Null if it can. */
export function brandingIssueBlocked({ facts }: RouteReport): string | null {
  // One of the two names is enough, as the page's heading falls back from the company to the
  // registration name.
  if (facts.company || facts.registrationName) return null;
  return 'Registration Name is not assigned on this truck. Open Registration Names, assign the company (address, TIN and VRN) to the truck, then export again. The heading was not filled with HARBO or the truck owner.';
}

export function missingFieldsMessage({ missingFields }: RouteReport): string {
  return missingFields.length > 0
    ? `Missing stored fields: ${missingFields.join('; ')}. Nothing was invented.`
    : 'All listed fields were stored.';
}

/**
 * Lines for checking the report before export. Give it the merged report, or the user's
 * corrections won't show. Empty facts stay visible as gaps, except that the customer stands in for
 * the consignee and the invoice number for the references.
 */
export function previewFrom(report: RouteReport): readonly string[] {
  const fact = (name: string) => report.facts[name] ?? '';
  return [
    `Customer / consignee: ${fact('consignee') || fact('customer')}`,
    `Addresses: ${fact('customerAddress')} / ${fact('consigneeAddress')}`,
    `Truck / trailer: ${fact('truck')} / ${fact('trailer')}`,
    `Driver: ${fact('driverName') || 'not stored for this copy'}`,
    `Cargo: ${fact('cargo')}`,
    `Quantity / unit: ${fact('quantity')} / ${fact('quantityUnit')}`,
    `Origin → destination: ${fact('origin')} → ${fact('destination')}`,
    `References: ${fact('references') || fact('invoiceNumber')}`,
    missingFieldsMessage(report),
  ];
}

export interface RouteReportOptions {
  readonly documentKind: RouteReportDocumentKind;
  readonly audience: 'customer' | 'internal';
  readonly unit: 'hours' | 'days' | 'both';
  readonly rounding: 'decimal' | 'ceil_day' | 'floor_day';
  readonly fromDate: string;
  readonly toDate: string;
  /**
   * This and the other amounts are texts as the user typed them, and are parsed only for the check
   * and the query.
   */
  readonly freeHours: string;
  readonly ratePerDay: string;
  readonly currency: string;
  readonly approvedAmount: string;
}

/**
 * Must be checked before the query is built. `buildRouteReportQuery` doesn't check again, and
 * would send the text "NaN" for an amount that can't be parsed.
 */
export function hasInvalidReportAmount({ freeHours, ratePerDay, approvedAmount }: RouteReportOptions): boolean {
  return [freeHours, ratePerDay, approvedAmount].some((text) => Number.isNaN(parseAmountInput(text)));
}

export function buildRouteReportQuery(routeId: string, invoiceId: string, options: RouteReportOptions): string {
  const query = new URLSearchParams();
  // Blank values are left out of the query altogether, not sent as empty parameters.
  const add = (name: string, value: string) => value.trim() && query.append(name, value.trim());
  // The blank test comes before parsing, so an amount left empty isn't sent as a number.
  const amount = (name: string, text: string) => add(name, text.trim() && String(parseAmountInput(text)));
  // Passes only the form yyyy-mm-dd. A half-typed "2026-03" is left out, as if no date had been
  // chosen.
  const day = (text: string) => (/^\d{4}-\d\d-\d\d$/.test(text) ? text : '');
  add('routeId', routeId);
  add('invoiceId', invoiceId);
  add('documentKind', options.documentKind);
  add('audience', options.audience);
  add('unit', options.unit);
  add('rounding', options.rounding);
  add('fromDate', day(options.fromDate));
  add('toDate', day(options.toDate));
  amount('freeHours', options.freeHours);
  amount('ratePerDay', options.ratePerDay);
  add('currency', options.currency);
  amount('approvedAmount', options.approvedAmount);
  return query.toString();
}

export function routeReportFileBase({ facts }: RouteReport, kind: RouteReportDocumentKind, recordId: string): string {
  // Each run of other characters becomes one hyphen, so "Mfano Cargo Ltd" gives "Mfano-Cargo-Ltd".
  // Only the company is cut to 40 characters; the kind and the record's id are kept whole.
  const company = (facts.company || 'route').replace(/\W+/g, '-').slice(0, 40);
  return `${company}-${kind}-${recordId || 'route'}`;
}
