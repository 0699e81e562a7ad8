import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type BreakdownThread, readBreakdownThread } from '@/records/breakdowns/breakdownThread';

import { buildManualLocation, type CapturedLocation, parseCoordinates } from '../device-location/capturedLocation';

export const FAULT_CATEGORIES = [
  { value: 'engine', label: 'Engine / Injini' },
  { value: 'tyre', label: 'Tyre / Tairi' },
  { value: 'brakes', label: 'Brakes / Breki' },
  { value: 'electrical', label: 'Electrical / Umeme' },
  { value: 'body', label: 'Body / Bodi' },
  { value: 'other', label: 'Other / Nyingine' },
] as const;

export const SAFETY_CONDITIONS = [
  { value: 'stopped', label: 'Stopped / Imesimama' },
  { value: 'moving_with_problem', label: 'Moving with a problem / Inatembea na hitilafu' },
  { value: 'assistance_needed', label: 'Assistance needed / Nahitaji msaada' },
] as const;

type FaultCategory = (typeof FAULT_CATEGORIES)[number]['value'];
type SafetyCondition = (typeof SAFETY_CONDITIONS)[number]['value'];

/** What the driver types. Saved on the phone until the office has received it. */
export interface BreakdownDraft {
  readonly category: FaultCategory;
  readonly description: string;
  readonly safety: SafetyCondition;
  readonly landmark: string;
}

export const EMPTY_BREAKDOWN_DRAFT: BreakdownDraft = {
  category: 'other',
  description: '',
  safety: 'stopped',
  landmark: '',
};

export function readBreakdownDraft(stored: JsonRecord | null): BreakdownDraft {
  const text = (name: string) => (typeof stored?.[name] === 'string' ? stored[name] : '');
  return {
    category: FAULT_CATEGORIES.find(({ value }) => value === stored?.category)?.value ?? EMPTY_BREAKDOWN_DRAFT.category,
    description: text('description'),
    safety: SAFETY_CONDITIONS.find(({ value }) => value === stored?.safety)?.value ?? EMPTY_BREAKDOWN_DRAFT.safety,
    landmark: text('landmark'),
  };
}

/** The truck's position. It is sent with the report, but not saved in the draft. */
export interface BreakdownLocationFields {
  readonly location: CapturedLocation | null;
  readonly latitude: string;
  readonly longitude: string;
}

/** The measured position, or the typed one if nothing was measured. */
export function readBreakdownLocation({
  location,
  latitude,
  longitude,
}: BreakdownLocationFields): CapturedLocation | null {
  const typed = location ? null : parseCoordinates(latitude, longitude);
  return typed ? buildManualLocation('manual', ...typed) : location;
}

/** One of the driver's own reports, as the office shows it. */
export interface DriverBreakdown {
  readonly id: string;
  readonly title: string;
  readonly description: string;
  /** Empty until an engineer is assigned. */
  readonly engineer: string;
  readonly nextAction: string;
  readonly truckPlate: string;
  readonly tripNumber: string;
  readonly createdAt: string;
  readonly hasLocation: boolean;
  /** The office's description of the place. */
  readonly headline: string;
  readonly photoCount: number;
  readonly voiceNoteName: string;
  readonly resolution: string;
  /** The repair is finished, and the driver has to confirm it. */
  readonly awaitsDriver: boolean;
  readonly thread: BreakdownThread;
}

/** Finds the reports that have the description that was sent. */
export function findReportsByDescription(
  reports: readonly DriverBreakdown[],
  { description }: JsonRecord,
): readonly DriverBreakdown[] {
  return reports.filter((report) => report.description === fieldText(description));
}

export function readDriverBreakdown(row: JsonRecord): DriverBreakdown {
  const text = (name: string) => fieldText(row[name]);
  const status = isJsonRecord(row.statusLabel) ? fieldText(row.statusLabel.sw) : '';
  return {
    id: text('id'),
    title: `${text('reference') || text('id')} · ${text('categoryLabel') || 'Breakdown'} · ${status || text('status')}`,
    description: text('description'),
    engineer: text('assigneeName'),
    nextAction: text('nextAction'),
    truckPlate: text('truckPlate'),
    tripNumber: text('tripNumber'),
    createdAt: text('createdAt'),
    hasLocation: isJsonRecord(row.location),
    headline: isJsonRecord(row.location) ? fieldText(row.location.headline) : '',
    photoCount: Array.isArray(row.photos) ? row.photos.length : 0,
    voiceNoteName: text('voiceNoteName'),
    resolution: text('resolution') || text('supervisorCloseReason'),
    awaitsDriver: row.status === 'awaiting_driver',
    thread: readBreakdownThread(row),
  };
}
