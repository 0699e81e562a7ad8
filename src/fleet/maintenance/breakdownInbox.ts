import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { asList } from './maintenanceVehicle';

/** A breakdown that a driver has reported from the road. */
export interface FleetFault {
  readonly id: string;
  readonly title: string;
  readonly lines: readonly string[];
  readonly mapUrl: string;
  /** The work is done, and the driver hasn't confirmed it yet. */
  readonly awaitsDriver: boolean;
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
  };
}

export function readLocationShare(row: JsonRecord): TripLocationShare {
  const text = (name: string) => fieldText(row[name]);
  const captured = text('capturedAt') ? new Date(text('capturedAt')) : null;
  const time = captured && !Number.isNaN(captured.getTime()) ? captured.toLocaleString() : '';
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
  /** Serves every report. */
  readonly assigneeId: string;
  /** What is typed on the cards, by the report's id. */
  readonly notes: Readonly<Record<string, string>>;
  readonly reasons: Readonly<Record<string, string>>;
  /** The report that is being worked on. */
  readonly busyId: string;
}

export type FaultAction = 'assign' | 'ack' | 'update' | 'complete-work' | 'supervisor-close';

export interface BreakdownDesk {
  readonly store: StoreApi<BreakdownState>;
  load(): Promise<void>;
  filter(changes: Partial<FaultFilters>): void;
  act(fault: FleetFault, action: FaultAction): Promise<void>;
  sharePdf(fault: FleetFault): Promise<void>;
}

export function createBreakdownDesk(token: string): BreakdownDesk {
  const store = createStore<BreakdownState>(() => ({
    filters: { status: 'open', truckId: '', severity: '', assigneeId: '' },
    faults: LOADING,
    shares: LOADING,
    error: '',
    assigneeId: '',
    notes: {},
    reasons: {},
    busyId: '',
  }));
  const { getState, setState } = store;
  const gate = createLatestGate();

  async function load(): Promise<void> {
    const pass = gate.enter();
    const told = (error: unknown) => parseApiError(error, 'Breakdown inbox could not be loaded.');
    try {
      const reply = await fetchAuthedResource(`/fleet/faults?${faultsQuery(getState().filters)}`, token);
      if (!pass.current) return;
      setState({ faults: ready(asList(reply).map(readFault)) });
    } catch (error) {
      if (pass.current) setState(({ faults }) => ({ faults: failed(faults, told(error)), error: told(error) }));
      return;
    }
    try {
      const reply = await fetchAuthedResource('/trips/location-shares', token);
      if (pass.current) setState({ shares: ready(asList(reply).map(readLocationShare)), error: '' });
    } catch (error) {
      if (pass.current) setState(({ shares }) => ({ shares: failed(shares, told(error)), error: told(error) }));
    }
  }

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
    store,
    load,

    filter(changes) {
      setState(({ filters }) => ({ filters: { ...filters, ...changes } }));
      void load();
    },

    async act(fault, action) {
      if (getState().busyId) return;
      setState({ busyId: fault.id });
      try {
        const path = `${apiPath`/fleet/faults/${fault.id}`}/${action}`;
        await mutateAuthedResource('POST', path, token, bodyOf(fault, action));
        await load();
      } catch (error) {
        if (!isClearRefusal(error)) await load();
        setState({ error: parseApiError(error, 'The action was not saved.') });
      } finally {
        setState({ busyId: '' });
      }
    },

    async sharePdf({ id }) {
      try {
        const [{ bytes }, { bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
          fetchAuthedBinary(apiPath`/fleet/faults/${id}/export.pdf`, token),
          import('@/reports/writers/base64'),
          import('@/reports/writers/fileHandoff'),
        ]);
        await shareAttachmentFromBase64(bytesToBase64(bytes), `breakdown-${id}.pdf`, 'application/pdf');
      } catch (error) {
        setState({ error: parseApiError(error, 'PDF could not be opened.') });
      }
    },
  };
}
