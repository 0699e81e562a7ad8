import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { REQUIRED_PAPERS } from '../records/pickLists';
import type { VehicleDocument } from '../records/vehicleDocuments';

const PATH = '/trucks/documents';
const DAY_MS = 24 * 60 * 60 * 1000;

type Fields = Readonly<Record<string, unknown>>;

/** The papers of trucks: recorded, renewed, checked and counted. */
export const truckDocumentEndpoints = endpoints()
  .get(`${PATH}/missing-ignores`, (call) => reply(call, call.var.side.records.ignoredPapers))
  .post(`${PATH}/missing-ignores`, async (call) => {
    const body = await readBody(call);
    const ignored = { truck_id: textField(body, 'truck_id'), document_type_id: textField(body, 'document_type_id') };
    call.var.side.records.ignoredPapers.push(ignored);
    return reply(call, ignored);
  })
  .get(`${PATH}/compliance`, (call) => reply(call, compliance(call)))
  .get(`${PATH}/history/:id`, (call) => reply(call, call.var.side.records.paperHistory.get(call.req.param('id')) ?? []))
  .post(`${PATH}/extract-preview`, async (call) => {
    const { document } = await call.req.parseBody();
    const name = document instanceof File ? document.name.replace(/\.\w+$/, '') : '';
    // A file that is named for a plate is read as one of that truck.
    const registration = /^T \d{3} [A-Z]{3}/.exec(name)?.[0];
    return reply(call, {
      fields: { registrationNumber: registration, documentNumber: name, expiredDate: nextYear(), provider: '' },
    });
  })
  .post(`${PATH}/tiramis-check`, async (call) => {
    const { document_ids: ids } = await readBody(call);
    const found = call.var.side.records.truckDocuments.filter(({ id }) => Array.isArray(ids) && ids.includes(id));
    const results = found.map(({ id, truck_registration_number: plate, document_type_name }) => ({
      document_id: id,
      plate,
      document_type_name,
      outcome: document_type_name.startsWith('INSURANCE') ? 'Cover note found' : 'Skipped',
      reason: document_type_name.startsWith('INSURANCE') ? '' : 'Not an insurance',
    }));
    return reply(call, { results });
  })
  .post(`${PATH}/batch-renew`, async (call) => {
    const { items } = await readBody(call);
    const rows: Fields[] = Array.isArray(items) ? items.map((item: unknown) => Object(item)) : [];
    const results = rows.map((item) => {
      const before = call.var.side.records.truckDocuments.find(
        ({ id }) => id === textField(item, 'renewed_from_document_id'),
      );
      const isRefused = !before || textField(item, 'expired_date') <= businessDay();
      if (!isRefused) store(call, item, null);
      return {
        source_document_id: before?.id,
        plate: before?.trailer_registration_number ?? before?.truck_registration_number,
        document_type_name: before?.document_type_name,
        outcome: isRefused ? 'Refused' : 'Renewed',
        reason: isRefused ? 'The new expiry date lies in the past.' : undefined,
      };
    });
    return reply(call, { results });
  })
  .post(`${PATH}/:truckId`, async (call) => {
    const fields = await sentFields(call);
    if (!textField(fields, 'issued_date')) return refuseFields(call, { issued_date: 'The issue date is required.' });
    return reply(call, store(call, { ...fields, truck_id: call.req.param('truckId') }, null), 'Document saved.');
  })
  .put(`${PATH}/:truckId/:id`, async (call) => {
    const before = call.var.side.records.truckDocuments.find(({ id }) => id === call.req.param('id'));
    if (!before) return refuse(call, 404, 'This document no longer exists.');
    return reply(call, store(call, { ...(await sentFields(call)), truck_id: call.req.param('truckId') }, before));
  })
  .delete(`${PATH}/:truckId/:id`, (call) => {
    const { truckDocuments } = call.var.side.records;
    const index = truckDocuments.findIndex(({ id }) => id === call.req.param('id'));
    if (index < 0) return refuse(call, 404, 'This document no longer exists.');
    truckDocuments.splice(index, 1);
    return reply(call, null, 'Document deleted.');
  });

function nextYear(): string {
  return businessDay(Date.now() + 365 * DAY_MS);
}

/** Fields alone, or beside a file. */
async function sentFields(call: Call): Promise<Fields> {
  if (call.req.header('content-type')?.includes('json')) return readBody(call);
  const { document, ...fields } = await call.req.parseBody();
  return { ...fields, document: document instanceof File ? document.name : '' };
}

