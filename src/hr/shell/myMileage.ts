import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';

export interface MileageStage {
  readonly id: string;
  readonly title: string;
  readonly lines: readonly string[];
  readonly canRequest: boolean;
  /** Why the allowance can't be requested, or its current status. */
  readonly note: string;
}

export type MyMileage =
  | { readonly status: 'one'; readonly truck: string; readonly route: string; readonly stages: readonly MileageStage[] }
  | { readonly status: 'ambiguous' | 'none'; readonly stages: readonly MileageStage[] };

export function readMyMileage(reply: unknown): MyMileage {
  const row = isJsonRecord(reply) ? reply : {};
  const stages = readRecords(row.stages).map(readStage);
  const trip = nestedRecord(row, 'trip');
  if (row.status === 'ambiguous') return { status: 'ambiguous', stages };
  if (row.status !== 'one' || !trip) return { status: 'none', stages };
  return {
    status: 'one',
    truck: fieldText(trip.truckPlate) || 'Assigned truck',
    route:
      joinFilled(
        readRecords(trip.routes).map(({ label }) => fieldText(label)),
        '; ',
      ) || 'Route comes from this trip',
    stages,
  };
}

function readStage(row: JsonRecord): MileageStage {
  const action = nestedRecord(row, 'action');
  const name = fieldText(row.name);
  const display = fieldText(row.display);
  const entitlement = formatWholeShillings(row.entitlement ?? row.amount);
  const figures = ['requested', 'approved', 'paid', 'outstanding'].map(
    (field) => `${field} ${formatWholeShillings(row[field])}`,
  );
  return {
    id: fieldText(row.id),
    title: `${display || fieldText(row.status)} · ${name}`,
    lines: [
      `Location ${fieldText(row.location) || name} · entitlement ${entitlement}`,
      `R${figures.join(' · ').slice(1)}`,
    ],
    canRequest: action?.canRequest === true || row.status === 'eligible',
    note: fieldText(action?.reason) || display,
  };
}

export function mileageConfigurationLines(reply: unknown): readonly string[] {
  const row = isJsonRecord(reply) ? reply : {};
  const count = (value: unknown) => (Array.isArray(value) ? value.length : fieldText(value) || '0');
  const missing = Array.isArray(row.missing) ? row.missing.map(fieldText).filter(Boolean) : [];
  return [
    `Templates ${count(row.templates)} · driver-specific rates ${count(row.driverRates)} · overstay locations ${count(row.overstayLocations)}`,
    ...(missing.length > 0
      ? missing
      : ['Route templates are stored. Overstay stays separate from mileage-stage allowance.']),
  ];
}
