/*
 * Translates between the records of the server, the text in the lists and the drafts of the forms,
 * for three kinds of pay: rates for single drivers, overstay, and waiting to be loaded. The read
 * functions turn a loose JSON row into a typed value, and the format functions turn that value
 * into one line of text. Drafts hold what was typed as text, and the build functions parse it when
 * the request body is made. Nothing here sends a request or keeps state.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole, groupThousands } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** What one driver gets for a stage, instead of the template's amount. */
export interface MileageDriverRate {
  readonly id: string;
  readonly driverId: string;
  readonly driver: string;
  /** Null if the rate applies to all stages. */
  readonly stage: number | null;
  readonly amount: number;
  readonly from: string;
}

/**
 * Tried in this order, so a row without a name still shows the code or, failing that, the employee
 * id.
 */
const DRIVER = fieldList('full_name', 'employee_code', 'driver_employee_id');

export function readDriverRate(row: JsonRecord): MileageDriverRate {
  return {
    id: fieldText(row.id),
    driverId: fieldText(row.driver_employee_id),
    driver: firstFilledText(row, DRIVER),
    stage: amountOrNull(row.stage_sequence_no),
    amount: amountOrZero(row.amount),
    from: readIsoDay(row.effective_from),
  };
}

/**
 * The stage falls back to "all" on null alone. Stage 2 reads "stage 2", and a 0 would stay a 0,
 * which a test for truthiness would hide.
 */
export function formatDriverRate({ driver, stage, amount, from }: MileageDriverRate): string {
  return `${driver} · stage ${stage ?? 'all'} · ${formatMoneyWhole(amount)} from ${from}`;
}

const CODE = fieldList('employee_code', 'code');
const NAME = fieldList('full_name', 'name');

/**
 * Returns a list of one option or none, so that a row without an id drops out when the results are
 * flattened. An option without an id could not be told apart from an empty choice, whose id is
 * also empty.
 */
export function readDriverOption(row: JsonRecord): readonly TypeaheadOption[] {
  const id = fieldText(row.id);
  return id ? [{ id, label: joinFilled([firstFilledText(row, CODE), firstFilledText(row, NAME)], ' ') }] : [];
}

export interface DriverRateDraft {
  readonly driver: PickerChoice;
  readonly stage: string;
  readonly amount: string;
  readonly from: string;
}

/**
 * A function and not a constant, so that the business day is read when a draft is started and does
 * not stay at the day the app was opened.
 */
export const createDriverRateDraft = (): DriverRateDraft => ({
  driver: { id: '', label: '' },
  stage: '1',
  amount: '',
  from: businessDay(),
});

/**
 * Sends the driver by id; the label in the draft is for display.
 */
export function buildDriverRateBody(templateId: string, { driver, stage, amount, from }: DriverRateDraft) {
  return {
    template_id: templateId,
    driver_employee_id: driver.id,
    stage_sequence_no: parseAmountInput(stage),
    amount: parseAmountInput(amount),
    effective_from: from,
  };
}

type OverstayBasis = 'per_calendar_day' | 'per_hour';

/** What drivers get at this location for waiting after their arrival. */
export interface OverstayLocation {
  readonly id: string;
  readonly name: string;
  readonly isActive: boolean;
  readonly rate: number | null;
  /**
   * Plain text, unlike the basis of a draft, because it comes from the server and is not checked
   * against the two known values.
   */
  readonly basis: string;
}

/**
 * Just a real true counts as active. A missing flag, or the text "true", gives an inactive
 * location.
 */
export function readOverstayLocation(row: JsonRecord): OverstayLocation {
  return {
    id: fieldText(row.id),
    name: fieldText(row.locationName),
    isActive: row.active === true,
    rate: amountOrNull(row.rateAmount),
    basis: fieldText(row.rateBasis),
  };
}

/**
 * A null rate is spelled out as missing, so that it cannot be mistaken for a rate of 0, which is
 * formatted as money.
 */
export function formatOverstayLocation({ name, isActive, rate, basis }: OverstayLocation): string {
  const pay = `${rate === null ? 'rate missing' : formatMoneyWhole(rate)} ${codeToWords(basis)}`;
  return [name, isActive ? 'Active' : 'Inactive', pay].join(' · ');
}

