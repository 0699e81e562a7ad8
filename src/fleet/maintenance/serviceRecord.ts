import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import { buildVehicleIdFields, type MaintenanceVehicle } from './maintenanceVehicle';
import {
  EMPTY_SERVICE_CHOICE,
  emptyLine,
  FLEET_SERVICE_TYPES,
  removeEmptyServiceLines,
  SERVICE_LINE_SOURCES,
  type ServiceLineDraft,
  type ServiceLineSource,
} from './serviceLines';

export interface ServiceFormValues {
  readonly serviceType: string;
  readonly otherName: string;
  /** YYYY-MM-DD */
  readonly serviceOn: string;
  readonly odometer: string;
  readonly intervalKm: string;
  readonly intervalDays: string;
  readonly workshop: string;
  readonly technician: string;
  readonly notes: string;
  readonly labour: string;
  readonly labourSupplier: ListChoice;
  readonly other: string;
  readonly lines: readonly ServiceLineDraft[];
  /** True if the cost belongs to a route of a trip, false if it belongs to the vehicle. */
  readonly chargesRoute: boolean;
  readonly routeId: string;
}

/** A route that the chosen truck is on now. */
export interface OpenRouteRow {
  readonly id: string;
  readonly tripId: string;
  readonly label: string;
}

/** Some servers leave these fields out of a saved service. An update doesn't send them until the user fills them in. */
export type MissingServiceField = 'labourSupplier' | 'intervalKm' | 'intervalDays';

export function createEmptyServiceForm(): ServiceFormValues {
  return {
    serviceType: 'engine_oil',
    otherName: '',
    serviceOn: businessDay(),
    odometer: '',
    intervalKm: '',
    intervalDays: '',
    workshop: '',
    technician: '',
    notes: '',
    labour: '',
    labourSupplier: EMPTY_SERVICE_CHOICE,
    other: '',
    lines: [emptyLine()],
    chargesRoute: false,
    routeId: '',
  };
}

export function readOpenRouteRow(row: JsonRecord): OpenRouteRow {
  const text = (name: string) => fieldText(row[name]);
  const id = text('id');
  const way = `${text('initial_location')} to ${text('final_location')}`;
  return { id, tripId: text('trip_id'), label: [text('trip_number') || id, way, text('status')].join(' · ') };
}

/** Explains why the service can't be saved. Null if it can. */
export function validateServiceForm(
  form: ServiceFormValues,
  vehicle: MaintenanceVehicle | null,
  routes: readonly OpenRouteRow[],
): string | null {
  if (!vehicle) return 'Select a truck or trailer first.';
  if (form.chargesRoute && vehicle.kind === 'trailer') {
    return 'Trailer-only maintenance needs an explicit truck or open route before a route can be charged. Entered lines were kept.';
  }
  if (form.chargesRoute && !form.routeId) {
    return routes.length > 1
      ? 'Confirm one open route. The system does not pick between several routes. Entered lines were kept.'
      : 'Choose an open route or keep this as truck maintenance/indirect cost. Entered lines were kept.';
  }
  if (removeEmptyServiceLines(form.lines).length === 0) return 'Add at least one item, such as engine oil or a filter.';
  return hasUnreadableNumber(form) ? UNREADABLE_AMOUNT : null;
}

export function hasUnreadableNumber(form: ServiceFormValues): boolean {
  const { odometer, intervalKm, intervalDays, labour, other } = form;
  const ofLines = form.lines.flatMap(({ quantity, unitPrice }) => [quantity, unitPrice]);
  const typed = [odometer, intervalKm, intervalDays, labour, other, ...ofLines];
  return typed.some((text) => Number.isNaN(parseAmountInput(text)));
}

/** The request body. Empty fields in `untold` are left out, so that the server keeps its own values. */
export function buildServiceBody(
  form: ServiceFormValues,
  vehicle: MaintenanceVehicle,
  routes: readonly OpenRouteRow[],
  untold: ReadonlySet<MissingServiceField> = new Set(),
): JsonRecord {
  const type = FLEET_SERVICE_TYPES.find(({ id }) => id === form.serviceType);
  const leavesOut = (field: MissingServiceField, value: string) => untold.has(field) && value === '';
  return {
    ...buildVehicleIdFields(vehicle),
    service_type: form.serviceType,
    other_name: form.otherName,
    ...(type && { service_name: type.label }),
    service_on: form.serviceOn,
    odometer_km: numberOrEmpty(form.odometer),
    workshop_name: form.workshop,
    technician: form.technician,
    notes: form.notes,
    labour_amount: parseAmountInput(form.labour),
    ...(!leavesOut('labourSupplier', form.labourSupplier.id) && { supplier_id: form.labourSupplier.id || null }),
    other_amount: parseAmountInput(form.other),
    ...(!leavesOut('intervalKm', form.intervalKm) && { interval_km: numberOrEmpty(form.intervalKm) }),
    ...(!leavesOut('intervalDays', form.intervalDays) && { interval_days: numberOrEmpty(form.intervalDays) }),
    ...buildServiceChargeFields(form),
    trip_id: form.chargesRoute ? routes.find(({ id }) => id === form.routeId)?.tripId || null : null,
    lines: removeEmptyServiceLines(form.lines).map(buildServiceLineBody),
  };
}

