import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { isDisposableQaRecord } from '@/records/testRecords';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** The truck or trailer that is selected on the maintenance screen. */
export interface MaintenanceVehicle {
  readonly kind: 'truck' | 'trailer';
  readonly id: string;
  readonly label: string;
  readonly detail: string;
}

/** A vehicle that the user can choose. `trailer` is the one that a truck pulls. */
export interface FleetVehicle extends MaintenanceVehicle {
  readonly plate: string;
  readonly trailer: { readonly id: string; readonly label: string } | null;
}

const TRAILER_PLATE = fieldList('trailer_number', 'current_trailer_number');
const TEST_WORDS = [
  'identifier',
  'brand',
  'size',
  'size_label',
  'workshopName',
  'truckNumber',
  'trailerNumber',
  'otherName',
  'notes',
  'serviceType',
];

/** Trucks first, then trailers, each in the server's order. */
export function readFleetVehicles(reply: unknown): readonly FleetVehicle[] {
  const { trucks, trailers } = isJsonRecord(reply) ? reply : {};
  return [
    ...readRecords(trucks).map((row): FleetVehicle => {
      const plate = fieldText(row.registration_number);
      const trailerId = fieldText(row.trailer_id);
      return {
        kind: 'truck',
        id: fieldText(row.id),
        plate,
        label: plate || 'Truck',
        detail: joinFilled([fieldText(row.registration_name), fieldText(row.owner_name)], ' · '),
        trailer: trailerId ? { id: trailerId, label: firstFilledText(row, TRAILER_PLATE) || 'Linked trailer' } : null,
      };
    }),
    ...readRecords(trailers).map((row): FleetVehicle => {
      const plate = fieldText(row.registration_number);
      return {
        kind: 'trailer',
        id: fieldText(row.id),
        plate,
        label: `Trailer ${plate}`.trim(),
        detail: fieldText(row.owner_name) || 'Trailer only',
        trailer: null,
      };
    }),
  ];
}

export function buildVehicleOptions(vehicles: readonly FleetVehicle[]): readonly TypeaheadOption[] {
  return vehicles.map(({ kind, id, label, detail }) => ({ id: `${kind}:${id}`, label, subtitle: detail }));
}

/** The fields that identify a vehicle in requests. */
export function buildVehicleIdFields({ kind, id }: Pick<MaintenanceVehicle, 'kind' | 'id'>): JsonRecord {
  return kind === 'truck' ? { kind, truck_id: id } : { kind, trailer_id: id };
}

/** The rows of a list. Their field has a different name on each endpoint. */
export function asList(reply: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(reply)) return readRecords(reply);
  const name = ['faults', 'trucks', 'trailers', 'items'].find((field) => Array.isArray(reply[field]));
  return name ? readRecords(reply[name]) : normalizeApiListResponse(reply);
}

/** Testers' records on the company's server, which must not appear among the services and tyres. */
export function isQaOilTyreRow(row: JsonRecord): boolean {
  return isDisposableQaRecord(TEST_WORDS.map((name) => fieldText(row[name])).join(' '));
}
