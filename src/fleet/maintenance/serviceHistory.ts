import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import type { ReportRow } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { FleetViewModel } from './fleetViewModel';
import { asList, isQaOilTyreRow, type MaintenanceVehicle } from './maintenanceVehicle';

export interface ServiceHistoryRow {
  readonly id: string;
  /** Plate of the truck, or of the trailer if there is no truck. */
  readonly plate: string;
  readonly serviceOn: string;
  readonly serviceType: string;
  readonly otherName: string;
  readonly workshop: string;
  readonly status: string;
  readonly odometer: string;
  readonly parts: string;
  readonly labour: string;
  readonly other: string;
  readonly grand: string;
  readonly rejectReason: string;
}

export function readServiceHistoryRow(row: JsonRecord): ServiceHistoryRow {
  const text = (name: string) => fieldText(row[name]);
  return {
    id: text('id'),
    plate: text('truckNumber') || text('trailerNumber'),
    serviceOn: text('serviceOn'),
    serviceType: text('serviceType'),
    otherName: text('otherName'),
    workshop: text('workshopName'),
    status: text('status'),
    odometer: text('odometerKm'),
    parts: text('parts'),
    labour: text('labour'),
    other: text('other'),
    grand: text('grand'),
    rejectReason: text('rejectReason'),
  };
}

export function formatServiceHistoryRow(row: ServiceHistoryRow): string {
  const grand = formatWhole(amountOrZero(row.grand));
  const [type, status] = [codeToWords(row.serviceType), codeToWords(row.status)];
  const facts = [row.serviceOn, row.plate, type, row.workshop, status, grand, row.rejectReason];
  return facts.filter(Boolean).join(' · ');
}

/** Says whether a service is due. */
export function dueLabel(status: string, reason: string): string {
  const labels: Readonly<Record<string, string>> = {
    not_configured: 'Not configured',
    reading_required: 'Reading required',
    overdue: 'Overdue',
    due: 'Due',
  };
  return labels[status] ?? (reason.includes('Reading required') ? reason : 'Not due');
}

interface DueService {
  readonly id: string;
  readonly line: string;
}

function readDueService(row: JsonRecord): DueService {
  const due = isJsonRecord(row.due) ? row.due : {};
  const dueKm = amountOrNull(due.dueKm);
  const line = [
    fieldText(row.name),
    `last ${fieldText(row.lastServiceOn) || 'not recorded'}`,
    `next ${fieldText(due.dueOn) || (dueKm !== null && `${formatWhole(dueKm)} km`) || 'not recorded'}`,
    dueLabel(fieldText(due.status), fieldText(due.reason)),
  ];
  return { id: fieldText(row.id), line: line.join(' · ') };
}

/** The next services, grouped by vehicle. If a vehicle is chosen, only its own. */
export function groupDueServicesByVehicle(
  rows: readonly JsonRecord[],
  vehicles: readonly MaintenanceVehicle[],
  chosen: MaintenanceVehicle | null,
): readonly { readonly vehicle: string; readonly lines: readonly DueService[] }[] {
  const groups = new Map<string, DueService[]>();
  for (const row of rows) {
    const of = isJsonRecord(row.vehicle) ? row.vehicle : {};
    const truckId = fieldText(of.truckId);
    const [kind, id] = truckId ? ['truck', truckId] : ['trailer', fieldText(of.trailerId)];
    if (chosen && (chosen.kind !== kind || chosen.id !== id)) continue;
    const vehicle = vehicles.find((each) => each.kind === kind && each.id === id)?.label ?? 'Other vehicles';
    groups.set(vehicle, [...(groups.get(vehicle) ?? []), readDueService(row)]);
  }
  return [...groups].map(([vehicle, lines]) => ({ vehicle, lines }));
}

export interface ServiceHistoryFilters {
  readonly supplier: string;
  readonly from: string;
  readonly to: string;
  readonly serviceType: string;
}

function historyQuery(vehicle: MaintenanceVehicle | null, filters: ServiceHistoryFilters): string {
  const query = new URLSearchParams();
  const add = (name: string, value: string) => value && query.append(name, value);
  if (vehicle) add(`${vehicle.kind}_id`, vehicle.id);
  add('service_type', filters.serviceType);
  add('supplier', filters.supplier.trim());
  add('from', filters.from);
  add('to', filters.to);
  return query.toString();
}

export interface ServiceHistoryState {
  readonly filters: ServiceHistoryFilters;
  /** Null until the first search. */
  readonly rows: Loaded<readonly ServiceHistoryRow[]> | null;
  readonly isExporting: boolean;
}

export interface ServiceHistoryViewModel {
  readonly store: StoreApi<ServiceHistoryState>;
  searchHistory(): Promise<void>;
  leave(format: 'xlsx' | 'pdf'): Promise<void>;
}

export function createServiceHistoryViewModel(fleet: FleetViewModel): ServiceHistoryViewModel {
  const store = createStore<ServiceHistoryState>(() => ({
    filters: { supplier: '', from: '', to: '', serviceType: '' },
    rows: null,
    isExporting: false,
  }));
  const { getState, setState } = store;
  const gate = createLatestRequestGuard();
  return {
    store,

    async searchHistory() {
      const pass = gate.enter();
      const before = getState().rows ?? LOADING;
      setState({ rows: before.value ? before : LOADING });
      try {
        const query = historyQuery(fleet.store.getState().vehicle, getState().filters);
        const reply = asList(await fetchAuthedResource(`/fleet/services?${query}`, fleet.token));
        if (!pass.current) return;
        setState({ rows: ready(reply.filter((row) => !isQaOilTyreRow(row)).map(readServiceHistoryRow)) });
        fleet.tell('');
      } catch (error) {
        if (!pass.current) return;
        const message = parseApiError(error, 'Service history could not be loaded.');
        setState({ rows: failed(before, message) });
        fleet.tell(message);
      }
    },

    async leave(format) {
      const { rows, isExporting } = getState();
      if (isExporting) return;
      if (rows && !isReady(rows))
        return fleet.tell(rows.message ?? 'The service history is still loading. Try again in a moment.');
      setState({ isExporting: true });
      try {
        await exportServiceHistory(format, rows?.value ?? []);
      } catch (error) {
        fleet.tell(parseApiError(error));
      } finally {
        setState({ isExporting: false });
      }
    },
  };
}

const FILE = 'harbo-service-history';

/** Shares the services as a short PDF table, or in Excel with all amounts. */
export async function exportServiceHistory(format: 'xlsx' | 'pdf', rows: readonly ServiceHistoryRow[]): Promise<void> {
  const { shareReportPdf, shareReportXlsx } = await reportWriters.load();
  const short = ({ plate, serviceOn, serviceType, otherName, workshop, status }: ServiceHistoryRow): ReportRow => [
    plate,
    serviceOn,
    otherName || serviceType,
    workshop,
    status,
  ];
  const head = ['Vehicle', 'Date', 'Service', 'Workshop', 'Status'];
  if (format === 'pdf') {
    const table = [[...head, 'Grand total'], ...rows.map((row) => [...short(row), row.grand])];
    await shareReportPdf('HARBO service history', [{ heading: 'Service history', rows: table }], FILE);
    return;
  }
  const sheet = [
    [...head, 'Odometer km', 'Parts', 'Labour', 'Other', 'Grand total'],
    ...rows.map((row) => [...short(row), row.odometer, row.parts, row.labour, row.other, row.grand]),
  ];
  const options = { preserveAmountDisplayStrings: true, freezeRows: 0 };
  await shareReportXlsx([{ name: 'Service history', rows: sheet, ...options }], FILE);
}
