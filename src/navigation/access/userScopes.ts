import { normalizeApiListResponse, unwrapLaravelApiData } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { mergeIdsWithLatest } from '@/core/json/mergeListWithLatest';
import { type FieldList, fieldList, firstFilledText } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** The records that can be assigned to a user, and the ones that are. */
export interface AssignmentSelection {
  readonly options: readonly TypeaheadOption[];
  readonly selectedIds: readonly string[];
}

export interface SupplierScope extends AssignmentSelection {
  /** Whether the user sees only the assigned suppliers or all of them. */
  readonly listScope: 'assigned' | 'all';
}

export interface VehicleScope {
  readonly trucks: AssignmentSelection;
  readonly trailers: AssignmentSelection;
}

const SUPPLIER_ID = fieldList('id', 'supplier_id');
const SUPPLIER_NAME = fieldList('supplier_name', 'name', 'id');
// In a row of assigned suppliers, "id" may be the assignment's id.
const ASSIGNED_ID = fieldList('supplier_id', 'id');
const ASSIGNED_NAME = fieldList('supplier_name', 'name', 'supplier_id', 'id');
const VEHICLE_ID = fieldList('id');
const PLATE = fieldList('registration_number', 'registration', 'plate', 'id');

/** `assignedBody` is the whole response, because some servers put `supplier_list_scope` next to `data`. */
export function readSupplierScope(suppliersReply: unknown, assignedBody: unknown): SupplierScope {
  const assignedReply = unwrapLaravelApiData(assignedBody);
  const listScope = scopeIn(assignedReply) ?? scopeIn(assignedBody);
  const assigned = optionsOf(supplierRows(assignedReply), ASSIGNED_ID, ASSIGNED_NAME);
  return {
    options: withMissing(optionsOf(supplierRows(suppliersReply), SUPPLIER_ID, SUPPLIER_NAME), assigned),
    selectedIds: idsOf(assigned),
    listScope: listScope === 'assigned' ? 'assigned' : 'all',
  };
}

function scopeIn(reply: unknown): unknown {
  return isJsonRecord(reply) ? reply.supplier_list_scope : undefined;
}

export function readVehicleScope(trucksReply: unknown, trailersReply: unknown, assignedReply: unknown): VehicleScope {
  const assigned = isJsonRecord(assignedReply) ? assignedReply : {};
  return {
    trucks: assignedVehicles(trucksReply, assigned.truckIds, assigned.trucks),
    trailers: assignedVehicles(trailersReply, assigned.trailerIds, assigned.trailers),
  };
}

function assignedVehicles(allReply: unknown, ids: unknown, rows: unknown): AssignmentSelection {
  const assigned = optionsOf(normalizeApiListResponse(rows), VEHICLE_ID, PLATE);
  return {
    options: withMissing(optionsOf(normalizeApiListResponse(allReply), VEHICLE_ID, PLATE), assigned),
    selectedIds: Array.isArray(ids) ? [...new Set(ids.map(fieldText).filter(Boolean))] : idsOf(assigned),
  };
}

function supplierRows(reply: unknown): readonly JsonRecord[] {
  const rows = normalizeApiListResponse(reply);
  return rows.length === 0 && isJsonRecord(reply) ? normalizeApiListResponse(reply.suppliers) : rows;
}

function optionsOf(rows: readonly JsonRecord[], id: FieldList, name: FieldList): readonly TypeaheadOption[] {
  const options = rows.map((row) => ({ id: firstFilledText(row, id), label: firstFilledText(row, name) }));
  return options.filter((option) => option.id);
}

function idsOf(options: readonly TypeaheadOption[]): readonly string[] {
  return [...new Set(options.map(({ id }) => String(id)))];
}

/** Adds assigned records that the full list lacks, so that their names still show. */
function withMissing(
  options: readonly TypeaheadOption[],
  assigned: readonly TypeaheadOption[],
): readonly TypeaheadOption[] {
  const known = new Set(options.map(({ id }) => id));
  return [...options, ...assigned.filter(({ id }) => !known.has(id))];
}

/** Puts what the user has assigned or removed into the latest assignments. */
export function mergeAssignmentsWithLatest(
  opened: AssignmentSelection,
  typed: AssignmentSelection,
  latest: AssignmentSelection,
): AssignmentSelection {
  return {
    options: withMissing(typed.options, latest.options),
    selectedIds: mergeIdsWithLatest(opened.selectedIds, typed.selectedIds, latest.selectedIds).list,
  };
}

/** The success message, with the suppliers' names. */
export function savedSuppliersMessage({ options, selectedIds, listScope }: SupplierScope): string {
  const names = selectedIds.map((id) => options.find((option) => option.id === id)?.label ?? id);
  const suppliers = names.length === 1 ? 'supplier' : 'suppliers';
  const list = listScope === 'assigned' ? 'assigned only' : 'all suppliers';
  return `Saved ${names.length} assigned ${suppliers}: ${names.join(', ') || 'none'}. List: ${list}.`;
}