export interface OverstayDraft {
  readonly name: string;
  readonly rate: string;
  readonly basis: OverstayBasis;
  readonly freeDays: string;
  readonly mostHours: string;
  readonly from: string;
}

export const createOverstayDraft = (): OverstayDraft => ({
  name: '',
  rate: '',
  basis: 'per_calendar_day',
  freeDays: '7',
  mostHours: '',
  from: businessDay(),
});

/** An empty field is sent as null, meaning "not known". 0 would be a rate. */
function numberOrNull(text: string): number | null {
  return text.trim() ? parseAmountInput(text) : null;
}

/**
 * Blank free days become 7, the same number the draft starts with. The fallback replaces null
 * alone, so a typed 0 is not turned into 7. A blank rate or hour limit stays null.
 */
export function buildOverstayBody({ name, rate, basis, freeDays, mostHours, from }: OverstayDraft) {
  return {
    location_name: name.trim(),
    rate_amount: numberOrNull(rate),
    rate_basis: basis,
    free_waiting_days: numberOrNull(freeDays) ?? 7,
    eligible_duration_hours: numberOrNull(mostHours),
    effective_from: from,
  };
}

/**
 * Blank free days count as 7 here too, to agree with the body that is sent. The draft holds text,
 * so a typed "0" is not empty and is shown as 0.
 */
export function overstayExample({ basis, freeDays }: Pick<OverstayDraft, 'basis' | 'freeDays'>): string {
  const days = freeDays || 7;
  return basis === 'per_calendar_day'
    ? `Arrival today with ${days} calendar days free: overstay starts on the calendar date ${days} days later.`
    : `Arrival now with ${days} completed 24-hour periods: overstay starts after that elapsed time.`;
}

/** A location where drivers are paid for waiting to be loaded. */
export interface LoadingWaitLocation {
  readonly id: string;
  readonly name: string;
  readonly rate: number | null;
  readonly isComplete: boolean;
}

const PLACE = fieldList('locationName', 'location_name');

/**
 * A missing "ready" flag counts as ready, so a row with neither flag nor list is complete. A row
 * with ready true but one entry in "missing" is incomplete.
 */
export function readLoadingWaitLocation(row: JsonRecord): LoadingWaitLocation {
  return {
    id: fieldText(row.id),
    name: firstFilledText(row, PLACE),
    rate: amountOrNull(row.dailyRate ?? row.daily_rate),
    isComplete: row.ready !== false && !(Array.isArray(row.missing) && row.missing.length > 0),
  };
}

export function formatLoadingWaitLocation({ name, rate, isComplete }: LoadingWaitLocation): string {
  const pay = rate === null ? 'no rate' : `TZS ${exactAmount(rate)}`;
  return `${name} · ${pay} / day${isComplete ? '' : ' · incomplete'}`;
}

/**
 * Rounds to three decimals, then drops trailing zeros by going through Number. 1250.5 becomes
 * "1250.500", then "1250.5", and the grouped 1250 gets ".5" back. 1250 has no decimals and gets no
 * point.
 */
function exactAmount(amount: number): string {
  const [whole = '', decimals] = String(Number(amount.toFixed(3))).split('.');
  return groupThousands(whole) + (decimals ? `.${decimals}` : '');
}

export interface LoadingWaitDraft {
  readonly name: string;
  readonly rate: string;
  readonly from: string;
}

/**
 * The counting rule, the overlap policy and the GPS flag are fixed here and cannot be chosen in
 * the draft. A blank rate or start day is sent as null.
 */
export function buildLoadingWaitBody({ name, rate, from }: LoadingWaitDraft) {
  return {
    location_name: name.trim(),
    daily_rate: numberOrNull(rate),
    day_count_rule: 'inclusive_calendar_days',
    overlap_policy: 'forbid_same_location',
    gps_required: false,
    effective_from: from.trim() || null,
  };
}

/** Formats a rate while it is being typed. Rates can have up to three decimals. */
export function formatPayRateTyping(text: string): string {
  return formatDecimalAmountTyping(text, 3);
}