/** Keeps a new document, or a changed one in its place. */
function store(call: Call, fields: Fields, before: VehicleDocument | null): VehicleDocument {
  const { truckDocuments, trucks, trailers, pickLists, suppliers, paperHistory } = call.var.side.records;
  const text = (name: string) => textField(fields, name);
  const truck = trucks.find(({ id }) => id === text('truck_id'));
  const trailer = trailers.find(({ id }) => id === text('trailer_id'));
  const nameIn = (list: readonly { readonly id: string; readonly name: string }[], field: string) =>
    list.find(({ id }) => id === text(field))?.name ?? '';
  const expires = text('expired_date');
  const days = expires ? Math.round((Date.parse(expires) - Date.parse(businessDay())) / DAY_MS) : 9999;
  const typeName = nameIn(pickLists.documentTypes, 'document_type_id');
  const postsExpense = ['false', '0'].includes(String(fields.skip_expense_link));
  const saved: VehicleDocument = {
    id: before?.id ?? randomUUID(),
    name: `${typeName} · ${truck?.registration_number ?? ''}`,
    truck_id: text('truck_id'),
    truck_registration_number: truck?.registration_number ?? null,
    truck_is_active: truck?.is_active ?? false,
    trailer_id: trailer?.id ?? null,
    trailer_registration_number: trailer?.registration_number ?? null,
    document_type_id: text('document_type_id'),
    document_type_name: typeName,
    document_number: text('document_number'),
    provider_id: text('provider_id'),
    provider_name: nameIn(pickLists.permitProviders, 'provider_id'),
    provider_brand_id: text('provider_brand_id'),
    provider_brand_name: nameIn(pickLists.permitProviderBrands, 'provider_brand_id'),
    supplier_id: text('supplier_id'),
    supplier_name: suppliers.find(({ id }) => id === text('supplier_id'))?.supplier_name ?? '',
    issued_date: text('issued_date'),
    expired_date: expires,
    days_until_expiry: days,
    status: days < 0 ? 'expired' : days <= 30 ? 'expiring' : 'valid',
    amount: Number(text('amount')) || 0,
    notes: text('notes') || null,
    document: text('document') || null,
    expense_id: before?.expense_id ?? (postsExpense ? randomUUID() : null),
  };
  const change = {
    id: randomUUID(),
    created_at: new Date().toISOString(),
    change_type: before ? 'previous_version' : 'created',
    changed_by_name: `${call.var.account.first_name} ${call.var.account.last_name}`,
    snapshot: JSON.stringify(before ?? saved),
  };
  paperHistory.set(saved.id, [change, ...(paperHistory.get(saved.id) ?? [])]);
  if (before) truckDocuments[truckDocuments.indexOf(before)] = saved;
  else truckDocuments.unshift(saved);
  return saved;
}

/** What each active truck lacks, and how many do. */
function compliance(call: Call) {
  const { trucks, truckDocuments, pickLists } = call.var.side.records;
  const today = businessDay();
  const key = (truckId: string | null, type: string) => `${truckId} ${type}`;
  const valid = new Set<string>();
  const expired = new Set<string>();
  for (const { truck_id, document_type_name, expired_date } of truckDocuments) {
    (expired_date && expired_date < today ? expired : valid).add(key(truck_id, document_type_name));
  }
  const active = trucks.filter(({ is_active }) => is_active);
  const rows = active.map((truck) => ({
    truckId: truck.id,
    plate: truck.registration_number,
    trailer: truck.trailer_id ? { plate: truck.trailer_registration_number } : null,
    lines: REQUIRED_PAPERS.filter((type) => truck.trailer_id || !type.endsWith('TRAILER')).map((type) => {
      const isOfTrailer = type.endsWith('TRAILER');
      const found = [valid, expired].some((papers) => papers.has(key(truck.id, type)));
      return {
        key: requirementKey(type),
        label: type,
        scope: isOfTrailer ? 'trailer' : 'truck',
        state: found ? 'recorded' : 'missing',
        typeId: pickLists.documentTypes.find(({ name }) => name === type)?.id,
        trailerId: isOfTrailer ? truck.trailer_id : null,
        trailerLabel: isOfTrailer ? truck.trailer_registration_number : null,
      };
    }),
  }));
  const counters = REQUIRED_PAPERS.flatMap((type) => {
    const name = counterName(type);
    const missing = rows.filter(({ lines }) => lines.some((line) => line.label === type && line.state === 'missing'));
    const late = active.filter(({ id }) => expired.has(key(id, type)) && !valid.has(key(id, type)));
    return [
      [`missing${name}`, missing.length],
      [`expired${name}`, late.length],
    ];
  });
  const lacking = rows.filter(({ lines }) => lines.some(({ state }) => state === 'missing'));
  return {
    activeTrucks: active.length,
    trucksWithMissingRequiredDocuments: lacking.length,
    ...Object.fromEntries(counters),
    trucks: rows,
  };
}

/** "INSURANCE TRUCK" is "truck_insurance", "LATRA TRUCK" is "latra_truck". */
function requirementKey(type: string): string {
  const [paper = '', vehicle = ''] = type.toLowerCase().split(' ');
  return paper === 'insurance' ? `${vehicle}_insurance` : `${paper}_${vehicle}`;
}

function counterName(type: string): string {
  return requirementKey(type).replace(/(?:^|_)(\w)/g, (_match, letter: string) => letter.toUpperCase());
}
