import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { loadWithoutBlocking } from '@/core/http/loadWithoutBlocking';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { autoLoadField, choiceLoader, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { type BreakdownThread, readBreakdownThread } from '@/records/breakdowns/breakdownThread';
import { userRecordDisplayName } from '@/records/users/userRecords';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import { asList } from './maintenanceVehicle';

/** A breakdown that a driver has reported. */
export interface FleetFault {
  readonly id: string;
  readonly title: string;
  readonly lines: readonly TextPair[];
  readonly mapUrl: string;
  /** The repair is finished, but the driver hasn't confirmed it yet. */
  readonly awaitsDriver: boolean;
  readonly thread: BreakdownThread;
}

/** A location that a driver has shared once. */
export interface TripLocationShare {
  readonly id: string;
  readonly title: string;
  readonly lines: readonly TextPair[];
  readonly mapUrl: string;
}

/** Swahili for the server's fixed English texts: next steps and kinds of faults. */
const IN_SWAHILI: ReadonlyMap<string, string> = new Map([
  ['open', 'ofisi inapanga fundi'],
  ['assigned', 'fundi anapokea ripoti'],
  ['acknowledged', 'gari linatengenezwa'],
  ['awaiting_driver', 'dereva athibitishe kama limepona'],
  ['resolved', 'imekwisha'],
  ['Engine', 'Injini'],
  ['Tyre', 'Tairi'],
  ['Brakes', 'Breki'],
  ['Electrical', 'Umeme'],
  ['Body', 'Bodi'],
  ['Other', 'Nyingine'],
]);

export function readFleetFault(row: JsonRecord): FleetFault {
  const text = (name: string) => fieldText(row[name]);
  const location = isJsonRecord(row.location) ? row.location : {};
  const status = isJsonRecord(row.statusLabel) ? fieldText(row.statusLabel.sw) : '';
  const [driver, trip, age] = [text('driverName') || '—', text('tripNumber') || '—', text('ageHours') || '0'];
  const [place, next] = [fieldText(location.headline), text('nextAction')];
  const [category, description] = [text('categoryLabel'), text('description')];
  return {
    id: text('id'),
    title: `${text('truckPlate') || 'Truck'} · ${status || text('status')}`,
    lines: [
      [`Dereva ${driver} · Safari ${trip}`, `Driver ${driver} · Trip ${trip}`],
      [`${IN_SWAHILI.get(category) ?? category} · ${description}`, `${category} · ${description}`],
      [
        `${place} · saa ${age} · ${text('assigneeName') || 'Fundi bado hajapangwa'}`,
        `${place} · ${age}h · ${text('assigneeName') || 'Unassigned'}`,
      ],
      [
        `Hatua inayofuata: ${IN_SWAHILI.get(text('status')) ?? next} · Dereva ametuma location mara moja tu. Lori halifuatiliwi moja kwa moja.`,
        `Next: ${next} · One-time location, not live tracking.`,
      ],
    ],
    mapUrl: fieldText(location.mapUrl),
    awaitsDriver: row.status === 'awaiting_driver',
    thread: readBreakdownThread(row),
  };
}

export function readTripLocationShare(row: JsonRecord): TripLocationShare {
  const text = (name: string) => fieldText(row[name]);
  const captured = parseTime(text('capturedAt'));
  const time = Number.isNaN(captured) ? '' : formatShortDateTime(captured);
  const [driver, truck, trip] = ['driverName', 'truckPlate', 'tripNumber'].map((name) => text(name) || '—');
  const place = text('placeName') || text('landmark');
  return {
    id: text('id'),
    title: text('label') || 'Location shared',
    lines: [
      [`Dereva ${driver} · Lori ${truck} · Safari ${trip}`, `Driver ${driver} · Truck ${truck} · Trip ${trip}`],
      [place || 'Mahali kwenye ramani', place || 'Map pin saved'],
      [
        `${time} · Dereva ametuma location mara moja tu. Lori halifuatiliwi moja kwa moja. Hii si ripoti ya hitilafu.`,
        `${time} · One-time share. Not live tracking. Not a breakdown.`,
      ],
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

export const OPEN_FAULTS_FILTER: FaultFilters = { status: 'open', truckId: '', severity: '', assigneeId: '' };

export function buildFaultsQuery({ status, truckId, severity, assigneeId }: FaultFilters): string {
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
  /** The users that a report can be assigned to. */
  readonly people: Loaded<readonly PickerChoice[]>;
  /** What the user has chosen and typed on the cards, by report id. */
  readonly assignees: Readonly<Record<string, string>>;
  readonly notes: Readonly<Record<string, string>>;
  readonly reasons: Readonly<Record<string, string>>;
}

export type FaultAction = 'assign' | 'ack' | 'update' | 'complete-work' | 'supervisor-close';

export interface BreakdownViewModel extends ViewModel<BreakdownState> {
  filter(changes: Partial<FaultFilters>): void;
  act(fault: FleetFault, action: FaultAction): Promise<void>;
  sharePdf(fault: FleetFault, t: DriverText): Promise<void>;
}

export function createBreakdownViewModel(token: string, canManage: boolean): BreakdownViewModel {
  const first: BreakdownState = {
    filters: OPEN_FAULTS_FILTER,
    faults: LOADING,
    shares: LOADING,
    people: LOADING,
    assignees: {},
    notes: {},
    reasons: {},
  };
  const viewModel = createViewModel(first);
  const { getState, setState } = viewModel.store;

  const askFor = (path: string, reload: () => void) =>
    loadWithoutBlocking(async (options) => {
      const asked = fetchAuthedResource(path, token, options);
      return asList(await withReadableError(asked, 'Breakdown inbox could not be loaded.'));
    }, reload);
  // Each change of the filters starts a new request, so that a late answer for the old filters is ignored.
  const askForFaults = () => askFor(`/fleet/faults?${buildFaultsQuery(getState().filters)}`, () => void readFaults());
  let faults: () => Promise<readonly JsonRecord[]> = askForFaults();
  const readFaults = autoLoadField(viewModel, 'faults', {
    dependsOn: ['/fleet/faults'],
    load: async () => (await faults()).map(readFleetFault),
  });
  const shares = askFor('/trips/location-shares', () => void readShares());
  const readShares = autoLoadField(viewModel, 'shares', {
    dependsOn: ['/trips/location-shares'],
    load: async () => (await shares()).map(readTripLocationShare),
  });

  if (canManage) autoLoadField(viewModel, 'people', choiceLoader(token, '/users', userRecordDisplayName));

  function bodyOf({ id }: FleetFault, action: FaultAction): JsonRecord {
    const { assignees, notes, reasons } = getState();
    const bodies: Readonly<Record<FaultAction, JsonRecord>> = {
      assign: { assignee_user_id: assignees[id] ?? '' },
      ack: {},
      update: { note: notes[id] ?? '' },
      'complete-work': { repair_details: notes[id] ?? '' },
      'supervisor-close': { reason: reasons[id] ?? '' },
    };
    return bodies[action];
  }

  return {
    ...viewModel,

    filter(changes) {
      setState(({ filters }) => ({ filters: { ...filters, ...changes } }));
      faults = askForFaults();
      void readFaults();
    },

    async act(fault, action) {
      await viewModel.runAction(fault.id, async () => {
        const path = apiPath`/fleet/faults/${fault.id}/${action}`;
        await mutateAuthedResource('POST', path, token, bodyOf(fault, action));
      }, ['Not saved', 'The action was not saved.']);
    },

    async sharePdf({ id }, t) {
      await viewModel.runAction(
        `pdf ${id}`,
        async () => {
          const [{ bytes }, { bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
            fetchAuthedBinary(apiPath`/fleet/faults/${id}/export.pdf`, token),
            import('@/reports/writers/base64'),
            import('@/reports/writers/fileHandoff'),
          ]);
          await shareAttachmentFromBase64(bytesToBase64(bytes), `breakdown-${id}.pdf`, 'application/pdf');
        },
        (error) =>
          formatRequestFailure(error, t, ['Hatukuweza kufungua PDF. Jaribu tena.', 'PDF could not be opened.']),
      );
    },
  };
}