export function buildServiceCostingBody(form: ServiceFormValues, { kind, id }: MaintenanceVehicle): JsonRecord {
  return {
    kind,
    truck_id: kind === 'truck' ? id : null,
    trailer_id: kind === 'trailer' ? id : null,
    service_type: form.serviceType,
    other_name: form.otherName,
    service_on: form.serviceOn,
    labour_amount: parseAmountInput(form.labour) || 0,
    other_amount: parseAmountInput(form.other) || 0,
    ...buildServiceChargeFields(form),
    lines: removeEmptyServiceLines(form.lines).map(buildServiceLineBody),
  };
}

export function buildServiceChargeFields({ chargesRoute, routeId }: ServiceFormValues): JsonRecord {
  return chargesRoute ? { charge_to: 'trip', route_id: routeId || null } : { charge_to: 'indirect', route_id: null };
}

function numberOrEmpty(text: string): number | '' {
  return text.trim() ? parseAmountInput(text) : '';
}

export function buildServiceLineBody(line: ServiceLineDraft): JsonRecord {
  const isStock = line.source === 'stock';
  const quantity = parseAmountInput(line.quantity);
  return {
    item: line.item.trim(),
    service_type: line.serviceType,
    specification: line.specification.trim(),
    quantity: Number.isNaN(quantity) ? null : quantity,
    unit: line.unit.trim(),
    unit_price: parseAmountInput(line.unitPrice) || 0,
    stock_issued: isStock,
    stock_item_id: isStock ? line.sourceRef.id || null : null,
    source: line.source,
    supplier_id: line.supplier.id || null,
    source_ref: line.sourceRef.id || null,
    available_quantity: line.available ? parseAmountInput(line.available) : null,
  };
}

interface KnownNames {
  supplier(id: string): string;
  sourceRef(id: string): string;
}

/** Converts a saved service into form values. `untold` names the fields that the server left out. */
export function readServiceForm(
  record: JsonRecord,
  names: KnownNames,
): { readonly form: ServiceFormValues; readonly untold: ReadonlySet<MissingServiceField> } {
  const text = (name: string) => fieldText(record[name]);
  const serviceType = text('serviceType') || 'engine_oil';
  const chosen = (id: string, nameOf: (id: string) => string) =>
    id ? { id, label: nameOf(id) || id } : EMPTY_SERVICE_CHOICE;
  const lines = readRecords(record.lines).map((row): ServiceLineDraft => {
    const value = (name: string) => fieldText(row[name]);
    const source = SERVICE_LINE_SOURCES.find(({ id }) => id === value('source'))?.id;
    const issued: ServiceLineSource = row.stockIssued === true ? 'stock' : 'purchase';
    return {
      ...emptyLine(value('serviceType') || serviceType),
      item: value('item'),
      specification: value('specification'),
      quantity: value('quantity') || '1',
      unit: value('unit'),
      unitPrice: value('unitPrice'),
      source: source ?? issued,
      supplier: chosen(value('supplierId'), names.supplier),
      sourceRef: chosen(value('sourceRef'), names.sourceRef),
    };
  });
  const told = { labourSupplier: 'supplierId', intervalKm: 'intervalKm', intervalDays: 'intervalDays' } as const;
  const untold = (['labourSupplier', 'intervalKm', 'intervalDays'] as const).filter(
    (field) => !(told[field] in record),
  );
  return {
    untold: new Set(untold),
    form: {
      serviceType,
      otherName: text('otherName'),
      serviceOn: text('serviceOn').slice(0, 10) || businessDay(),
      odometer: text('odometerKm'),
      intervalKm: text('intervalKm'),
      intervalDays: text('intervalDays'),
      workshop: text('workshopName'),
      technician: text('technician'),
      notes: text('notes'),
      labour: text('labour'),
      labourSupplier: chosen(text('supplierId'), names.supplier),
      other: text('other'),
      lines: lines.length > 0 ? lines : [emptyLine(serviceType)],
      chargesRoute: text('chargeTo') === 'trip',
      routeId: text('routeId'),
    },
  };
}
