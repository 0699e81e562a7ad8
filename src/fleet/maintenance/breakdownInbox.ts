import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { choicesOf, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableMoment } from '@/core/time/businessTime';
import { type BreakdownThread, readBreakdownThread } from '@/records/breakdowns/breakdownThread';
import { userRecordDisplayName } from '@/records/users/userRecords';
import type { Choice } from '@/ui/typeahead/pickedChoice';

import { asList } from './maintenanceVehicle';

/** A breakdown that a driver has reported from the road. */
export interface FleetFault {
  readonly id: string;
  readonly title: string;
  readonly lines: readonly string[];
  readonly mapUrl: string;
  /** The work is done, and the driver hasn't confirmed it yet. */
  readonly awaitsDriver: boolean;
  readonly thread: BreakdownThread;
}

/** Where a driver was when he shared it. */
export interface TripLocationShare {
  readonly id: string;
  readonly title: string;
  readonly lines: readonly string[];
  readonly mapUrl: string;
}

export function readFault(row: JsonRecord): FleetFault {
  const text = (name: string) => fieldText(row[name]);
  const location = isJsonRecord(row.location) ? row.location : {};
  const status = isJsonRecord(row.statusLabel) ? fieldText(row.statusLabel.sw) : '';
  return {
    id: text('id'),
    title: `${text('truckPlate') || 'Truck'} · ${status || text('status')}`,
    lines: [
      `Driver ${text('driverName') || '—'} · Trip ${text('tripNumber') || '—'}`,
      `${text('categoryLabel')} · ${text('description')}`,
      `${fieldText(location.headline)} · ${text('ageHours') || '0'}h · ${text('assigneeName') || 'Unassigned'}`,
      `Next: ${text('nextAction')} · One-time location, not live tracking.`,
    ],
    mapUrl: fieldText(location.mapUrl),
    awaitsDriver: row.status === 'awaiting_driver',
    thread: readBreakdownThread(row),
  };
}

export function readLocationShare(row: JsonRecord): TripLocationShare {
  const text = (name: string) => fieldText(row[name]);
  const captured = text('capturedAt') ? new Date(text('capturedAt')) : null;
  const time = captured && !Number.isNaN(captured.getTime()) ? readableMoment(captured) : '';
  return {
    id: text('id'),
    title: text('label') || 'Location shared',
    lines: [
      `Driver ${text('driverName') || '—'} · Truck ${text('truckPlate') || '—'} · Trip ${text('tripNumber') || '—'}`,
      text('placeName') || text('landmark') || 'Map pin saved',
      `${time} · One-time share. Not live tracking. Not a breakdown.`,
    ],
    mapUrl: text('mapUrl'),
  };
}

export interface FaultFilters {
  readonly status: 'open' | 'resolved';
  readonly truckId: string;
  readonly severity: string;
  readonly assigneeId: string;
}

export function faultsQuery({ status, truckId, severity, assigneeId }: FaultFilters): string {
  const query = new URLSearchParams({ status });
  for (const [name, value] of [
    ['truck_id', truckId],
    ['severity', severity],
    ['assignee_id', assigneeId],
  ] as const) {
    if (value.trim()) query.append(name, value.trim());
  }
  return query.toString();
}

export interface BreakdownState {
  readonly filters: FaultFilters;
  readonly faults: Loaded<readonly FleetFault[]>;
  readonly shares: Loaded<readonly TripLocationShare[]>;
  readonly error: string;
  /** Who may be given a report. */
  readonly people: Loaded<readonly Choice[]>;
  /** Serves every report. */
  readonly assigneeId: string;
  /** What is typed on the cards, by the report's id. */
  readonly notes: Readonly<Record<string, string>>;
  readonly reasons: Readonly<Record<string, string>>;
}

export type FaultAction = 'assign' | 'ack' | 'update' | 'complete-work' | 'supervisor-close';

export interface BreakdownDesk extends Desk<BreakdownState> {
  filter(changes: Partial<FaultFilters>): void;
  act(fault: FleetFault, action: FaultAction): Promise<void>;
  sharePdf(fault: FleetFault): Promise<void>;
}

export function createBreakdownDesk(token: string, canManage: boolean): BreakdownDesk {
  const first: BreakdownState = {
    filters: { status: 'open', truckId: '', severity: '', assigneeId: '' },
    faults: LOADING,
    shares: LOADING,
    error: '',
    people: LOADING,
    assigneeId: '',
    notes: {},
    reasons: {},
  };
  const desk = createDesk(first, (error) => desk.store.setState({ error }));
  const { getState, setState } = desk.store;

  const readFaults = readInto(desk, 'faults', {
    of: ['/fleet/faults'],
    async ask() {
      const reply = await fetchAuthedResource(`/fleet/faults?${faultsQuery(getState().filters)}`, token);
      return asList(reply).map(readFault);
    },
    failure: 'Breakdown inbox could not be loaded.',
  });
  readInto(desk, 'shares', {
    of: ['/trips/location-shares'],
    ask: async () => asList(await fetchAuthedResource('/trips/location-shares', token)).map(readLocationShare),
    failure: 'Breakdown inbox could not be loaded.',
  });

  if (canManage) readInto(desk, 'people', choicesOf(token, '/users', userRecordDisplayName));

  function bodyOf({ id }: FleetFault, action: FaultAction): JsonRecord {
    const { assigneeId, notes, reasons } = getState();
    const bodies: Readonly<Record<FaultAction, JsonRecord>> = {
      assign: { assignee_user_id: assigneeId },
      ack: {},
      update: { note: notes[id] ?? '' },
      'complete-work': { repair_details: notes[id] ?? '' },
      'supervisor-close': { reason: reasons[id] ?? '' },
    };
    return bodies[action];
  }

  return {
    ...desk,

    filter(changes) {
      setState(({ filters }) => ({ filters: { ...filters, ...changes } }));
      void readFaults();
    },

    async act(fault, action) {
      await desk.press(
        fault.id,
        async () => {
          const path = apiPath`/fleet/faults/${fault.id}/${action}`;
          await mutateAuthedResource('POST', path, token, bodyOf(fault, action));
        },
        'The action was not saved.',
      );
    },

    async sharePdf({ id }) {
      await desk.press(
        `pdf ${id}`,
        async () => {
          const [{ bytes }, { bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
            fetchAuthedBinary(apiPath`/fleet/faults/${id}/export.pdf`, token),
            import('@/reports/writers/base64'),
            import('@/reports/writers/fileHandoff'),
          ]);
          await shareAttachmentFromBase64(bytesToBase64(bytes), `breakdown-${id}.pdf`, 'application/pdf');
        },
        'PDF could not be opened.',
      );
    },
  };
}
