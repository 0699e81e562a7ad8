import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';

import { registrationKey } from '../expenses/registrationExport';
import { normalizeTruckPlateKey, readTruckIdFromRow, readTruckPlateFromRow } from './truckOfRow';

/** When a truck had a registration name. Dates are YYYY-MM-DD, both included. */
export interface TruckRegistrationAssignment {
  readonly truckId: string;
  readonly plate: string;
  readonly registrationName: string;
  readonly registrationNameId: string;
  /** Empty if unknown. We then can't tell on which days the truck had this name. */
  readonly from: string;
  /** Empty while the truck still has the name. */
  readonly to: string;
}

/** Fields in the truck form for an earlier change of the registration name. */
export interface TruckBackfillFields {
  readonly backfill_previous_registration_name: string;
  readonly backfill_previous_registration_name_query: string;
  readonly backfill_transfer_date: string;
}

const NO_END = '9999-12-31';

/** Rows without a truck are left out. */
export function readRegistrationAssignments(rows: readonly JsonRecord[]): readonly TruckRegistrationAssignment[] {
  return rows
    .map((row) => ({
      truckId: fieldText(row.truck_id),
      plate: fieldText(row.registration_number),
      registrationName: fieldText(row.registration_name),
      registrationNameId: fieldText(row.registration_name_id),
      from: fieldText(row.effective_from).slice(0, 10),
      to: fieldText(row.effective_to).slice(0, 10),
    }))
    .filter(({ truckId }) => truckId !== '');
}

/** Sorted only once, because exports look up a truck for every row. */
const historyOf = memoizeByObject((assignments: readonly TruckRegistrationAssignment[]) => {
  const byTruck = new Map<string, TruckRegistrationAssignment[]>();
  const truckByPlate = new Map<string, string>();
  for (const assignment of assignments) {
    const periods = byTruck.get(assignment.truckId);
    if (periods) periods.push(assignment);
    else byTruck.set(assignment.truckId, [assignment]);
    const plate = normalizeTruckPlateKey(assignment.plate);
    if (plate && !truckByPlate.has(plate)) truckByPlate.set(plate, assignment.truckId);
  }
  for (const periods of byTruck.values()) periods.sort((a, b) => (a.from < b.from ? 1 : a.from > b.from ? -1 : 0));
  return { byTruck, truckByPlate };
});

/** The periods of one truck, the newest first. */
export function assignmentsForTruck(
  assignments: readonly TruckRegistrationAssignment[],
  truckId: string,
): readonly TruckRegistrationAssignment[] {
  return historyOf(assignments).byTruck.get(truckId.trim()) ?? [];
}

/** The truck's id. If the row only has a plate, the history is searched for it. */
export function resolveTruckIdFromRow(
  row: JsonRecord,
  assignments: readonly TruckRegistrationAssignment[] = [],
): string {
  const id = readTruckIdFromRow(row);
  if (id) return id;
  return historyOf(assignments).truckByPlate.get(normalizeTruckPlateKey(readTruckPlateFromRow(row))) ?? '';
}

/** The registration name of a truck on a day. Null if the history doesn't say. */
export function registrationNameForTruckOnDate(
  truckId: string,
  day: string,
  assignments: readonly TruckRegistrationAssignment[],
): string | null {
  const ymd = day.trim().slice(0, 10);
  if (!ymd) return null;
  const period = assignmentsForTruck(assignments, truckId).find(
    ({ registrationName, from, to }) =>
      registrationName !== '' && from !== '' && from <= ymd && (to === '' || to >= ymd),
  );
  return period?.registrationName ?? null;
}

/** The trucks that had a registration name between two dates. An empty date is no limit. */
export function truckIdsForRegistrationHistoryFetch(
  assignments: readonly TruckRegistrationAssignment[],
  name: string,
  from: string,
  to: string,
): readonly string[] {
  const wanted = registrationKey(name);
  if (!wanted) return [];
  const [first, last] = [from.trim().slice(0, 10), to.trim().slice(0, 10) || NO_END];
  const held = assignments.filter(
    (period) =>
      registrationKey(period.registrationName) === wanted &&
      period.from !== '' &&
      period.from <= last &&
      (period.to || NO_END) >= (first || period.from),
  );
  return [...new Set(held.map(({ truckId }) => truckId))];
}

/** Each truck that has left a registration name, with its latest period under it. */
export function findClosedRegistrationPeriods(
  assignments: readonly TruckRegistrationAssignment[],
  name: string,
  nameId = '',
): readonly TruckRegistrationAssignment[] {
  const [wanted, wantedId] = [registrationKey(name), registrationKey(nameId)];
  return [...historyOf(assignments).byTruck.values()].flatMap(
    (periods) =>
      periods.find(
        ({ registrationName, registrationNameId, to }) =>
          to !== '' &&
          (registrationKey(registrationName) === wanted ||
            (wantedId !== '' && registrationKey(registrationNameId) === wantedId)),
      ) ?? [],
  );
}

export function latestClosedRegistrationForTruck(
  assignments: readonly TruckRegistrationAssignment[],
  truckId: string,
): TruckRegistrationAssignment | null {
  return assignmentsForTruck(assignments, truckId).find(({ to }) => to !== '') ?? null;
}

/** The truck's last change of name, for the truck form. Null if a part of it is unknown. */
export function readTruckBackfillFormFields(
  assignments: readonly TruckRegistrationAssignment[],
  truckId: string,
): TruckBackfillFields | null {
  const closed = latestClosedRegistrationForTruck(assignments, truckId);
  if (!closed?.registrationNameId) return null;
  return {
    backfill_previous_registration_name: closed.registrationNameId,
    backfill_previous_registration_name_query: closed.registrationName || closed.registrationNameId,
    backfill_transfer_date: closed.to,
  };
}

export function formatTruckRegHistoryLine({ registrationName, from, to }: TruckRegistrationAssignment): string {
  return `${registrationName || '—'} · ${from || '—'} → ${to || 'present'}`;
}
